#pragma once
#include <btBulletDynamicsCommon.h>
#include <memory>
#include <set>
#include <vector>
#include "engine/physics/world.h"

// Shared by the files that know the library.

/// Every body is one actor with the solid colliders on and below it. A trigger is an actor of its own that follows its
/// object, and so is a solid collider without a body.
struct PhysicsActor {
  struct Part {
    Collider* collider = nullptr;
    ColliderShape authored;                           // as it was when the form was built
    Vec3 authoredCenter;
    ColliderShape shape;                              // scaled
    Vec3 place;                                       // of its middle, from the actor's object
    Quat turn;
    std::unique_ptr<btCollisionShape> form;

    /// Takes over what was moved, scaled or set. True when the form has to be built anew. `base` is the actor's object.
    bool Update(const SceneObject& base, bool baseChanged);
  };
  struct Pose {
    Vec3 position;
    Quat rotation;
  };

  Body* body = nullptr;
  bool isTrigger = false;
  bool isKinematic = false;
  bool mustRebuild = true;
  std::vector<Part> parts;
  std::unique_ptr<btCompoundShape> compound;          // for several parts, or a turned one
  std::unique_ptr<btRigidBody> rigid;
  Vec3 middle;                                        // of the mass, from the object

  Pose before, now;                                   // around the last step
  Pose shown;                                         // as the object had it when we looked last
  uint32_t shownVersion = 0;
  Vec3 velocityBefore;

  SceneObject* Object() const { return body && !isTrigger ? body->Object() : parts[0].collider->Object(); }
  bool IsDynamic() const { return body && !isTrigger && !isKinematic; }

  /// True when code has moved the object since we looked last.
  bool TakePose();
  /// To where it is `now`; a kinematic one may push what is in its way.
  void PutAt(bool pushes);
  /// Mass, drag and what is frozen, as the body has them now.
  void SetMotion();
  /// The library's body anew, from the parts; it goes on moving as before.
  void Rebuild();
  void WakeAround() const;
};

inline btVector3 To(const Vec3& v) { return {v.x, v.y, v.z}; }
inline Vec3 From(const btVector3& v) { return {v.x(), v.y(), v.z()}; }
inline btQuaternion To(const Quat& q) { return {q.x, q.y, q.z, q.w}; }
inline Quat From(const btQuaternion& q) { return {q.x(), q.y(), q.z(), q.w()}; }

/// Null for the shape of a question.
inline PhysicsActor* ActorOf(const btCollisionObject* object) { return static_cast<PhysicsActor*>(object->getUserPointer()); }
inline PhysicsActor* ActorOf(const btBroadphaseProxy* proxy) { return ActorOf(static_cast<btCollisionObject*>(proxy->m_clientObject)); }
inline Collider* ColliderOf(const btCollisionObject* object, int child) {
  const PhysicsActor& actor = *ActorOf(object);
  return actor.parts[child > 0 && child < int(actor.parts.size()) ? child : 0].collider;
}

struct PhysicsWorld::Library {
  Library();
  static Library& Get();

  btDefaultCollisionConfiguration configuration;
  btCollisionDispatcher dispatcher{&configuration};
  btDbvtBroadphase broadphase;
  btSequentialImpulseConstraintSolver solver;
  btDiscreteDynamicsWorld dynamics{&dispatcher, &broadphase, &solver, &configuration};

  std::vector<std::unique_ptr<PhysicsActor>> actors;
  std::vector<Collider*> colliders;
  std::set<std::pair<uint64_t, uint64_t>> ignored;    // ids of colliders, the smaller first
  std::vector<PhysicsWorld::Touch> touches;
  bool groupsChanged = false;
  uint32_t orderVersion = 0;
};
