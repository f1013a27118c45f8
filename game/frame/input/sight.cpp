/*
 * Lets things that the room shows by itself have the view one after another. `Turn` waits until it
 * is free, the caller then holds a `Sight`, which counts in `shown`, and `GoTo` moves the camera
 * and waits for it. The checks read the current room, so one must be there.
 */
#include "game/frame/input/sight.h"
#include "game/frame/input/camera_movement.h"
#include "game/frame/input/input_manager.h"
#include "game/frame/scenes/room.h"
#include "game/frame/scenes/scene_transition_controller.h"
#include "game/frame/ui/popups_manager.h"

namespace {
constexpr float LOOK_TIME = 1;                 // seconds for what was in view before

bool IsMoving() { return Room::current->camMovement->IsMovingTransition(); }
bool IsHidden() { return SceneTransitionController::IsCovering() || Room::current->popupsManager->ActivePopup(); }
bool IsPlayerBusy() { return !InputManager::instance->CanInteract() || InputManager::instance->IsDraggingAnimal(); }
}

bool Sight::IsTaken() { return shown || IsMoving() || IsHidden() || IsPlayerBusy(); }

Routine Sight::Turn() {
  co_await SceneTransitionController::UntilOpen();
  // Tested again after the pause: if two wait, the first to go on makes its `Sight`, and the other
  // then finds `shown` at 1 and waits on. A view that was free at once costs no pause.
  while (IsTaken()) {
    co_await Until([] { return !IsTaken(); });
    co_await Seconds(LOOK_TIME);
  }
}

Routine Sight::GoTo(float x, float time, bool clamp) {
  Room::current->camMovement->MoveCameraTo(x, time, {}, clamp);
  co_await Until([] { return !IsMoving(); });
  if (!IsHidden()) co_return;
  co_await Until([] { return !IsMoving() && !IsHidden(); });
  co_await GoTo(x, time, clamp);               // the popup may have led elsewhere, such as to an egg from the shop
}
