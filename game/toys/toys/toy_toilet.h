#pragma once
#include "engine/render/particle_system.h"
#include "engine/skeleton/skeleton_renderer.h"
#include "game/frame/audio/lasting_sound.h"
#include "game/toys/toy_base.h"

enum class SecondRoomToysSounds;

/// A little house with a toilet. Behind its door a creature reads or sings for a while, and comes out relieved.
class ToyToilet : public ToyBase {
 public:
  void Init() override;
  void OnTouch(const PelTouchPtr& touch) override;
  void Nudge() override;                       // plays with the door
  void BeginEquip(AnimalBehaviour* creature) override;
  void EndEquip() override;
  void BeginRemove() override;
  void EndRemove() override;                   // it stays until it has sighed
  void TryForceRemove() override;
  void EquipedUpdate() override;
  void Disabled() override;

  Ref<SkeletonRenderer> toilet;                // its tracks: the door, and how busy it is behind it
  Ref<ParticleSystem> notes;                   // of a song

  BOOST_DESCRIBE_CLASS(ToyToilet, (ToyBase), (toilet, notes), (), ())

 private:
  void OpenDoor();
  void CloseDoor();
  void PlayEquipAnimations();
  void Rock();                                 // while it is busy inside
  void Sigh(float delay);
  void StartBusyAnims();
  void StopBusy();
  void PlaySound(SecondRoomToysSounds sound) const;

  LastingSound busySource;
  bool isOpen = false;
  bool read = false;                           // this time, else it sings
  bool isRelieved = false;                     // outside, and still held
};
