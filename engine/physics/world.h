#pragma once
#include <vector>
#include "engine/physics/physics.h"

/// The simulated world behind bodies and colliders. Before each step it takes over what has changed in them; after it their
/// objects take over the poses, and what touches is reported.
class PhysicsWorld {
 public:
  static void Add(Collider* collider);
  static void Remove(Collider* collider);
  static void Add(Body* body);
  static void Remove(Body* body);
  static void IgnorePair(Collider* a, Collider* b, bool ignore);
  static void ForgetPairs(const Collider* collider);

  static void Step(float seconds);
  /// Before a question between two steps: takes in what is new.
  static void Refresh();

  /// The object shows where the body is between the last two steps: 1 is after the last one. If code has moved the object
  /// since, the body goes there instead.
  static void ShowPose(Body* body, float share);

  static Vec3 Velocity(const Body* body);
  static void SetVelocity(Body* body, const Vec3& velocity);
  static Vec3 Spin(const Body* body);                 // radians a second
  static void SetSpin(Body* body, const Vec3& radians);
  static void AddForce(Body* body, const Vec3& force);

  struct Touch {
    Collider* a = nullptr;                            // created before b
    Collider* b = nullptr;
    bool isTrigger = false;
    bool isClose = false;                             // near enough to begin; a touch ends only farther apart
    Vec3 point, normal;                               // from b towards a
    Vec3 relativeVelocity;                            // of b, before the step
  };
  struct Library;

 private:
  static void Leave(Collider* collider);
  static void Regroup();
  static void Update();
  static void CollectTouches();
  static struct PhysicsActor* Moving(Body* body);
};

/// Tells the handlers what began, stays and ended, from all that touches after a step.
void ReportTouches(std::vector<PhysicsWorld::Touch>& touches);
