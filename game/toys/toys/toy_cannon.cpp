/*
 * Turns touches on a loaded cannon into aiming and firing. OnTouch keeps up to two fingers,
 * EquipedUpdate turns the barrel after the leading one, and once neither holds on it calls
 * EndRemove, which lets go of the rider and throws it along the barrel. TryForceRemove is the way
 * out without a shot; both ways forget the fingers.
 */
#include "game/toys/toys/toy_cannon.h"
#include "engine/scene/authored.h"
#include "engine/scene/clock.h"
#include "game/creatures/adult/animal_behaviour.h"
#include "game/frame/audio/animal_sounds.h"
#include "game/frame/audio/main_room_toys_sounds.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/input/camera_movement.h"
#include "game/frame/input/input_manager.h"
#include "game/frame/motion/squash.h"

namespace {

constexpr Vec2 AIM_X{-0.8f, 0.4f}, AIM_Y{0.8f, 5};     // units from the barrel's joint: the least and the most
constexpr float TO_THE_FRONT = 2;                      // units a second
constexpr float LEAST_ANGLE = 0.5f;                    // degrees: nobody comes down just where it went up
constexpr float RECOIL = 0.3f;                         // share of the barrel's length

bool IsCameraDragged() {
  const CameraMovement* camera = InputManager::instance ? InputManager::instance->CamMovement() : nullptr;
  return camera && camera->IsDragging();
}

}  // namespace

void ToyCannon::OnTouch(const PelTouchPtr& touch) {
  ToyBase::OnTouch(touch);
  // While the first finger is down, another one becomes the spare; once the first is inactive, a
  // new touch takes its place. A touch during a camera drag does not aim.
  if (animal && !IsCameraDragged()) (aim && aim->active ? otherAim : aim) = touch;
}

void ToyCannon::EndEquip() {
  ToyBase::EndEquip();
  animal->PlayAnimation(animal->Animations().toungeOut, true);
}

void ToyCannon::EquipedUpdate() {
  ToyBase::EquipedUpdate();
  if (!animal) return TryForceRemove();        // it has left the room: the next one may come
  if (!aim) return;
  if (!aim->active && otherAim && otherAim->active) aim = std::exchange(otherAim, nullptr);
  if (aim->active && !aim->HasEnded()) return Aim(aim->pos);
  EndRemove();
}

void ToyCannon::Aim(const Vec3& finger) {
  const Vec3 way = finger - pivotRotTransform->Position();
  // The limits give about -27 degrees at (0.4, 0.8) and 45 at (-0.8, 0.8). As y stays above zero,
  // a finger below the joint cannot turn the barrel downwards.
  const float target = std::atan2(-std::clamp(way.x, AIM_X.x, AIM_X.y), std::clamp(way.y, AIM_Y.x, AIM_Y.y)) * RAD_TO_DEG;
  pivotRotTransform->SetAngle(SmoothDampAngle(pivotRotTransform->Angle(), target, rotationVelocity, smoothTime, Clock::DeltaTime()));
}

void ToyCannon::EndRemove() {
  const Ref<AnimalBehaviour> shot = movedAnimal;
  TryForceRemove();
  if (!shot) return;
  if (pivotRotTransform->Angle() == 0) pivotRotTransform->SetAngle(LEAST_ANGLE);
  shot->SetState(AnimalState::MidAir);
  shot->PlayAnimation(shot->Animations().surprise, true);
  shot->rb->useGravity = true;
  shot->rb->AddImpulse(pivotRotTransform->Rotation() * Vec3(0, shootForce * shot->rb->mass, 0) - Vec3(0, 0, TO_THE_FRONT));

  SoundController::PlayMainRoomToySound(MainRoomToysSounds::CannonShoot);
  SoundController::PlayAnimalSound(AnimalSounds::AnimalYaaYY, {.spatial = true, .x = Position().x});
  if (shootFx) shootFx.Instantiate(toySnapPosition.Get(), shot->Position());
  Squash(pivotRotTransform.Get(), RECOIL);
}

void ToyCannon::TryForceRemove() {
  aim = otherAim = nullptr;
  // The base is named on purpose: a plain EndRemove() would be the shot, which calls this method
  // again without end.
  ToyBase::EndRemove();
}

REGISTER_COMPONENT(ToyCannon)
