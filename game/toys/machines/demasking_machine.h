#pragma once
#include "game/toys/machines/machine_toy.h"

/// Takes the mask off a creature.
class DemaskingMachine : public MachineToy {
 public:
  bool IsPodOcupied() const { return pod.Animal != nullptr; }
  void PutAnimalInPod(AnimalBehaviour* animal);            // only one with a mask
  bool AnimalCanBeTeleportedOut() const override { return true; }
  void TryForceRemove(AnimalBehaviour* animal) override;

  MachinePod pod;

  BOOST_DESCRIBE_CLASS(DemaskingMachine, (MachineToy), (pod), (), ())
};
