#include "engine/physics/actor.h"
#include "engine/scene/lifecycle.h"

using Library = PhysicsWorld::Library;

// Between the components and the physics library. An actor is one body of the library: all solid colliders of a `Body` together,
// or one trigger, or one collider that stands alone. A step
// 1. groups colliders into actors anew, if any came, went or changed parents (`Regroup`);
// 2. takes over what code has moved, scaled or set since the last step; only a form that really changed is built anew (`Update`);
// 3. lets the library move what is dynamic, and gives the objects their new poses;
// 4. collects all that touches, and only then tells: a handler may destroy whatever it likes.
// Between two steps, frames show poses between `before` and `now`. All of it relies on transform versions: an object whose version
// is the one that we left behind was moved by nobody else, so poses must be read after they are written.

namespace {

constexpr float LARGEST_PUSH = 1;                     // units a step: what goes farther was put there and pushes nothing
constexpr float BEGINS_WITHIN = 0.01f;                // units between two surfaces that count as touching

// ---- What touches what, and how ----

std::pair<uint64_t, uint64_t> PairOf(const Collider* a, const Collider* b) { return std::minmax({a->Id(), b->Id()}); }

struct Filter : btOverlapFilterCallback {
  bool needBroadphaseCollision(btBroadphaseProxy* first, btBroadphaseProxy* second) const override {
    const PhysicsActor &a = *ActorOf(first), &b = *ActorOf(second);
    if (a.body == b.body) return false;               // both stand still, or are parts of one
    if (!a.isTrigger && !b.isTrigger && !a.IsDynamic() && !b.IsDynamic()) return false;
    const auto& ignored = Library::Get().ignored;
    if (ignored.empty()) return true;
    for (const PhysicsActor::Part& x : a.parts)
      for (const PhysicsActor::Part& y : b.parts)
        if (!ignored.count(PairOf(x.collider, y.collider))) return true;
    return false;
  }
} filter;

bool BlendMaterials(btManifoldPoint& point, const btCollisionObjectWrapper* a, int, int childA, const btCollisionObjectWrapper* b, int,
                    int childB) {
  if (!ActorOf(a->getCollisionObject()) || !ActorOf(b->getCollisionObject())) return false;
  const SurfaceMaterial& x = ColliderOf(a->getCollisionObject(), childA)->material;
  const SurfaceMaterial& y = ColliderOf(b->getCollisionObject(), childB)->material;
  point.m_combinedFriction = std::sqrt(x.friction * y.friction);
  point.m_combinedRestitution = std::max(x.bounce, y.bounce);
  return true;
}

// ---- Actors come and go ----

PhysicsActor* AddActor(Body* body, bool isTrigger, SceneObject* object) {
  PhysicsActor* actor = Library::Get().actors.emplace_back(std::make_unique<PhysicsActor>()).get();
  actor->body = body;
  actor->isTrigger = isTrigger;
  actor->before = actor->now = actor->shown = {object->Position(), object->Rotation()};
  actor->shownVersion = object->TransformVersion();
  return actor;
}

void RemoveActor(PhysicsActor* actor) {
  Library& library = Library::Get();
  if (actor->rigid) {
    if (!actor->isTrigger) actor->WakeAround();
    library.dynamics.removeRigidBody(actor->rigid.get());
  }
  std::erase_if(library.actors, [actor](const auto& one) { return one.get() == actor; });
}

}  // namespace

/// The library would set aside 5 MB for 4,096 touching pairs at once. Pairs beyond these are allocated one by one.
static btDefaultCollisionConstructionInfo RoomForPairs() {
  btDefaultCollisionConstructionInfo room;
  room.m_defaultMaxPersistentManifoldPoolSize = room.m_defaultMaxCollisionAlgorithmPoolSize = 512;
  return room;
}

Library::Library() : configuration(RoomForPairs()) {
  broadphase.getOverlappingPairCache()->setOverlapFilterCallback(&filter);
  dynamics.getSolverInfo().m_restitutionVelocityThreshold = 1;
  gContactAddedCallback = BlendMaterials;
}

Library& Library::Get() {
  static Library& library = *new Library;             // outlives every component
  return library;
}

// ---- Colliders and bodies come and go ----

void PhysicsWorld::Add(Collider* collider) {
  Library::Get().colliders.push_back(collider);
  Library::Get().groupsChanged = true;
}

