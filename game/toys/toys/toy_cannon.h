#pragma once
#include "game/toys/toy_base.h"

/// Shoots its rider through the room: a finger aims the barrel, and fires when it lifts. Nobody leaves it otherwise.
class ToyCannon : public ToyBase {
 public:
  bool CameraMovementAllowed() const override { return state == ToyState::Empty; }
  void OnTouch(const PelTouchPtr& touch) override;
  void EndEquip() override;
  void EquipedUpdate() override;
  void BeginRemove() override {}
  void EndRemove() override;                   // the shot
  void TryForceRemove() override;              // out, without one

  Ref<SceneObject> pivotRotTransform;          // the barrel: at angle 0 it points upright
  float shootForce = 9;                        // units a second, for a creature
  Template shootFx;                            // from the muzzle

  BOOST_DESCRIBE_CLASS(ToyCannon, (ToyBase), (pivotRotTransform, shootForce, shootFx), (), ())

 private:
  void Aim(const Vec3& finger);

  PelTouchPtr aim, otherAim;                   // the finger that does, and the one that goes on when it lifts
  float rotationVelocity = 0;
};
