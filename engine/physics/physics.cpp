/*
 * Puts questions to the physics library, with a temporary sphere or a ray, and turns its raw
 * results back into colliders. Both kinds of query run PhysicsWorld::Refresh first, so that
 * colliders added or regrouped since the last step have their actors. Triggers are sorted out for
 * whole actors before any geometry is tested, layers only for each collider found, because the
 * parts of one actor may lie on different layers.
 */
#include "engine/base/find.h"
#include "engine/physics/actor.h"

void Physics::IgnorePair(Collider* a, Collider* b, bool ignore) {
  if (a && b && a != b) PhysicsWorld::IgnorePair(a, b, ignore);
}

template <class Found>
static void TestSphere(const Vec3& center, float radius, uint32_t layers, bool triggersToo, Found found) {
  struct Test : btCollisionWorld::ContactResultCallback {
    uint32_t layers;
    bool triggersToo;
    const btCollisionObject* probe;
    Found* found;
    // Takes the place of the library's own group and mask check. One flag decides for the whole
    // actor, since Regroup never mixes triggers with solid colliders.
    bool needsCollision(btBroadphaseProxy* proxy) const override {
      return triggersToo || !ActorOf(proxy)->isTrigger;
    }
    btScalar addSingleResult(btManifoldPoint& point, const btCollisionObjectWrapper* a, int, int childA,
                             const btCollisionObjectWrapper* b, int, int childB) override {
      // The library may pass the probe as either of the two objects.
      const bool isFirst = a->getCollisionObject() == probe;
      Collider* collider = ColliderOf((isFirst ? b : a)->getCollisionObject(), isFirst ? childB : childA);
      // Points with a small gap are reported too; only a distance of 0 or less touches. A collider
      // on layer 3 needs bit 8 in the mask.
      if (point.getDistance() <= 0 && (1u << collider->Object()->layer & layers)) (*found)(collider);
      return 0;
    }
  } test;
  btSphereShape sphere(radius);
  btCollisionObject probe;
  probe.setCollisionShape(&sphere);
  probe.setWorldTransform(btTransform(btQuaternion::getIdentity(), To(center)));
  test.layers = layers;
  test.triggersToo = triggersToo;
  test.probe = &probe;
  test.found = &found;
  PhysicsWorld::Library::Get().dynamics.contactTest(&probe, test);
}

bool Physics::TouchesSphere(const Vec3& center, float radius, uint32_t layers, bool triggersToo) {
  bool touches = false;
  PhysicsWorld::Refresh();
  TestSphere(center, radius, layers, triggersToo, [&](Collider*) { touches = true; });
  return touches;
}

std::vector<Collider*> Physics::FindInSphere(const Vec3& center, float radius, uint32_t layers, bool triggersToo) {
  std::vector<Collider*> found;
  PhysicsWorld::Refresh();
  TestSphere(center, radius, layers, triggersToo, [&](Collider* collider) {
    // One collider can yield several contact points.
    if (!Contains(found, collider)) found.push_back(collider);
  });
  // Makes the order independent of the library's.
  std::sort(found.begin(), found.end(), [](Collider* a, Collider* b) { return a->Sequence() < b->Sequence(); });
  return found;
}

Physics::Hit Physics::CastRay(const Vec3& from, const Vec3& direction, float length, uint32_t layers, bool triggersToo) {
  struct Test : btCollisionWorld::RayResultCallback {
    uint32_t layers;
    bool triggersToo;
    Hit hit;
    bool needsCollision(btBroadphaseProxy* proxy) const override {
      return triggersToo || !ActorOf(proxy)->isTrigger;
    }
    btScalar addSingleResult(btCollisionWorld::LocalRayResult& result, bool normalInWorld) override {
      Collider* collider = ColliderOf(result.m_collisionObject, result.m_localShapeInfo ? result.m_localShapeInfo->m_triangleIndex : 0);
      // Handing back the old fraction leaves the ray as long as it was, so that a filtered
      // collider hides nothing behind it.
      if (!(1u << collider->Object()->layer & layers)) return m_closestHitFraction;
      // Shortens the ray, so a later result counts only if it is nearer.
      m_closestHitFraction = result.m_hitFraction;
      m_collisionObject = result.m_collisionObject;
      hit.collider = collider;
      hit.normal = From(normalInWorld ? result.m_hitNormalLocal : result.m_collisionObject->getWorldTransform().getBasis() * result.m_hitNormalLocal);
      return result.m_hitFraction;
    }
  } test;
  test.layers = layers;
  test.triggersToo = triggersToo;
  PhysicsWorld::Refresh();
  const Vec3 way = direction.Normalized() * length;
  PhysicsWorld::Library::Get().dynamics.rayTest(To(from), To(from + way), test);
  // With length 10 and a hit at fraction 0.25 this gives 2.5. On a miss the fraction is still 1:
  // the collider stays null, and point is the far end.
  test.hit.distance = test.m_closestHitFraction * length;
  test.hit.point = from + way * test.m_closestHitFraction;
  return test.hit;
}
