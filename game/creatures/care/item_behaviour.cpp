#include "game/creatures/care/item_behaviour.h"
#include "engine/scene/clock.h"
#include "engine/scene/tween.h"
#include "game/creatures/roster/animals_manager.h"
#include "game/frame/input/camera_movement.h"
#include "game/frame/motion/squash.h"
#include "game/frame/scenes/room.h"

// Items lie on the screen, not in the room: their positions are pixels.

namespace {

constexpr float EDGE_SHARE = 0.02f;          // of the screen's width: a finger there moves the camera
constexpr float CAMERA_SPEED = 16;           // units a second at the very edge
constexpr float EFFECT_DISTANCE = 5;         // before the camera
constexpr float TAP_SHARE = 0.04f;           // of the screen's height: a finger that moved less has tapped
constexpr float TAP_SQUASH = 0.16f;          // share of its height, when nobody wants it
constexpr float WAY_SHARE = 0.7f;            // of the way to a creature, so that its face stays free
constexpr float WAY_TIME = 0.45f;            // seconds there, and as many back

}  // namespace

void ItemBehaviour::Hide() {
  if (state == ItemState::Dragging) CancelInteraction();
  Object()->SetActive(false);
}

void ItemBehaviour::SetSlot(SceneObject* newSlot) {
  slot = newSlot;
  if (state != ItemState::Dragging) PutIntoSlot();
}

void ItemBehaviour::PutIntoSlot() {
  if (slot) SetPosition(slot->Position());
}

void ItemBehaviour::OnTouch(const PelTouchPtr& touch) {
  Touchable::OnTouch(touch);
  takenFrom = Position();
  touchOffset = takenFrom - Vec3(touch->touch.position);
  state = ItemState::Dragging;
}

void ItemBehaviour::Return() {
  activeTouch = nullptr;
  state = ItemState::Returning;
  timer = 0;
}

void ItemBehaviour::FrameStep() {
  if (state == ItemState::Returning) return Glide();
  if (state != ItemState::Dragging) return PutIntoSlot();      // the screen may have changed
  if (!activeTouch) return CancelInteraction();                // the game was put aside
  if (GoesOnInHand()) touchOffset = Position() - Vec3(activeTouch->touch.position);
  SetPosition(Vec3(activeTouch->touch.position) + touchOffset);
  UpdateCameraPosition();
  UpdateDraggingLogic();
}

void ItemBehaviour::Glide() {
  timer += Clock::DeltaTime();
  if (timer >= 1) {
    PutIntoSlot();
    state = ItemState::None;
  } else if (slot) {
    SetPosition(Lerp(Position(), slot->Position(), 1 - std::pow(1 - timer, Clock::FrameShare())));
  }
}

void ItemBehaviour::UpdateCameraPosition() const {
  const float width = float(Screen::Width()), band = width * EDGE_SHARE, x = activeTouch->touch.position.x;
  const float depth = x > width - band ? x - (width - band) : x < band ? x - band : 0;       // into the band, negative on the left
  if (depth != 0 && CameraMovement::instance) CameraMovement::instance->MovePosition(depth / band * Clock::DeltaTime() * CAMERA_SPEED);
}

Vec3 ItemBehaviour::PlaceInRoom() const {
  const Camera* camera = Room::View();
  return camera ? camera->ToWorld(Position().XY()) : Vec3();
}

void ItemBehaviour::PlayAttentionEffect() {
  const Room* room = Room::current.Get();
  if (!room) return;
  const Vec3 place = PlaceInRoom();
  room->starsFX.Instantiate(room->gameCamera->Object(), {place.x, place.y, room->gameCamera->Position().z + EFFECT_DISTANCE});
}

void ItemBehaviour::ShowTheWay(SceneObject* picture, const std::vector<Collider2D*>& eaters, bool untilTouched) {
  const Camera* camera = Room::View();
  if (!camera || eaters.empty()) return Squash(picture, TAP_SQUASH);
  auto distance = [&](const Collider2D* eater) { return (camera->ToScreen(Vec3(eater->Bounds().Center())) - Position().XY()).Length(); };
  auto isNearer = [&](const Collider2D* a, const Collider2D* b) { return distance(a) < distance(b); };
  auto fly = [this, picture, eater = Ref<Collider2D>(*std::ranges::min_element(eaters, isNearer))](float way) {
    const Camera* view = Room::View();
    const Vec3 there = view && eater ? Vec3(view->ToScreen(Vec3(eater->Bounds().Center()))) : Position();
    picture->SetPosition(Lerp(Position(), there, way));
  };
  if (!untilTouched) {
    Tweens::Value(picture, 0, WAY_SHARE, WAY_TIME, fly).SetEase(Ease::InOutSine).SetThereAndBack(2);
    return;
  }
  auto afterRest = [](float t) { return Eased(Ease::InOutSine, std::max(0.0f, 2 * t - 1)); };
  Tweens::Value(picture, 0, WAY_SHARE, 2 * WAY_TIME, fly).SetCurve(afterRest).SetThereAndBack();
}

void ItemBehaviour::StopShowingTheWay(SceneObject* picture) {
  if (!Tweens::IsRunning(picture)) return;
  Tweens::Cancel(picture);
  const Vec3 seen = picture->Position();
  SetPosition(seen);
  picture->SetPosition(seen);
  picture->SetLocalScale(1);
}

bool ItemBehaviour::WasTapped() const { return (Position() - takenFrom).Length() < TAP_SHARE * float(Screen::Height()); }

void ItemBehaviour::EnableNewborns(bool enabled) {
  if (Roster()) Roster()->SetBabyCollidersActive(enabled);
}
