#pragma once
#include "engine/render/particle_system.h"
#include "engine/scene/routine.h"
#include "engine/skeleton/skeleton_renderer.h"
#include "game/frame/audio/lasting_sound.h"
#include "game/toys/toy_base.h"

enum class SecondRoomToysSounds;

BOOST_DEFINE_ENUM_CLASS(WashingMachineState, Idle, Loading, WaitingForWashingStart, Washing, WaitingForClothing)

/// Washes what a creature wears. The creature throws its laundry in, waits beside the machine or rides on it, and gets its
/// clothes back. Twice a tap makes it go on; it doesn't wait long for one.
class ToyWashingMachine : public ToyBase {
 public:
  void OnTouch(const PelTouchPtr& touch) override;
  void EndEquip() override;
  void EndRemove() override;                   // it stays until it is dressed
  void TryForceRemove() override;
  void FrameStep() override;
  void CarryRider() override;
  void Disabled() override;

  Ref<SkeletonRenderer> machine;               // its tracks: the drum and the door, the front, the basket
  Ref<SceneObject> jumpTarget;                 // on top
  Ref<ParticleSystem> dustParticles, bubbleParticles;
  WashingMachineState machineState = WashingMachineState::Idle;

  BOOST_DESCRIBE_CLASS(ToyWashingMachine, (ToyBase), (machine, jumpTarget, dustParticles, bubbleParticles), (), ())

 private:
  Routine Wash();
  Routine LoadDrum();
  Routine WaitForTap(WashingMachineState waiting);
  Routine JumpOnMachine();
  void JumpOut();
  void HideWashableAnimalClothes();
  void ShowWashableAnimalClothes();
  void PlayClothingParticles();
  void Empty();                                // and silent
  void ShowClothes(int amount);                // in the drum
  void Play(int track, const char* animation, bool loop = false) const { machine->Animations().Set(track, animation, loop); }
  void PlaySound(SecondRoomToysSounds sound) const;
  void PlayWashingSound(SecondRoomToysSounds sound);

  RoutineHandle washing;
  LastingSound washingSound;
  bool isTapped = false, isOnMachine = false;
};
