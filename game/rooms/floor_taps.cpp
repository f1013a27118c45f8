/*
 * Turns a touch that nothing else took into a call to the nearest free creature. Enabled
 * subscribes and remembers the finger and where it landed, FrameStep waits until it lifts and
 * judges whether it was a tap, and CallFriend finds the place on the floor and sends the creature
 * there.
 */
#include "game/rooms/floor_taps.h"
#include "engine/scene/authored.h"
#include "game/creatures/adult/animal_behaviour.h"
#include "game/creatures/roster/animals_manager.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/audio/ui_sounds.h"
#include "game/frame/input/unlockable_item.h"
#include "game/frame/scenes/room.h"

namespace {
constexpr float FRONT = -4, BACK = 1.5f;       // depths where creatures go
constexpr float WALL = 4.5f;                   // what is farther back is no floor
}  // namespace

void FloorTaps::Enabled() {
  input->onNothingTouched.Add(this, [this](const PelTouchPtr& finger) {
    touch = finger;
    landed = finger->screenPos;
  });
}

void FloorTaps::Disabled() { input->onNothingTouched.RemoveOwner(this); }

void FloorTaps::FrameStep() {
  if (!touch || touch->active) return;
  // Taken out before the judgement, so a touch is judged once, whether or not it proves to be a
  // tap.
  const PelTouchPtr finger = std::exchange(touch, nullptr);
  const bool isTap = finger->touch.phase == TouchPhase::Ended && Distance(finger->screenPos, landed) < UnlockableItem::SWIPE_DELTA;
  if (isTap) CallFriend(finger->pos);
}

void FloorTaps::CallFriend(const Vec3& finger) const {
  const float depth = Room::GetZFromY(finger.y);
  const Ref<AnimalsManager> roster = Roster();
  if (depth > WALL || !roster) return;
  // A tap behind the creatures' range still counts: a depth of 3 passes WALL and is pulled forward
  // to 1.5.
  const Vec3 place = Room::OnFloor(finger.x, std::clamp(depth, FRONT, BACK));
  AnimalBehaviour* nearest = nullptr;
  for (const Ref<AnimalBehaviour>& one : roster->Animals()) {
    // Who is out of view isn't called, even if nobody else is free.
    if (!one || !one->IsFree() || !Room::ObjIsInCameraArea(one->Object())) continue;
    if (!nearest || Distance(one->Position(), place) < Distance(nearest->Position(), place)) nearest = one.Get();
  }
  if (!nearest) return;
  nearest->ComeTo(place);
  sign.Instantiate(nullptr, place);
  SoundController::PlayUISound(UISounds::Pop);
}

REGISTER_COMPONENT(FloorTaps)
