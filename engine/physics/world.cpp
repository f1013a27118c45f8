#include "engine/physics/actor.h"
#include "engine/scene/clock.h"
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
constexpr float SHAPE_TOLERANCE = 0.005f;             // units: a breathing creature isn't built anew in every step

bool IsNear(const Vec3& a, const Vec3& b, float distance) { return (a - b).LengthSquared() <= distance * distance; }
bool IsNear(const Quat& a, const Quat& b) { return std::abs(a.x * b.x + a.y * b.y + a.z * b.z + a.w * b.w) > 1 - 1e-6f; }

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

// ---- Building what the library needs ----

std::unique_ptr<btCollisionShape> MakeForm(const ColliderShape& shape) {
  switch (shape.kind) {
    case ColliderShape::Kind::Box: return std::make_unique<btBoxShape>(To(shape.size * 0.5f));
    case ColliderShape::Kind::Capsule: return std::make_unique<btCapsuleShape>(shape.size.x / 2, std::max(shape.size.y - shape.size.x, 0.0f));
    case ColliderShape::Kind::Plane: return std::make_unique<btStaticPlaneShape>(btVector3(0, 1, 0), 0.0f);
    default: return std::make_unique<btSphereShape>(shape.size.x / 2);
  }
}

ColliderShape Scaled(ColliderShape shape, const Vec3& scale) {
  Vec3 factor{std::abs(scale.x), std::abs(scale.y), std::abs(scale.z)};
  if (shape.kind == ColliderShape::Kind::Sphere) factor = Vec3(1, 1, 1) * std::max({factor.x, factor.y, factor.z});
  if (shape.kind == ColliderShape::Kind::Capsule) factor.x = factor.z = std::max(factor.x, factor.z);
  shape.size = shape.size * factor;
  return shape;
}

/// True when the form must be built anew.
bool UpdatePart(PhysicsActor::Part& part, const SceneObject& base, bool baseChanged) {
  const SceneObject& object = *part.collider->Object();
  const ColliderShape authored = part.collider->Shape();
  const Vec3 center = part.collider->center;
  if (part.form && !baseChanged && &object == &base && authored == part.authored && center == part.authoredCenter) return false;
  part.authored = authored;
  part.authoredCenter = center;

  const Vec3 scale = object.Scale();
  const ColliderShape shape = Scaled(authored, scale);
  Vec3 place = center * scale;
  Quat turn;
  if (&object != &base) {
    const Quat back = base.Rotation().Inverse();
    turn = back * object.Rotation();
    place = turn * place + back * (object.Position() - base.Position());
  }
  if (part.form && shape.kind == part.shape.kind && IsNear(shape.size, part.shape.size, SHAPE_TOLERANCE) &&
      IsNear(place, part.place, SHAPE_TOLERANCE) && IsNear(turn, part.turn))
    return false;
  part.shape = shape;
  part.place = place;
  part.turn = turn;
  return true;
}

void PutAt(PhysicsActor& actor, bool pushes) {
  const btTransform transform(To(actor.now.rotation), To(actor.now.position + actor.now.rotation * actor.middle));
  actor.rigid->setWorldTransform(transform);
  if (!pushes) actor.rigid->setInterpolationWorldTransform(transform);
}

void SetMotion(PhysicsActor& actor) {
  if (!actor.IsDynamic()) return;
  const Body& body = *actor.body;
  btRigidBody& rigid = *actor.rigid;
  const float mass = std::max(body.mass, 1e-3f);
  if (std::abs(rigid.getInvMass() * mass - 1) > 1e-4f) {
    btVector3 inertia(mass, mass, mass);
    if (!actor.parts.empty()) rigid.getCollisionShape()->calculateLocalInertia(mass, inertia);
    rigid.setMassProps(mass, inertia);
    rigid.updateInertiaTensor();
  }
  rigid.setGravity({0, body.useGravity ? Physics::GRAVITY : 0, 0});
  // The library keeps (1 - damping)^seconds of the speed; a step shall take drag * seconds of it.
  auto damping = [](float drag) {
    if (drag <= 0) return 0.0f;
    return 1 - std::pow(std::max(1 - drag * Clock::PHYSICS_STEP_TIME, 0.0f), 1 / Clock::PHYSICS_STEP_TIME);
  };
  rigid.setDamping(damping(body.drag), damping(body.angularDrag));
  auto free = [](bool x, bool y, bool z) { return btVector3(x ? 0 : 1, y ? 0 : 1, z ? 0 : 1); };
  rigid.setLinearFactor(free(body.freezeX, body.freezeY, body.freezeZ));
  rigid.setAngularFactor(free(body.freezeRotationX, body.freezeRotationY, body.freezeRotationZ));
}

