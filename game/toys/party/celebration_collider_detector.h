#pragma once
#include "engine/physics/contact.h"
#include "engine/scene/component.h"

class CelebrationEventBase;

/// A zone around a party: creatures that walk into it join.
class CelebrationColliderDetector : public Component, public ContactHandler {
 public:
  void TriggerEntered(Collider* other) override;

  Ref<CelebrationEventBase> celebrationController;

  BOOST_DESCRIBE_CLASS(CelebrationColliderDetector, (Component), (celebrationController), (), ())
};
