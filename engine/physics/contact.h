#pragma once
#include "engine/physics/collider.h"

/// Two colliders that touch, as one of them sees it.
struct Contact {
  Collider* own = nullptr;
  Collider* other = nullptr;
  Vec3 point;
  Vec3 normal;                             // from the other one towards the own one
  Vec3 relativeVelocity;                   // of the other one, just before they met
  float RelativeSpeed() const { return relativeVelocity.Length(); }
};

/// Hears what its colliders touch. Any component can derive from it besides `Component`; it hears of the colliders on its
/// own object, and with a `Body` there of all that belong to that body. Calls come after the physics step, one after
/// another, and what one of them changes is seen by the next.
///
/// Contacts need a body that isn't kinematic on one side, triggers a body of any kind. What was switched off or destroyed
/// has simply gone: no Ended or Exited comes for it.
class ContactHandler {
 public:
  virtual ~ContactHandler() = default;
  virtual void ContactBegan(const Contact&) {}
  virtual void ContactStays(const Contact&) {}       // in every later physics step
  virtual void ContactEnded(Collider* /*other*/) {}
  virtual void TriggerEntered(Collider* /*other*/) {}
  virtual void TriggerStays(Collider* /*other*/) {}
  virtual void TriggerExited(Collider* /*other*/) {}
};
