#pragma once
#include "game/creatures/adult/machine_toy.h"

/// Takes the mask off a creature.
class DemaskingMachine : public MachineToy {
 public:
  bool IsPodOcupied() const { return pod.Animal != nullptr; }
  void PutAnimalInPod(AnimalBehaviour* animal);            // only one with a mask
  void PlacedIn(Room& room) override;
  bool AnimalCanBeTeleportedOut() const override { return true; }
  void TryForceRemove(AnimalBehaviour* animal) override;

  MachinePod pod;

  BOOST_DESCRIBE_CLASS(DemaskingMachine, (MachineToy), (pod), (), ())
};
