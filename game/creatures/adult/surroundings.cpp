#include "game/creatures/adult/surroundings.h"
#include "engine/physics/physics.h"
#include "game/creatures/trash/trash_manager.h"
#include "game/frame/rooms/room_base.h"
#include "game/toys/hover_feedback_controller.h"

namespace {

constexpr uint32_t USUAL_GROUND = 1;                 // the lowest layer
constexpr Vec2 USUAL_BOUNDS{-7, 7};

}  // namespace

float Surroundings::FloorY(float z) { return RoomBase::GetYFromZ(z); }

Vec2 Surroundings::WalkBounds() {
  const RoomBase* room = RoomBase::instance.Get();
  return room ? Vec2(-room->RoomWidthLeft, room->RoomWidthRight) : USUAL_BOUNDS;
}

uint32_t Surroundings::GroundLayers() { return USUAL_GROUND; }

bool Surroundings::IsInView(const SceneObject* object) {
  const Camera* camera = Camera::Main();
  return camera && std::abs(object->Position().x - camera->Position().x) <= camera->HalfWidth();
}

bool Surroundings::IsQuietPlace(float) { return false; }
Ref<ToyBall> Surroundings::Ball() { return {}; }
bool Surroundings::IsBallTempting(const ToyBall&, Vec3&) { return false; }
void Surroundings::ShowPoof(const Vec3&) {}
void Surroundings::ShowStars(const Vec3&) {}
bool Surroundings::AddTrash(const Vec3& position, bool forcePoop) {
  const RoomBase* room = RoomBase::instance.Get();
  return room && room->trashManager && room->trashManager->TryCreatePoopTrash(position, forcePoop);
}
void Surroundings::ShowGamesButton() {}
void Surroundings::StopHover() {
  if (RoomBase::instance && RoomBase::instance->hoverFeedbackController) RoomBase::instance->hoverFeedbackController->StopActiveHover();
}
void Surroundings::UpdateTeleportStatus(AnimalTypes) {}
