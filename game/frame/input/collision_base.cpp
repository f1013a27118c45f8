/*
 * Lets trigger reports of the one chosen detection type through and remembers the last shape that
 * passed, or hands an entry on to another object's handler.
 */
#include "game/frame/input/collision_base.h"
#include "engine/base/find.h"
#include "engine/scene/authored.h"

void CollisionBase::TrySetActiveCollider(Collider2D* collider) {
  // With checkOnlySelected set and an empty list, no shape counts.
  if (!checkOnlySelected || Contains(colliders, collider)) SetCollider(collider);
}

void CollisionBase::TriggerEntered2D(Collider2D* other) {
  if (detectionType == DetectionType::Entry) TrySetActiveCollider(other);
}

void CollisionBase::TriggerStays2D(Collider2D* other) {
  if (detectionType == DetectionType::Stay) TrySetActiveCollider(other);
}

// With Exit, the shape remembered is the one that has just left.
void CollisionBase::TriggerExited2D(Collider2D* other) {
  if (detectionType == DetectionType::Exit) TrySetActiveCollider(other);
}

void CollisionDetector::TriggerEntered(Collider* other) {
  if (ContactHandler* handler = item ? item->Find<ContactHandler>() : nullptr) handler->TriggerEntered(other);
}

REGISTER_COMPONENT(CollisionBase, CollisionDetector)
