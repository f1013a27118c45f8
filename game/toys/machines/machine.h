#pragma once
#include "engine/render/particle_system.h"
#include "engine/skeleton/skeleton_renderer.h"
#include "game/creatures/adult/machine_toy.h"
#include "game/creatures/adult/release_target.h"
#include "game/toys/machines/matching_scheme_data.h"
#include "game/toys/machines/popup_matching_hint.h"

class AnimalBabyBehaviour;

BOOST_DEFINE_ENUM_CLASS(MachineResults, Waiting, Correct, Wrong)

/// The breeding machine: a mechanical hen between two pods. When the two creatures in them make a new one, a tap on the hen
/// sets it to work, and it lays the egg.
class Machine : public MachineToy, public ReleaseTarget {
 public:
  /// Pod 0 or 1. False when it isn't free.
  bool TryPutAnimalInPod(AnimalBehaviour* animal, int podId);
  bool IsPodOccupied(int podId) const { return bool(pods[size_t(podId)].Animal); }
  bool AreBothPodsEquipped() const { return IsPodOccupied(0) && IsPodOccupied(1); }
  /// What it is at work on, or none.
  AnimalTypes AnimalInTheMaking() const { return matchingInProgress ? matchingResult : AnimalTypes::None; }
  void SetMachineIdleAnim();
  void BeginMatching();

  bool CameraMovementAllowed() const override { return false; }
  void OnTouch(const PelTouchPtr& touch) override;
  void OnTouchEnd() override;
  void AnimalReleased(AnimalBehaviour* animal, SceneObject* place) override;
  bool AnimalCanBeTeleportedOut() const override { return !matchingInProgress; }
  void TryForceRemove(AnimalBehaviour* animal) override;
  void PlacedIn(Room& room) override;
  void Init() override;
  void FirstFrame() override;
  void FrameStep() override;

  std::vector<MachinePod> pods;                // two
  Ref<SkeletonRenderer> hen;
  Ref<ParticleSystem> steam;                   // while it works
  Ref<SceneObject> nest;                       // where the egg comes out
  Ref<PopupMatchingHint> matchingHint;

  MachineResults result = MachineResults::Waiting;
  bool matchingInProgress = false;

  BOOST_DESCRIBE_CLASS(Machine, (MachineToy), (pods, hen, steam, nest, matchingHint), (), ())

 private:
  void AnimalAdded();
  void Play(const char* animation) const { hen->Animations().Set(0, animation, true); }
  void FreeLeftPods();
  void DisplayResult();
  void SetResult(MachineResults newResult);
  void SetWorking(bool works);
  void FinishMatching();
  void LayEgg();
  void SendToNest(AnimalBabyBehaviour& egg) const;

  TableAsset<MatchingSchemeData> scheme = MatchingSchemeData::Load();
  AnimalTypes matchingResult = AnimalTypes::None;
  float workingTimer = 0, cooldownTimer = 0;   // seconds; the second one runs down
};
