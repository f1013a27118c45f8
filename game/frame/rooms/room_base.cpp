/*
 * Holds what rooms have in common: the current instance, the time spent inside, camera helpers and
 * delayed actions. Many methods here are empty defaults, so a call on a room without that feature
 * does nothing, and ShowPopup then gives null.
 */
#include "game/frame/rooms/room_base.h"
#include "engine/base/wall_clock.h"
#include "engine/scene/clock.h"
#include "game/frame/input/camera_movement.h"
#include "game/frame/motion/scale_by_z.h"
#include "game/frame/progress/temp_data_manager.h"

void RoomBase::Created() {
  instance = this;
  startTime = Clock::UnscaledTime();
}

void RoomBase::Enabled() {}
void RoomBase::Disabled() {}
void RoomBase::FirstFrame() {
  Clock::SetTargetFrameRate(60);
  ++TempDataManager::instance().RoomVisitCounter;
  ScaleByZ::offs = 0;
  TimeInRoom = 0;
}
void RoomBase::Quitting() {}
void RoomBase::Destroyed() {
  // If the next room was created before this one is destroyed, instance already points to the next
  // and must stay.
  if (instance == this) instance = nullptr;
}

void RoomBase::FrameStep() { TimeInRoom += Clock::DeltaTime(); }

void RoomBase::ToScene(Scenes) {}
void RoomBase::OnBack() {}
PopupController* RoomBase::ShowPopup(Popups) { return nullptr; }
void RoomBase::HideNotifications() {}
void RoomBase::TryActivateFoodUI() {}
void RoomBase::CreateItemLevelGift(int) {}
void RoomBase::AddHatchReward(const Vec3&) {}
void RoomBase::AddCoinsFromWorld(int, const Vec3&, SceneObject*) {}
SceneObject* RoomBase::CreateCoinInstance(const Vec3&) { return nullptr; }
void RoomBase::SpawnStarParticles(const Vec3&) {}
bool RoomBase::IsAnyPaintingUnlocked() const { return false; }
void RoomBase::OnItemLoaded(UnlockableItem*) {}

bool RoomBase::ObjIsInCameraArea(const SceneObject* object, float padding) const {
  // Only x counts: with the camera at 2, a half width of 5 and padding 1, objects from -4 to 8 are
  // inside.
  return std::abs(object->Position().x - gameCamera->Position().x) <= gameCamera->HalfWidth() + padding;
}

void RoomBase::SetCameraX(float x, bool clamp) {
  if (camMovement) camMovement->SetPosition(x, clamp);
}

void RoomBase::DelayAction(float seconds, std::function<void()> action) {
  // The wait and the action are parameters, not captures: the routine keeps its parameters, but
  // the lambda itself is gone after this statement.
  StartRoutine([](float wait, std::function<void()> then) -> Routine {
    co_await Seconds(wait);
    if (then) then();
  }(seconds, std::move(action)));
}

int64_t RoomBase::GetTime() { return int64_t(DateTime::UtcNow().UnixSeconds()); }