void PhysicsWorld::Leave(Collider* collider) {
  PhysicsActor* actor = std::exchange(collider->actor, nullptr);
  if (!actor) return;
  if (actor->parts.size() == 1 && actor != (actor->body ? actor->body->actor : nullptr)) return RemoveActor(actor);
  std::erase_if(actor->parts, [collider](const PhysicsActor::Part& part) { return part.collider == collider; });
  actor->Rebuild();                                    // at once: the library must not meet the form that is gone
}

void PhysicsWorld::Remove(Collider* collider) {
  std::erase(Library::Get().colliders, collider);
  Leave(collider);
}

void PhysicsWorld::Add(Body* body) {
  body->actor = AddActor(body, false, body->Object());
  body->actor->Rebuild();
  SetVelocity(body, body->velocity);
  SetSpin(body, body->angularVelocity);
  Library::Get().groupsChanged = true;
}

void PhysicsWorld::Remove(Body* body) {
  for (Collider* collider : Library::Get().colliders)
    if (collider->actor && collider->actor->body == body) Leave(collider);
  RemoveActor(std::exchange(body->actor, nullptr));
  body->velocity = body->angularVelocity = {};
  Library::Get().groupsChanged = true;
}

void PhysicsWorld::Regroup() {
  Library& library = Library::Get();
  library.groupsChanged = false;
  library.orderVersion = Lifecycle::orderVersion;
  for (Collider* collider : library.colliders) {
    Body* body = collider->GetBody();
    PhysicsActor* actor = collider->actor;
    if (actor && actor->body == body && actor->isTrigger == collider->isTrigger) continue;
    Leave(collider);
    actor = body && !collider->isTrigger ? body->actor : AddActor(body, collider->isTrigger, collider->Object());
    actor->parts.emplace_back().collider = collider;
    actor->mustRebuild = true;
    collider->actor = actor;
  }
}

void PhysicsWorld::IgnorePair(Collider* a, Collider* b, bool ignore) {
  auto& ignored = Library::Get().ignored;
  if (ignore ? !ignored.insert(PairOf(a, b)).second : !ignored.erase(PairOf(a, b))) return;
  if (a->actor) a->actor->mustRebuild = true;         // the library then asks the filter anew
}

void PhysicsWorld::ForgetPairs(const Collider* collider) {
  std::erase_if(Library::Get().ignored, [id = collider->Id()](const auto& pair) { return pair.first == id || pair.second == id; });
}

// ---- A step ----

void PhysicsWorld::Refresh() {
  const Library& library = Library::Get();
  if (library.groupsChanged || library.orderVersion != Lifecycle::orderVersion) Update();
}

void PhysicsWorld::Update() {
  Library& library = Library::Get();
  for (const Collider* collider : library.colliders) library.groupsChanged |= collider->actor && collider->actor->isTrigger != collider->isTrigger;
  if (library.groupsChanged || library.orderVersion != Lifecycle::orderVersion) Regroup();

  for (const auto& owned : library.actors) {
    PhysicsActor& actor = *owned;
    const SceneObject& object = *actor.Object();
    const Vec3 from = actor.now.position;
    const bool isChanged = object.TransformVersion() != actor.shownVersion;
    const bool isMoved = actor.TakePose();
    if (isMoved) actor.before = actor.now;
    for (PhysicsActor::Part& part : actor.parts) actor.mustRebuild |= part.Update(object, isChanged);
    actor.mustRebuild |= actor.body && !actor.isTrigger && actor.body->isKinematic != actor.isKinematic;
    if (actor.mustRebuild) {
      actor.Rebuild();
      if (!actor.isTrigger) actor.WakeAround();
    } else if (isMoved) {
      actor.PutAt(actor.isKinematic && Distance(from, actor.now.position) < LARGEST_PUSH);
      library.dynamics.updateSingleAabb(actor.rigid.get());
      if (!actor.isTrigger) actor.WakeAround();
    }
    actor.SetMotion();
  }
}

