#pragma once
#include <vector>
#include "engine/physics/contact.h"

class AnimalBehaviour;

/// The floor around the kitchen. During a visit the others there can't be picked up, and walk on; its trigger is on only then.
class KitchenAreaTrigger : public Component, public ContactHandler {
 public:
  /// Where eggs and newborns lie the others would stand on them: they go to the room's right end.
  void TryMoveAnimalsOutOfArea();
  void TryEnableDisabledColliders();

  void TriggerEntered(Collider* other) override;
  void TriggerExited(Collider* other) override;

  BOOST_DESCRIBE_CLASS(KitchenAreaTrigger, (Component), (), (), ())

 private:
  std::vector<Ref<AnimalBehaviour>> animalsInArea;
  bool hasBabyAnimalsInArea = false;
};
