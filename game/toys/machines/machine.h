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

  // ---- The steps, in their order ----
  void PlacedIn(Room& room) override;          // the room has loaded it
  void Init() override;
  void FirstFrame() override;                  // goes on with what the end of the game interrupted
  void AnimalReleased(AnimalBehaviour* animal, SceneObject* place) override;       // the player lets one go over a pod or the hen
  void OnTouch(const PelTouchPtr& touch) override;
  void OnTouchEnd() override;                  // a tap: sets it to work, or says why not
  void FrameStep() override;                   // works, and lets out whom it has finished with
  void TryForceRemove(AnimalBehaviour* animal) override;       // somebody else needs this one now
  bool AnimalCanBeTeleportedOut() const override { return !matchingInProgress; }
  bool CameraMovementAllowed() const override { return false; }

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
  void ShowFeelings(bool areInLove) const;
  void SetWorking(bool works);
  void FinishMatching();
  void LayEgg();
  Routine SendToNest(Ref<AnimalBabyBehaviour> egg) const;

  TableAsset<MatchingSchemeData> scheme = MatchingSchemeData::Load();
  AnimalTypes matchingResult = AnimalTypes::None;
  float workingTimer = 0, cooldownTimer = 0;   // seconds; the second one runs down
};
