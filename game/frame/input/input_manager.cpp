/*
 * Routes a finger when it lands: first to the interface, then through the colliders in the room,
 * and to the camera where these leave it free. Receivers share one record of the touch, which is
 * refreshed each frame after new touches are routed, and dropped from the list in the frame after
 * it ends. While routing is blocked, records are only cancelled, not refreshed. A separate list
 * holds the carried creatures, which are let go when the app pauses or its focus changes.
 */
#include "game/frame/input/input_manager.h"
#include "engine/base/find.h"
#include "engine/scene/authored.h"
#include "game/frame/input/camera_movement.h"
#include "game/frame/input/collideable.h"
#include "game/frame/input/draggable.h"
#include "game/frame/input/input_blocker.h"
#include "game/frame/input/touchable.h"
#include "game/frame/scenes/scene_transition_controller.h"
#include "sdk/debug/debug_console.h"

void InputManager::Created() { instance = this; }

void InputManager::FirstFrame() {
  // What outlives the scenes lies over them, the transition over all else.
  if (DebugConsole::instance) uiRaycasters.insert(uiRaycasters.begin(), DebugConsole::instance->Find<UiRaycaster>());
  SceneTransitionController* transition = SceneTransitionController::instance.Get();
  // Inserted after the console's, so it lands in front of that and is asked first.
  if (transition && transition->GetRaycaster()) uiRaycasters.insert(uiRaycasters.begin(), transition->GetRaycaster());
}

void InputManager::AddRayCaster(Raycaster* raycaster) { uiRaycasters.push_back(raycaster); }

void InputManager::RemoveRayCaster(Raycaster* raycaster) {
  if (auto found = std::find(uiRaycasters.begin(), uiRaycasters.end(), raycaster); found != uiRaycasters.end()) uiRaycasters.erase(found);
}

// ---- Routing ----

void InputManager::FrameStep() {
  std::erase_if(draggingAnimals, [](const Ref<Draggable>& animal) { return !animal; });
  // Records that ended in the last frame go before routing, so a finger that lands again starts
  // with a new one.
  std::erase_if(activeTouches, [](const PelTouchPtr& record) { return !record->active; });
  if (IsBlocked()) EndLiftedTouches();
  else ManageTouches();
}

void InputManager::Enabled() {
  for (const PelTouchPtr& record : activeTouches) record->Cancel();          // nobody watched meanwhile
}

bool InputManager::IsBlocked() const {
  // A missing camera counts as blocked, so routing can use gameCamera unchecked.
  return !canInteract || !gameCamera ||
         std::ranges::any_of(inputBlockingItems, [](const Ref<InputBlocker>& item) { return item && item->IsBlocking(); });
}

/// Records rest while routing is blocked, but nothing stays in a hand that has let go. The finger may land again, as another touch.
void InputManager::EndLiftedTouches() {
  for (const PelTouchPtr& record : activeTouches) {
    const Touch* now = Touches::Find(record->touch.finger);
    // A recorded finger that is in phase Began has landed anew, so its old record must not go on
    // with it.
    if (!now || now->HasEnded() || now->phase == TouchPhase::Began) record->Cancel();
  }
}

void InputManager::ManageTouches() {
  for (const Touch& touch : Touches::All())
    if (touch.phase == TouchPhase::Began) RouteNewTouch(std::make_shared<PelTouch>(touch, gameCamera.Get()));
  // Comes after routing, so touches that were just added are refreshed in the same frame.
  UpdateTouches();
}

void InputManager::RouteNewTouch(const PelTouchPtr& touch) {
  const PointerHit hit = DoUIRaycasts(touch->touch.position);
  uiWasHit = bool(hit.object);
  // An interface hit ends the routing even when nothing there takes the touch: neither the room
  // nor the camera gets it, and it is recorded only if the object has a Collideable.
  if (uiWasHit) {
    if (CheckForCollideableHit(hit.object.Get(), touch)) activeTouches.push_back(touch);
    return;
  }
  std::vector<Ref<Collider2D>> colliders;
  if (CollisionHappened(touch->touch.position, colliders)) {
    // Colliders without any Collideable among them, such as mere scenery, leave the finger to the
    // camera.
    if (Collideable* first = CheckForCollideableHit(colliders)) CheckCollisions(colliders, first, touch);
    else TryUpdateCameraPos(touch);
  } else {
    if (!camMov) return;
    TryUpdateCameraPos(touch);
  }
  activeTouches.push_back(touch);
}