void Rebuild(PhysicsActor& actor) {
  auto& dynamics = Library::Get().dynamics;
  btVector3 velocity(0, 0, 0), spin(0, 0, 0), force(0, 0, 0);
  if (actor.rigid) {
    if (actor.IsDynamic()) {
      velocity = actor.rigid->getLinearVelocity();
      spin = actor.rigid->getAngularVelocity();
      force = actor.rigid->getTotalForce();
    }
    dynamics.removeRigidBody(actor.rigid.get());
  }
  actor.mustRebuild = false;
  actor.isKinematic = actor.body && !actor.isTrigger && actor.body->isKinematic;
  actor.compound = nullptr;
  actor.middle = {};
  for (PhysicsActor::Part& part : actor.parts) {
    part.form = MakeForm(part.shape);
    actor.middle += part.place / float(actor.parts.size());
  }
  btCollisionShape* form;
  if (actor.parts.size() == 1 && IsNear(actor.parts[0].turn, Quat())) {
    form = actor.parts[0].form.get();
  } else {
    actor.compound = std::make_unique<btCompoundShape>();
    for (PhysicsActor::Part& part : actor.parts)
      actor.compound->addChildShape(btTransform(To(part.turn), To(part.place - actor.middle)), part.form.get());
    form = actor.compound.get();
  }

  actor.rigid = std::make_unique<btRigidBody>(0.0f, nullptr, form);
  btRigidBody& rigid = *actor.rigid;
  rigid.setUserPointer(&actor);
  rigid.setFlags(rigid.getFlags() | BT_DISABLE_WORLD_GRAVITY);
  rigid.setSleepingThresholds(0.02f, 0.1f);
  int flags = btCollisionObject::CF_CUSTOM_MATERIAL_CALLBACK;
  if (actor.isTrigger) flags |= btCollisionObject::CF_NO_CONTACT_RESPONSE;
  if (actor.isTrigger || actor.isKinematic) {
    flags |= btCollisionObject::CF_KINEMATIC_OBJECT;
    rigid.setActivationState(DISABLE_DEACTIVATION);
  } else if (!actor.body) {
    flags |= btCollisionObject::CF_STATIC_OBJECT;
  }
  rigid.setCollisionFlags(flags);
  if (actor.IsDynamic()) {
    SetMotion(actor);
    rigid.setLinearVelocity(velocity);
    rigid.setAngularVelocity(spin);
    rigid.applyCentralForce(force);
    if (actor.parts.size() == 1 && actor.parts[0].shape.kind == ColliderShape::Kind::Sphere) {
      const float radius = actor.parts[0].shape.size.x / 2;         // a fast ball doesn't pass through thin things
      rigid.setCcdMotionThreshold(radius);
      rigid.setCcdSweptSphereRadius(radius * 0.5f);
    }
  }
  PutAt(actor, false);
  dynamics.addRigidBody(&rigid, -1, -1);              // the filter decides
}

void WakeAround(const PhysicsActor& actor) {
  struct Wake : btBroadphaseAabbCallback {
    bool process(const btBroadphaseProxy* proxy) override {
      static_cast<btCollisionObject*>(proxy->m_clientObject)->activate();
      return true;
    }
  } wake;
  btVector3 low, high;
  const btVector3 margin(0.1f, 0.1f, 0.1f);
  actor.rigid->getAabb(low, high);
  Library::Get().broadphase.aabbTest(low - margin, high + margin, wake);
}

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
    if (!actor->isTrigger) WakeAround(*actor);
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
  Rebuild(*actor);                                    // at once: the library must not meet the form that is gone
}

void PhysicsWorld::Remove(Collider* collider) {
  std::erase(Library::Get().colliders, collider);
  Leave(collider);
}

void PhysicsWorld::Add(Body* body) {
  body->actor = AddActor(body, false, body->Object());
  Rebuild(*body->actor);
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

/// True when code has moved the object since we looked last.
bool PhysicsWorld::TakePose(PhysicsActor& actor) {
  const SceneObject* object = actor.Object();
  if (object->TransformVersion() == actor.shownVersion) return false;
  PhysicsActor::Pose pose{object->Position(), object->Rotation()};      // reading makes the next change count
  actor.shownVersion = object->TransformVersion();
  if (IsNear(pose.position, actor.shown.position, 1e-5f) && IsNear(pose.rotation, actor.shown.rotation)) return false;
  actor.shown = actor.now = pose;
  return true;
}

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
    const bool isMoved = TakePose(actor);
    if (isMoved) actor.before = actor.now;
    for (PhysicsActor::Part& part : actor.parts) actor.mustRebuild |= UpdatePart(part, object, isChanged);
    actor.mustRebuild |= actor.body && !actor.isTrigger && actor.body->isKinematic != actor.isKinematic;
    if (actor.mustRebuild) {
      Rebuild(actor);
      if (!actor.isTrigger) WakeAround(actor);
    } else if (isMoved) {
      PutAt(actor, actor.isKinematic && Distance(from, actor.now.position) < LARGEST_PUSH);
      library.dynamics.updateSingleAabb(actor.rigid.get());
      if (!actor.isTrigger) WakeAround(actor);
    }
    SetMotion(actor);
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
  if (TakePose(actor)) {
    actor.before = actor.now;
    PutAt(actor, false);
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
    if (TakePose(*actor)) actor->before = actor->now;
    Rebuild(*actor);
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
void PhysicsWorld::AddSpinImpulse(Body* body, const Vec3& impulse) {
  if (PhysicsActor* actor = Moving(body)) actor->rigid->applyTorqueImpulse(To(impulse));
}
