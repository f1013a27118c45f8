#pragma once
#include "engine/render/mesh_renderer.h"
#include "engine/render/particle_system.h"
#include "engine/skeleton/skeleton_renderer.h"
#include "game/creatures/adult/machine_toy.h"
#include "game/creatures/adult/release_target.h"

/// The demasking machine: a frog over a pod. It eats the mask that a creature wears, for good, and gives a coin for it.
class DemaskingMachine : public MachineToy, public ReleaseTarget {
 public:
  bool IsPodOcupied() const { return bool(pod.Animal); }
  void PutAnimalInPod(AnimalBehaviour* animal);            // only one with a mask

  void AnimalReleased(AnimalBehaviour* animal, SceneObject*) override { PutAnimalInPod(animal); }
  void OnTouch(const PelTouchPtr& touch) override;
  bool AnimalCanBeTeleportedOut() const override { return true; }
  void TryForceRemove(AnimalBehaviour* animal) override;
  void PlacedIn(Room& room) override;
  void Init() override;
  void FrameStep() override;

  MachinePod pod;
  Ref<SkeletonRenderer> frog;
  Ref<MeshRenderer> hat;                       // shows the mask on its way up
  Ref<SceneObject> mouth, coinSpot;
  Ref<ParticleSystem> steam;

  BOOST_DESCRIBE_CLASS(DemaskingMachine, (MachineToy), (pod, frog, hat, mouth, coinSpot, steam), (), ())

 private:
  void CheckIfMasked();                        // the creature in the player's hand
  Routine EatMask();
  void MaskEaten(const Ref<AnimalBehaviour>& animal);

  bool working = false;
  Ref<SceneObject> coin;                       // hidden until the creature leaves
};
