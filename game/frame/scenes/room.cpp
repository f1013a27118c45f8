/*
 * Answers questions about the current room and passes requests on to it. The static methods look
 * at `current` first: without a room, questions get a default answer and requests do nothing. The
 * rules for positions build on one search through the restricted areas.
 */
#include "game/frame/scenes/room.h"
#include "game/frame/input/camera_movement.h"
#include "game/frame/input/unlockable_item.h"
#include "game/frame/util/extensions.h"

Vec2 Room::WalkBounds() {
  // The left width is a distance from x 0, hence the minus: widths of 7 and 9 give -7 to 9.
  return current ? Vec2(-current->RoomWidthLeftWithoutExt, current->RoomWidthRightWithoutExt) : Vec2(-7, 7);
}

bool Room::IsInRestrictedArea(const Vec3& position, const RestricedArea*& area) {
  area = nullptr;
  if (!current) return false;
  // Where areas overlap, the first in the list wins. The result points into the room's own list,
  // so it must not be kept beyond a change of that list.
  for (const RestricedArea& each : current->restricedAreas)
    if (MathHelper::IsInAreaBounds(each.areaBounds, position.x)) {
      area = &each;
      return true;
    }
  return false;
}

bool Room::IsInValidPosition(const Vec3& position) {
  const RestricedArea* area;
  // Outside the areas each height is valid; `||` then stops before the null `area` is read.
  return !IsInRestrictedArea(position, area) || MathHelper::IsInAreaBounds(area->yRangeInArea, position.y);
}

bool Room::IsQuietPlace(float x) { return current && current->IsQuiet(x); }

Camera* Room::View() { return current && current->gameCamera ? current->gameCamera.Get() : Camera::Main(); }

bool Room::ObjIsInCameraArea(const SceneObject* object, float padding) {
  const Camera* camera = View();
  // Only x counts: with a half width of 5 and a padding of 1, an object 6 units away is still
  // inside.
  return camera && std::abs(object->Position().x - camera->Position().x) <= camera->HalfWidth() + padding;
}

void Room::SetCameraX(float x, bool clamp) {
  if (camMovement) camMovement->SetPosition(x, clamp);
}

void Room::ShowStars(const Vec3& position) {
  if (current) current->starsFX.Instantiate(nullptr, position);
}

void Room::ShowPoof(const Vec3& position) {
  if (current) current->poofFX.Instantiate(nullptr, position);
}

void Room::ShowNews() {
  if (current) current->TryShowNews();
}

void Room::ShowButtons(bool shown) {
  if (current) current->ToggleButtons(shown);
}

void Room::ShowGamesButton() {
  if (current) current->ToggleGamesButton();
}

void Room::UpdateTeleportStatus(AnimalTypes type) {
  if (current) current->TeleportStatusChanged(type);
}

void Room::OnItemLoaded(UnlockableItem* item) {
  item->PlacedIn(*this);
  item->Init();
}

const std::vector<Ref<SceneObject>>& Room::Places(const std::string& name) const {
  // Static, because a reference to it is returned and must outlive the call.
  static const std::vector<Ref<SceneObject>> NONE;
  auto found = places.find(name);
  return found == places.end() ? NONE : found->second;
}