PointerHit InputManager::DoUIRaycasts(Vec2 screenPosition) const { return Raycasters::HitAt(screenPosition, uiRaycasters); }

void InputManager::UpdateTouches() {
  for (const PelTouchPtr& record : activeTouches) {
    const Touch* now = Touches::Find(record->touch.finger);
    if (!now) continue;
    record->touch = *now;
    record->UpdatePos();
    // Turns false in the very frame of the lift, while the record still shows the phase Ended to
    // its holders.
    record->active = !record->HasEnded();
  }
}

// ---- What lies where ----

SceneObject* InputManager::GetCollisionObject(const Vec3& worldPoint) {
  Collider2D* found = Physics2D::FindAt(worldPoint.XY());
  return found ? found->Object() : nullptr;
}

bool InputManager::CheckForCollideableHit(SceneObject* object, const PelTouchPtr& touch) {
  Collideable* collideable = object ? object->Find<Collideable>() : nullptr;
  if (!collideable) return false;
  // A Collideable without a touchable still counts as a hit, so it swallows the touch.
  if (collideable->touchable) collideable->touchable->OnTouch(touch);
  return true;
}

Collideable* InputManager::CheckForCollideableHit(std::vector<Ref<Collider2D>>& colliders) {
  for (Ref<Collider2D>& entry : colliders) {
    Collider2D* collider = entry.Get();
    // Clearing each entry as it is looked at makes the next call go on behind the last match. Of
    // A, B and C, where only A has no Collideable, the first call returns B and leaves C, the
    // second returns C, the third null.
    entry = nullptr;
    if (Collideable* collideable = collider ? collider->Find<Collideable>() : nullptr) return collideable;
  }
  return nullptr;
}

bool InputManager::CollisionHappened(Vec2 screenPosition, std::vector<Ref<Collider2D>>& colliders) const {
  const std::vector<Collider2D*> found = Physics2D::FindAllAt(gameCamera->ToWorld(screenPosition).XY());
  colliders.assign(found.begin(), found.end());
  return !colliders.empty();
}

void InputManager::CheckCollisions(std::vector<Ref<Collider2D>>& colliders, Collideable* first, const PelTouchPtr& touch) {
  for (Collideable* next = first; next; next = CheckForCollideableHit(colliders)) {
    Ref<Touchable> receiver = next->touchable;
    // Nobody answers here, so the touch passes to the next one behind.
    if (!receiver) continue;
    receiver->OnTouch(touch);
    if (!receiver) return;                     // the touch destroyed it
    // Asked before the transfer, so a receiver can keep the touch from those behind it and still
    // let the camera follow the finger.
    if (receiver->CameraMovementAllowed()) TryUpdateCameraPos(touch);
    if (!receiver->TransferTouch()) return;
  }
}

void InputManager::TryUpdateCameraPos(const PelTouchPtr& touch) {
  if (camMov) camMov->BeginDragging(touch);
}

// ---- Creatures in the player's hands ----

void InputManager::OnAnimalDragStart(Draggable* animal) {
  // A creature is listed once however often its start is reported, but the event is raised each
  // time.
  if (!Contains(draggingAnimals, animal)) draggingAnimals.push_back(animal);
  onAnimalDragStart.Raise();
}

void InputManager::OnAnimalDragEnd(Draggable* animal) {
  std::erase(draggingAnimals, Ref<Draggable>(animal));
  onAnimalDragEnd.Raise();
}

void InputManager::DropAllDraggingAnimals() {
  // The instance is checked again on each round and after each call, since letting go of a
  // creature may run code that removes the manager.
  while (instance && instance->IsDraggingAnimal()) {
    // Held as a copy, because OnDragEnd may take the entry out of the list while it runs.
    const Ref<Draggable> animal = instance->draggingAnimals.front();
    if (animal) animal->OnDragEnd(false);
    // Makes the list shorter on every round, even if the creature didn't report its end, so the
    // loop finishes.
    if (instance) std::erase(instance->draggingAnimals, animal);       // also one that is gone
  }
}

void InputManager::ReleaseAll() {
  // With empty hands nothing happens, so a finger that only drags the camera keeps it.
  if (!IsDraggingAnimal()) return;
  DropAllDraggingAnimals();
  if (camMov) camMov->ClearTouch();
}

// The flag is ignored: creatures are let go on pausing as well as on resuming, and likewise for
// focus.
void InputManager::Paused(bool) { ReleaseAll(); }
void InputManager::Focused(bool) { ReleaseAll(); }

REGISTER_COMPONENT(InputManager)
