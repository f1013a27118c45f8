#include "game/creatures/adult/animal_behaviour.h"
#include "game/creatures/adult/surroundings.h"
#include "game/frame/input/collideable.h"
#include "game/frame/input/input_manager.h"

void AnimalBehaviour::OnAnimalRelease(const Vec3& finger, bool checkEquip) {
  if (!CanInteract()) return;
  touchCollider->SetEnabled(false);
  SceneObject* below = InputManager::GetCollisionObject(finger);
  touchCollider->SetEnabled(true);
  if (!below) return Surroundings::StopHover();
  if (checkEquip) TryEquipItem(below);
}

// ---- In the hands of others ----

void AnimalBehaviour::EnableRagdoll() {
  SetKinematic(false);
  sphereCollider->SetEnabled(true);
  rb->useGravity = true;
}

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
  SetKinematic(true);
  StandUpright();
}

void AnimalBehaviour::UseToy(ToyBase* newToy) {
  toy = newToy;
  Object()->SetRotation({});
  rb->useGravity = false;
  rb->SetVelocity({});
  SetState(AnimalState::InToy);
}

void AnimalBehaviour::TryEquipItem(SceneObject* object) {
  const Collideable* collideable = object->Find<Collideable>();
  if (!collideable) return;
  if (ToyBase* below = dynamic_cast<ToyBase*>(collideable->touchable.Get())) below->EquipToy(this, false);
}

bool AnimalBehaviour::CanBeTeleported() const {
  if (state == AnimalState::Sleeping || state == AnimalState::InBed || !IsActiveAndEnabled()) return false;
  return !toy || toy->AnimalCanBeTeleportedOut();
}
