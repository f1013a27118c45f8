/*
 * Decides who gets a creature that the player lets go, and switches its body when something else
 * takes it over. A release looks up the object at the finger, finds the Touchable that answers for
 * it and offers the creature to it if that is a toy or a release target. UseToy, PutInsidePod and
 * BeginActing change state and physics together, while EndActing and RemovedFromPod bring it back
 * to walking.
 */
#include "engine/scene/tween.h"
#include "game/creatures/adult/animal_behaviour.h"
#include "game/creatures/adult/machine_toy.h"
#include "game/creatures/adult/release_target.h"
#include "game/creatures/talk/mind_bubble.h"
#include "game/frame/input/collideable.h"
#include "game/frame/input/hover_feedback_controller.h"
#include "game/frame/progress/temp_data_manager.h"

namespace {

constexpr const char* COL_MACHINE_POD_TAG = "MachinePod";
constexpr float SHRINK_TIME = 0.3f;                  // seconds, into the portal
constexpr Vec2 GRASP{0.9f, 1.3f}, GRASP_MIDDLE{0, -0.2f};    // units around the finger, down to the feet in the hand

Touchable* WhoAnswersFor(const SceneObject* object) {
  // A Collideable on the object decides alone: if its touchable is empty, nobody answers, and the
  // parents aren't asked.
  const Collideable* collideable = object->Find<Collideable>();
  return collideable ? collideable->touchable.Get() : object->FindInParents<Touchable>();
}

/// What lies under the finger; other creatures that stand before it don't hide it.
SceneObject* FindBelow(const Vec3& finger) {
  for (const Collider2D* shape : Physics2D::FindAllAt(finger.XY())) {
    const Touchable* owner = WhoAnswersFor(shape->Object());
    // An object without an owner passes too, since a cast of null gives null, so plain scenery can
    // be the result.
    if (!dynamic_cast<const AnimalBehaviour*>(owner) && !dynamic_cast<const MindBubble*>(owner)) return shape->Object();
  }
  return nullptr;
}

bool TakesCreatures(const SceneObject* object) {
  Touchable* owner = WhoAnswersFor(object);
  return dynamic_cast<AnimalToy*>(owner) || dynamic_cast<ReleaseTarget*>(owner);
}

/// Small hands let go at a rim or just beside it: then what the creature in the hand touches is meant.
SceneObject* FindMeant(const Vec3& finger) {
  SceneObject* below = FindBelow(finger);
  if (below && TakesCreatures(below)) return below;
  for (const Collider2D* shape : Physics2D::FindInBox(finger.XY() + GRASP_MIDDLE, GRASP))
    if (TakesCreatures(shape->Object())) return shape->Object();
  return below;
}

}  // namespace

// ---- Where it is let go ----

/// False when nothing waits there.
bool AnimalBehaviour::PassTapOn(const PelTouchPtr& finger) {
  for (const Collider2D* shape : Physics2D::FindAllAt(finger->pos.XY())) {
    Touchable* owner = WhoAnswersFor(shape->Object());
    if (!owner || !owner->WaitsForPlayer()) continue;
    owner->OnTouch(finger);
    return true;
  }
  return false;
}

void AnimalBehaviour::OnAnimalRelease(const Vec3& finger, bool checkEquip, bool isTap) {
  // A tap counts only for what is right under the finger; the wider search around it is for a
  // creature that was carried.
  SceneObject* below = !checkEquip || !CanInteract() ? nullptr : isTap ? FindBelow(finger) : FindMeant(finger);
  if (below) TryEquipItem(below);
  // OnDragEnd set GetBackUp just before, so finding it still there means that nobody took the
  // creature.
  if (state == AnimalState::GetBackUp) HoverFeedbackController::StopHover();
}

void AnimalBehaviour::TryEquipItem(SceneObject* object) {
  if (object->tag == COL_MACHINE_POD_TAG && lifeType != AnimalLifeTypes::Adult) return;
  Touchable* owner = WhoAnswersFor(object);
  if (AnimalToy* below = dynamic_cast<AnimalToy*>(owner)) below->EquipToy(this, false);
  else if (ReleaseTarget* target = dynamic_cast<ReleaseTarget*>(owner)) target->AnimalReleased(this, object);
}

