#include "game/frame/input/collision_base.h"

void CollisionBase::TrySetActiveCollider(Collider2D* collider) {
  if (!checkOnlySelected || std::find(colliders.begin(), colliders.end(), collider) != colliders.end()) SetCollider(collider);
}

void CollisionBase::TriggerEntered2D(Collider2D* other) {
  if (detectionType == DetectionType::Entry) TrySetActiveCollider(other);
}

void CollisionBase::TriggerStays2D(Collider2D* other) {
  if (detectionType == DetectionType::Stay) TrySetActiveCollider(other);
}

void CollisionBase::TriggerExited2D(Collider2D* other) {
  if (detectionType == DetectionType::Exit) TrySetActiveCollider(other);
}

void CollisionDetector::TriggerEntered(Collider* other) {
  if (ContactHandler* handler = item ? item->Find<ContactHandler>() : nullptr) handler->TriggerEntered(other);
}
