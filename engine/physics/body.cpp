/*
 * Connects the physics components with the world that simulates them. Enabling and disabling adds
 * them to `PhysicsWorld` and removes them; a body's velocities and forces are read and set there,
 * too. `RegisterPhysics` makes the classes known and hooks the 3D step and the 2D trigger reports
 * into the Simulate phase.
 */
#include "engine/physics/body.h"
#include "engine/physics/collider_2d.h"
#include "engine/physics/world.h"
#include "engine/scene/authored.h"
#include "engine/scene/clock.h"
#include "engine/scene/stage.h"

void Collider::Enabled() { PhysicsWorld::Add(this); }
void Collider::Disabled() { PhysicsWorld::Remove(this); }
void Collider::Destroyed() { PhysicsWorld::ForgetPairs(this); }

// The nearest active body wins, beginning with the own object. A disabled one is passed over, so
// the collider then falls to a body farther up.
Body* Collider::GetBody() const {
  for (SceneObject* at = Object(); at; at = at->Parent())
    if (Body* body = at->Find<Body>(); body && body->IsActiveAndEnabled()) return body;
  return nullptr;
}

void Body::Enabled() { PhysicsWorld::Add(this); }
void Body::Disabled() { PhysicsWorld::Remove(this); }
void Body::PhysicsStep() { PhysicsWorld::ShowPose(this, 1); }
void Body::FrameStep() { PhysicsWorld::ShowPose(this, Clock::PhysicsShare()); }

Vec3 Body::Velocity() const { return PhysicsWorld::Velocity(this); }
void Body::SetVelocity(const Vec3& value) { PhysicsWorld::SetVelocity(this, value); }
// The world counts in radians, callers in degrees.
Vec3 Body::AngularVelocity() const { return PhysicsWorld::Spin(this) * RAD_TO_DEG; }
void Body::SetAngularVelocity(const Vec3& degrees) { PhysicsWorld::SetSpin(this, degrees * DEG_TO_RAD); }

void Body::AddForce(const Vec3& force) { PhysicsWorld::AddForce(this, force); }
// An impulse of 6 on a mass of 2 adds 3 units a second.
void Body::AddImpulse(const Vec3& impulse) { AddVelocity(impulse / mass); }
void Body::AddVelocity(const Vec3& change) { SetVelocity(Velocity() + change); }
void Body::LimitSpeed(float most) {
  const Vec3 velocity = Velocity();
  SetVelocity(velocity.Normalized() * std::min(velocity.Length(), most));
}

void RegisterPhysics() {
  ClassRegistry::Add<Body, SphereCollider, BoxCollider, CapsuleCollider, PlaneCollider, Collider2D>();
  Stage::AddPhase(Phase::Simulate, PhysicsWorld::Step);
  Stage::AddPhase(Phase::Simulate, [](float) { Physics2D::ReportTriggers(); });
}
