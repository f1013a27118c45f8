/*
 * Turns the authored values of a body and its colliders into one rigid body of the Bullet library.
 * `Part::Update` works out a collider's scaled shape and its place relative to the actor's object;
 * `Rebuild` makes forms from these, joins them around a common middle and puts a new rigid body
 * into the world in place of the old one. `PutAt`, `SetMotion` and `WakeAround` work on that rigid
 * body, so the first `Rebuild` has to come before them.
 */
#include "engine/physics/actor.h"
#include "engine/scene/clock.h"

namespace {

constexpr float SHAPE_TOLERANCE = 0.005f;             // units: a breathing creature isn't built anew in every step

bool IsNear(const Vec3& a, const Vec3& b, float distance) { return (a - b).LengthSquared() <= distance * distance; }
// A quaternion and its negative are the same turn, hence the absolute value.
bool IsNear(const Quat& a, const Quat& b) { return std::abs(a.x * b.x + a.y * b.y + a.z * b.z + a.w * b.w) > 1 - 1e-6f; }

std::unique_ptr<btCollisionShape> MakeForm(const ColliderShape& shape) {
  switch (shape.kind) {
    case ColliderShape::Kind::Box: return std::make_unique<btBoxShape>(To(shape.size * 0.5f));
    // The library wants the height without the round ends: radius 0.5 and height 2 come here as
    // size (1, 2, 1) and leave 1 between the ends. A capsule lower than it is wide becomes a ball.
    case ColliderShape::Kind::Capsule: return std::make_unique<btCapsuleShape>(shape.size.x / 2, std::max(shape.size.y - shape.size.x, 0.0f));
    case ColliderShape::Kind::Plane: return std::make_unique<btStaticPlaneShape>(btVector3(0, 1, 0), 0.0f);
    default: return std::make_unique<btSphereShape>(shape.size.x / 2);
  }
}

// Mirroring scales are negative, but sizes mustn't be. Round forms can't be stretched unevenly, so
// the larger factor wins: a sphere scaled by (1, 2, 3) grows by 3, a capsule by 3 in width and 2
// in height.
ColliderShape Scaled(ColliderShape shape, const Vec3& scale) {
  Vec3 factor{std::abs(scale.x), std::abs(scale.y), std::abs(scale.z)};
  if (shape.kind == ColliderShape::Kind::Sphere) factor = Vec3(1, 1, 1) * std::max({factor.x, factor.y, factor.z});
  if (shape.kind == ColliderShape::Kind::Capsule) factor.x = factor.z = std::max(factor.x, factor.z);
  shape.size = shape.size * factor;
  return shape;
}

}  // namespace

bool PhysicsActor::Part::Update(const SceneObject& base, bool baseChanged) {
  const SceneObject& object = *collider->Object();
  const ColliderShape nowAuthored = collider->Shape();
  const Vec3 center = collider->center;
  // The short way out is only for a collider on the actor's own object. One on a child may have
  // moved against the base, which none of these values would show.
  if (form && !baseChanged && &object == &base && nowAuthored == authored && center == authoredCenter) return false;
  authored = nowAuthored;
  authoredCenter = center;

  const Vec3 scale = object.Scale();
  const ColliderShape nowShape = Scaled(authored, scale);
  Vec3 nowPlace = center * scale;
  Quat nowTurn;
  if (&object != &base) {
    // Place and turn are told in the base's axes but in world units: the base's scale isn't
    // divided out, as the rigid body has none.
    const Quat back = base.Rotation().Inverse();
    nowTurn = back * object.Rotation();
    nowPlace = nowTurn * nowPlace + back * (object.Position() - base.Position());
  }
  // Compared with what the form was built from, and left alone when near. So slow changes add up
  // until they pass the tolerance, and aren't lost step by step.
  if (form && nowShape.kind == shape.kind && IsNear(nowShape.size, shape.size, SHAPE_TOLERANCE) && IsNear(nowPlace, place, SHAPE_TOLERANCE) &&
      IsNear(nowTurn, turn))
    return false;
  shape = nowShape;
  place = nowPlace;
  turn = nowTurn;
  return true;
}

bool PhysicsActor::TakePose() {
  const SceneObject* object = Object();
  if (object->TransformVersion() == shownVersion) return false;
  const Pose pose{object->Position(), object->Rotation()};              // reading makes the next change count
  shownVersion = object->TransformVersion();
  // `shown` stays as it was here, so that tiny moves add up, too, until they count.
  if (IsNear(pose.position, shown.position, 1e-5f) && IsNear(pose.rotation, shown.rotation)) return false;
  shown = now = pose;
  return true;
}

void PhysicsActor::PutAt(bool pushes) {
  const btTransform transform(To(now.rotation), To(now.position + now.rotation * middle));
  rigid->setWorldTransform(transform);
  // For a kinematic body the library takes its speed from the way between this older transform and
  // the new one. Setting both makes it a jump without speed, which pushes nothing.
  if (!pushes) rigid->setInterpolationWorldTransform(transform);
}

