#pragma once
#include "game/creatures/adult/machine_toy.h"

/// The breeding machine: two grown creatures go in, and come out with an egg.
class Machine : public MachineToy {
 public:
  /// Pod 0 or 1. False when it isn't free.
  bool TryPutAnimalInPod(AnimalBehaviour* animal, int podIndex);
  void PlacedIn(Room& room) override;
  bool AnimalCanBeTeleportedOut() const override { return !matchingInProgress; }
  void TryForceRemove(AnimalBehaviour* animal) override;

  bool matchingInProgress = false;
  std::vector<MachinePod> pods;

  BOOST_DESCRIBE_CLASS(Machine, (MachineToy), (pods), (), ())
};