void AnimalBehaviour::EnterPortal() {
  TempDataManager::Instance().SelectedAnimalForJumper = animalType;
  Tweens::Scale(Object(), 0, SHRINK_TIME);
}

// ---- In the hands of others ----

void AnimalBehaviour::BeginActing() {
  SetState(AnimalState::Waiting);                    // else physics would go on moving it
  mindBubble->Hide();
  // FollowFingerWithEyes may hold the eye follower; it is let go here, so that whoever acts with
  // the creature finds it with its initial blend.
  if (watches) LookAhead();
  SetEnabled(false);
  sphereCollider->SetEnabled(false);
  touchCollider->SetEnabled(false);
}

void AnimalBehaviour::EndActing() {
  touchCollider->SetEnabled(true);
  sphereCollider->SetEnabled(true);
  SetEnabled(true);
  SetWalkstate();
}

void AnimalBehaviour::EnableRagdoll() {
  rb->isKinematic = false;
  sphereCollider->SetEnabled(true);
  rb->useGravity = true;
}

// Not the reverse of EnableRagdoll: it only freezes the rotation and leaves gravity, collider and
// isKinematic as they are.
void AnimalBehaviour::DisableRagdoll() { rb->FreezeRotation(true); }

void AnimalBehaviour::EnableRotation() {
  rb->freezeRotationX = rb->freezeRotationY = true;
  rb->freezeRotationZ = false;
  sphereCollider->material = pMatRagdoll;
}

void AnimalBehaviour::DisableRotation() {
  rb->FreezeRotation(true);
  sphereCollider->material = pMat;
}

void AnimalBehaviour::StandUpright() {
  Vec3 turn = Object()->Rotation().Euler();
  turn.z = 0;
  Object()->SetRotation(Quat::FromEuler(turn));
}

void AnimalBehaviour::Sleep() {
  DisableRagdoll();
  rb->isKinematic = true;
  StandUpright();
}

void AnimalBehaviour::UseToy(AnimalToy* newToy) {
  toy = newToy;
  Object()->SetRotation({});
  SetState(AnimalState::InToy);
  // Gravity and the speed left from the throw in OnDragEnd would carry it away from the toy, as
  // the body isn't made kinematic here.
  rb->useGravity = false;
  rb->SetVelocity({});
}

// ---- In a machine ----

void AnimalBehaviour::PutInsidePod(const MachinePod& pod) {
  HoverFeedbackController::StopHover();
  mindBubble->Hide();
  rb->SetVelocity({});
  SetPosition(pod.podSnap->Position());
  StandUpright();
  SetState(AnimalState::InPod);
  machine = pod.machine;
  podCollider = pod.boxCol;
  rb->isKinematic = true;
  rb->useGravity = false;
  sphereCollider->isTrigger = true;
}

void AnimalBehaviour::RemovedFromPod() {
  if (podCollider) podCollider->SetEnabled(true);
  touchCollider->SetEnabled(true);
  SetState(AnimalState::Walking);
  // Comes after SetState, so that gravity and a movable body hold whatever the new state has set.
  EnableRagdoll();
}

bool AnimalBehaviour::TryForceRemove() {
  if (!machine || !machine->AnimalCanBeTeleportedOut()) return false;
  machine->TryForceRemove(this);
  // True means that the machine was asked, not that the creature is out already.
  return true;
}

bool AnimalBehaviour::CanBeTeleported() const {
  if (state == AnimalState::Sleeping || state == AnimalState::InBed || !IsActiveAndEnabled()) return false;
  // A machine is asked before the toy, and its answer is final; with neither of them, nothing more
  // stands in the way.
  if (machine) return machine->AnimalCanBeTeleportedOut();
  return !toy || toy->AnimalCanBeTeleportedOut();
}
