#pragma once
#include "engine/physics/collider.h"

/// Moves its object by the laws of motion, with the colliders on and below it. A kinematic one goes where code puts it and
/// pushes others. Frame steps see poses between two physics steps; setting the object's position puts the body there.
/// Values may change at any time; the next physics step sees them.
class Body : public Component {
 public:
  void Enabled() override;
  void Disabled() override;
  void PhysicsStep() override;
  void FrameStep() override;

  Vec3 Velocity() const;                   // units a second
  void SetVelocity(const Vec3& velocity);
  Vec3 AngularVelocity() const;            // degrees a second about each axis
  void SetAngularVelocity(const Vec3& degrees);

  /// Acts during the next physics step: call it in each one for a lasting push.
  void AddForce(const Vec3& force);
  void AddImpulse(const Vec3& impulse);    // changes the velocity at once, by the mass
  void AddVelocity(const Vec3& change);    // whatever the mass
  void LimitSpeed(float most);             // units a second

  bool isKinematic = false;
  bool useGravity = true;
  float mass = 1;
  float drag = 0;                          // takes drag * speed from the speed in each second
  float angularDrag = 0.05f;
  bool freezeX = false, freezeY = false, freezeZ = false;                            // moves
  bool freezeRotationX = false, freezeRotationY = false, freezeRotationZ = false;    // turns
  void FreezeRotation(bool all) { freezeRotationX = freezeRotationY = freezeRotationZ = all; }

  BOOST_DESCRIBE_CLASS(Body, (Component), (isKinematic, useGravity, mass, drag, angularDrag, freezeX, freezeY, freezeZ,
                                           freezeRotationX, freezeRotationY, freezeRotationZ), (), ())
  static constexpr int ORDER = -10000;     // others see the pose of their own step

 private:
  friend class PhysicsWorld;
  struct PhysicsActor* actor = nullptr;    // while it is enabled
  Vec3 velocity, angularVelocity;          // with which it will begin
};
