/*
 * Passes a creature's questions and requests on to the present room, which is looked up anew in
 * each call and never kept. Where the room or the part of it that is needed is missing, questions
 * get a plain answer, such as the usual bounds, none or false, and requests do nothing. Callers
 * therefore need no check of their own. `FloorY` asks no particular room, so it is the same with
 * or without one.
 */
#include "game/creatures/adult/surroundings.h"
#include "engine/physics/physics.h"
#include "game/creatures/trash/trash_manager.h"
#include "game/rooms/room_ui_manager.h"
#include "game/rooms/second_room.h"
#include "game/shop/shop_controller.h"
#include "game/toys/items/hover_feedback_controller.h"
#include "game/toys/items/items_display_base.h"
#include "game/toys/toys/toy_ball.h"

namespace {

constexpr uint32_t USUAL_GROUND = 1;                 // the lowest layer
constexpr Vec2 USUAL_BOUNDS{-7, 7};

}  // namespace

float Surroundings::FloorY(float z) { return RoomBase::GetYFromZ(z); }

// The room keeps its left width as a distance, hence the minus: widths of 9 and 12 give bounds
// from -9 to 12.
Vec2 Surroundings::WalkBounds() {
  const RoomBase* room = RoomBase::instance.Get();
  return room ? Vec2(-room->RoomWidthLeftWithoutExt, room->RoomWidthRightWithoutExt) : USUAL_BOUNDS;
}

uint32_t Surroundings::GroundLayers() { return RoomBase::instance ? RoomBase::instance->groundMask : USUAL_GROUND; }

bool Surroundings::IsInView(const SceneObject* object) {
  const RoomBase* room = RoomBase::instance.Get();
  if (room && room->gameCamera) return room->ObjIsInCameraArea(object, 0);
  const Camera* camera = Camera::Main();
  // Without a room's camera only x counts, and only the object's middle: a camera at 3 with a half
  // width of 5 sees from -2 to 8, both ends included.
  return camera && std::abs(object->Position().x - camera->Position().x) <= camera->HalfWidth();
}

// Only a `SecondRoom` has such a place, its kitchen, and only while that area is active. Both
// edges belong to it.
bool Surroundings::IsQuietPlace(float x) {
  const auto* room = dynamic_cast<const SecondRoom*>(RoomBase::instance.Get());
  if (!room) return false;
  const RestricedArea& kitchen = room->KitchenArea();
  return kitchen.isActive && x >= kitchen.areaBounds.x && x <= kitchen.areaBounds.y;
}

Ref<ToyBall> Surroundings::Ball() {
  const RoomBase* room = RoomBase::instance.Get();
  return room && room->itemsDisplay ? room->itemsDisplay->GetUnlockedItemByType<ToyBall>() : nullptr;
}

void Surroundings::ShowPoof(const Vec3& position) {
  if (RoomBase::instance) RoomBase::instance->poofFX.Instantiate(nullptr, position);
}

void Surroundings::ShowStars(const Vec3& position) {
  if (RoomBase::instance) RoomBase::instance->starsFX.Instantiate(nullptr, position);
}

// False has several causes: no room, no trash manager, or a manager that made no poop.
bool Surroundings::AddTrash(const Vec3& position, bool forcePoop) {
  const RoomBase* room = RoomBase::instance.Get();
  return room && room->trashManager && room->trashManager->TryCreatePoopTrash(position, forcePoop);
}

void Surroundings::ShowGamesButton() {
  if (RoomBase::instance && RoomBase::instance->uiManager) RoomBase::instance->uiManager->ToggleGamesButton(true);
}

void Surroundings::StopHover() {
  if (RoomBase::instance && RoomBase::instance->hoverFeedbackController) RoomBase::instance->hoverFeedbackController->StopActiveHover();
}

void Surroundings::UpdateTeleportStatus(AnimalTypes type) {
  if (RoomBase::instance && RoomBase::instance->shopController) RoomBase::instance->shopController->UpdateTeleportStatus(type);
}
