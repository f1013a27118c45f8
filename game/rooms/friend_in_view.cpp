/*
 * Glides the camera to a lone creature while the player is idle. FrameStep counts the time without
 * touches on each frame; twice a second LookWhoIsHere, which also runs Open the first time,
 * chooses the creature in only and sets isBusy. FrameStep steers by these two, so between looks it
 * works from an answer up to half a second old.
 */
#include "game/rooms/friend_in_view.h"
#include "engine/device/touch.h"
#include "engine/scene/authored.h"
#include "engine/scene/clock.h"
#include "engine/scene/scene.h"
#include "game/creatures/adult/animal_behaviour.h"
#include "game/creatures/baby/animal_baby_behaviour.h"
#include "game/creatures/roster/animals_manager.h"
#include "game/frame/input/input_manager.h"
#include "game/rooms/room_base.h"
#include "game/toys/gifts/giftbox.h"

namespace {

constexpr float LOOK_EVERY = 0.5f;             // seconds
constexpr float PATIENCE = 4;                  // seconds without a finger: until then the player looks around
constexpr float MARGIN = 2;                    // units between the friend and the view's edge
constexpr float FOLLOW_TIME = 0.8f;            // seconds

bool IsAnythingWaitingInViewBut(const Component* friendAway) {
  const std::vector<Touchable*> all = FindComponents<Touchable>();
  return std::ranges::any_of(all, [friendAway](const Touchable* one) {
    return one != friendAway && one->ExpectsTouch() && Room::ObjIsInCameraArea(one->Object());
  });
}

}  // namespace

void FriendInView::FrameStep() {
  if (!camera || !RoomBase::instance) return;
  const float seconds = Clock::DeltaTime();
  const bool isElsewhere = camera->IsMovingTransition() || !InputManager::instance->CanInteract();   // such as at won clothes
  // A touch, a camera transition or blocked input starts the count again at 0, so the glide needs
  // PATIENCE seconds in a row.
  untouched = Touches::All().empty() && !isElsewhere ? untouched + seconds : 0;
  untilLook -= seconds;
  if (untilLook <= 0) LookWhoIsHere();
  if (!only || isBusy || untouched < PATIENCE || !camera->AllowMovement()) {
    // The smoothing's speed is dropped, so that the next glide starts from rest and not at the
    // pace of one that was broken off.
    speed = 0;
    return;
  }
  // std::clamp needs a lower bound that isn't above the upper one, so room stops at 0 where the
  // view is narrower than the margin.
  const float now = camera->CameraToMove()->Position().x, room = std::max(camera->CameraHalfWidth() - MARGIN, 0.0f);
  const float away = only->Position().x - now;
  // Only the part beyond room is travelled: with room 7, a friend 10 to the right asks for a move
  // of 3, and one 5 away asks for none.
  const float target = camera->ClampX(now + away - std::clamp(away, -room, room));
  if (target != now) camera->SetPosition(SmoothDamp(now, target, speed, FOLLOW_TIME, seconds), false);
}

void FriendInView::LookWhoIsHere() {
  untilLook = LOOK_EVERY;
  if (!isOpen) Open();
  only = nullptr;
  if (const AnimalsManager* roster = RoomBase::instance->animalsManager.Get()) {
    // With two or more grown creatures nobody is followed. A baby counts only where there are no
    // grown ones, and then it is the first in the list.
    if (roster->Animals().size() == 1) only = roster->Animals().front().Get();
    else if (roster->Animals().empty() && !roster->BabyAnimals().empty()) only = roster->BabyAnimals().front().Get();
  }
  isBusy = only && !Room::ObjIsInCameraArea(only->Object(), -MARGIN) && IsAnythingWaitingInViewBut(only.Get());
}

void FriendInView::Open() {
  // Set before the early return below, so that a later look doesn't move a view that was left
  // alone.
  isOpen = true;
  const RoomBase& room = *RoomBase::instance;
  const float now = camera->CameraToMove()->Position().x;
  if (now != 0) return;                        // it shows something already: a gift, a prize, the door
  const SceneObject* nearest = nullptr;
  auto look = [&](const Component* one) {
    if (!nearest || std::abs(one->Position().x - now) < std::abs(nearest->Position().x - now)) nearest = one->Object();
  };
  for (const AnimalBehaviour* one : FindComponents<AnimalBehaviour>()) look(one);
  for (const AnimalBabyBehaviour* one : FindComponents<AnimalBabyBehaviour>()) look(one);
  for (const GiftboxBase* one : FindComponents<GiftboxBase>()) look(one);
  if (nearest && !room.ObjIsInCameraArea(nearest, -1)) camera->SetPosition(nearest->Position().x, true);
}

REGISTER_COMPONENT(FriendInView)
