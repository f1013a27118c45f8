#pragma once
#include <vector>
#include "engine/physics/collider_2d.h"
#include "engine/physics/contact.h"

BOOST_DEFINE_ENUM_CLASS(DetectionType, Entry, Exit, Stay)

/// Remembers which flat shape its own one met last. That one reports triggers.
class CollisionBase : public Component, public ContactHandler2D {
 public:
  void SetCollider(Collider2D* collider) { activeCollider = collider; }
  void TrySetActiveCollider(Collider2D* collider);     // if it is one of those that count

  void TriggerEntered2D(Collider2D* other) override;
  void TriggerStays2D(Collider2D* other) override;
  void TriggerExited2D(Collider2D* other) override;

  DetectionType detectionType = DetectionType::Entry;
  bool checkOnlySelected = false;
  std::vector<Ref<Collider2D>> colliders;      // the selected ones

  BOOST_DESCRIBE_CLASS(CollisionBase, (Component), (detectionType, checkOnlySelected, colliders), (), ())

 private:
  Ref<Collider2D> activeCollider;
};

/// On another object than the toy or bed itself: what enters its trigger has entered that one.
class CollisionDetector : public Component, public ContactHandler {
 public:
  void TriggerEntered(Collider* other) override;

  Ref<SceneObject> item;                       // the toy or bed

  BOOST_DESCRIBE_CLASS(CollisionDetector, (Component), (item), (), ())
};