void PhysicsActor::SetMotion() {
  if (!IsDynamic()) return;
  const float mass = std::max(body->mass, 1e-3f);
  // A freshly built body has an inverse mass of 0, so it always gets its mass here; later only a
  // changed mass costs the work.
  if (std::abs(rigid->getInvMass() * mass - 1) > 1e-4f) {
    btVector3 inertia(mass, mass, mass);
    if (!parts.empty()) rigid->getCollisionShape()->calculateLocalInertia(mass, inertia);
    rigid->setMassProps(mass, inertia);
    rigid->updateInertiaTensor();
  }
  rigid->setGravity({0, body->useGravity ? Physics::GRAVITY : 0, 0});
  // The library keeps (1 - damping)^seconds of the speed; a step shall take drag * seconds of it.
  auto damping = [](float drag) {
    if (drag <= 0) return 0.0f;
    // With steps of 0.02 s, a drag of 1 keeps 0.98 of the speed in each step, so 0.98^50 = 0.364
    // in a second, and the damping is 0.636. A drag that would take more than everything in one
    // step stops the body.
    return 1 - std::pow(std::max(1 - drag * Clock::PHYSICS_STEP_TIME, 0.0f), 1 / Clock::PHYSICS_STEP_TIME);
  };
  rigid->setDamping(damping(body->drag), damping(body->angularDrag));
  auto free = [](bool x, bool y, bool z) { return btVector3(x ? 0 : 1, y ? 0 : 1, z ? 0 : 1); };
  rigid->setLinearFactor(free(body->freezeX, body->freezeY, body->freezeZ));
  rigid->setAngularFactor(free(body->freezeRotationX, body->freezeRotationY, body->freezeRotationZ));
}

void PhysicsActor::Rebuild() {
  auto& dynamics = PhysicsWorld::Library::Get().dynamics;
  // The new rigid body starts at rest, so motion and the force gathered for the next step are
  // carried over from a dynamic one.
  btVector3 velocity(0, 0, 0), spin(0, 0, 0), force(0, 0, 0);
  if (rigid) {
    if (IsDynamic()) {
      velocity = rigid->getLinearVelocity();
      spin = rigid->getAngularVelocity();
      force = rigid->getTotalForce();
    }
    dynamics.removeRigidBody(rigid.get());
  }
  mustRebuild = false;
  isKinematic = body && !isTrigger && body->isKinematic;
  compound = nullptr;
  middle = {};
  for (Part& part : parts) {
    part.form = MakeForm(part.shape);
    // Each part weighs the same, whatever its size: parts at x = 0 and x = 2 give a middle of 1
    // and sit at -1 and 1 around it.
    middle += part.place / float(parts.size());
  }
  btCollisionShape* form;
  if (parts.size() == 1 && IsNear(parts[0].turn, Quat())) {
    form = parts[0].form.get();
  } else {
    compound = std::make_unique<btCompoundShape>();
    // Children keep the order of `parts`; `ColliderOf` finds the collider by the child's index.
    for (Part& part : parts) compound->addChildShape(btTransform(To(part.turn), To(part.place - middle)), part.form.get());
    form = compound.get();
  }

  rigid = std::make_unique<btRigidBody>(0.0f, nullptr, form);
  rigid->setUserPointer(this);
  // Otherwise adding it to the world would overwrite the gravity that `SetMotion` gives it.
  rigid->setFlags(rigid->getFlags() | BT_DISABLE_WORLD_GRAVITY);
  rigid->setSleepingThresholds(0.02f, 0.1f);
  int flags = btCollisionObject::CF_CUSTOM_MATERIAL_CALLBACK;
  if (isTrigger) flags |= btCollisionObject::CF_NO_CONTACT_RESPONSE;
  if (isTrigger || isKinematic) {
    flags |= btCollisionObject::CF_KINEMATIC_OBJECT;
    rigid->setActivationState(DISABLE_DEACTIVATION);
  } else if (!body) {
    flags |= btCollisionObject::CF_STATIC_OBJECT;
  }
  rigid->setCollisionFlags(flags);
  if (IsDynamic()) {
    SetMotion();
    rigid->setLinearVelocity(velocity);
    rigid->setAngularVelocity(spin);
    rigid->applyCentralForce(force);
    if (parts.size() == 1 && parts[0].shape.kind == ColliderShape::Kind::Sphere) {
      const float radius = parts[0].shape.size.x / 2;                   // a fast ball doesn't pass through thin things
      rigid->setCcdMotionThreshold(radius);
      rigid->setCcdSweptSphereRadius(radius * 0.5f);
    }
  }
  // Must come before adding: the world takes the first bounding box from this transform.
  PutAt(false);
  dynamics.addRigidBody(rigid.get(), -1, -1);         // the filter decides
}

// Sleeping bodies don't notice when what they rest on moves or goes. This wakes those whose boxes
// lie within 0.1 units of this one's box, as it is now.
void PhysicsActor::WakeAround() const {
  struct Wake : btBroadphaseAabbCallback {
    bool process(const btBroadphaseProxy* proxy) override {
      static_cast<btCollisionObject*>(proxy->m_clientObject)->activate();
      return true;
    }
  } wake;
  btVector3 low, high;
  const btVector3 margin(0.1f, 0.1f, 0.1f);
  rigid->getAabb(low, high);
  PhysicsWorld::Library::Get().broadphase.aabbTest(low - margin, high + margin, wake);
}