void PhysicsWorld::Step(float seconds) {
  Library& library = Library::Get();
  Update();
  for (const auto& actor : library.actors) actor->velocityBefore = From(actor->rigid->getLinearVelocity());
  library.dynamics.stepSimulation(seconds, 0);

  for (const auto& actor : library.actors) {
    if (!actor->IsDynamic()) continue;
    actor->before = actor->now;
    if (!actor->rigid->isActive()) continue;
    const btTransform& pose = actor->rigid->getWorldTransform();
    actor->now.rotation = From(pose.getRotation());
    actor->now.position = From(pose.getOrigin()) - actor->now.rotation * actor->middle;
    ShowPose(actor->body, 1);
  }
  CollectTouches();
  ReportTouches(library.touches);
}

void PhysicsWorld::ShowPose(Body* body, float share) {
  PhysicsActor& actor = *body->actor;
  if (!actor.IsDynamic()) return;
  if (actor.TakePose()) {
    actor.before = actor.now;
    actor.PutAt(false);
    actor.rigid->activate();
    return;
  }
  PhysicsActor::Pose pose{LerpFree(actor.before.position, actor.now.position, share), actor.now.rotation};
  if (share < 1 && actor.before.rotation != actor.now.rotation) pose.rotation = Quat::Slerp(actor.before.rotation, actor.now.rotation, share);
  if (pose.position == actor.shown.position && pose.rotation == actor.shown.rotation) return;
  SceneObject* object = body->Object();
  object->SetPosition(pose.position);
  if (pose.rotation != actor.shown.rotation) object->SetRotation(pose.rotation);
  object->World();                                    // reading makes the next change count
  actor.shown = pose;
  actor.shownVersion = object->TransformVersion();
}

void PhysicsWorld::CollectTouches() {
  Library& library = Library::Get();
  library.touches.clear();
  for (int i = 0; i < library.dispatcher.getNumManifolds(); ++i) {
    const btPersistentManifold& manifold = *library.dispatcher.getManifoldByIndexInternal(i);
    const btCollisionObject *first = manifold.getBody0(), *second = manifold.getBody1();
    for (int p = 0; p < manifold.getNumContacts(); ++p) {
      const btManifoldPoint& point = manifold.getContactPoint(p);
      Touch touch;
      touch.a = ColliderOf(first, point.m_index0);
      touch.b = ColliderOf(second, point.m_index1);
      touch.isTrigger = touch.a->isTrigger || touch.b->isTrigger;
      touch.isClose = point.getDistance() <= BEGINS_WITHIN;
      touch.point = From(point.getPositionWorldOnB());
      touch.normal = From(point.m_normalWorldOnB);
      touch.relativeVelocity = ActorOf(second)->velocityBefore - ActorOf(first)->velocityBefore;
      if (touch.a->Sequence() > touch.b->Sequence()) {
        std::swap(touch.a, touch.b);
        touch.normal = -touch.normal;
        touch.relativeVelocity = -touch.relativeVelocity;
      }
      library.touches.push_back(touch);
    }
  }
}

// ---- Bodies ----

/// The actor of a body that can be pushed, awake; null while it can't.
PhysicsActor* PhysicsWorld::Moving(Body* body) {
  PhysicsActor* actor = body->actor;
  if (!actor || body->isKinematic) return nullptr;
  if (actor->isKinematic) {                           // set free a moment ago
    if (actor->TakePose()) actor->before = actor->now;
    actor->Rebuild();
  }
  actor->rigid->activate();
  return actor;
}

Vec3 PhysicsWorld::Velocity(const Body* body) {
  return body->actor ? From(body->actor->rigid->getLinearVelocity()) : body->velocity;
}
Vec3 PhysicsWorld::Spin(const Body* body) {
  return body->actor ? From(body->actor->rigid->getAngularVelocity()) : body->angularVelocity;
}
void PhysicsWorld::SetVelocity(Body* body, const Vec3& velocity) {
  body->velocity = velocity;
  if (PhysicsActor* actor = Moving(body)) actor->rigid->setLinearVelocity(To(velocity) * actor->rigid->getLinearFactor());
}
void PhysicsWorld::SetSpin(Body* body, const Vec3& radians) {
  body->angularVelocity = radians;
  if (PhysicsActor* actor = Moving(body)) actor->rigid->setAngularVelocity(To(radians));
}
void PhysicsWorld::AddForce(Body* body, const Vec3& force) {
  if (PhysicsActor* actor = Moving(body)) actor->rigid->applyCentralForce(To(force));
}
