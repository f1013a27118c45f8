#pragma once
#include "engine/render/particle_system.h"
#include "engine/skeleton/skeleton_renderer.h"
#include "game/frame/audio/lasting_sound.h"
#include "game/toys/toy_base.h"

enum class SecondRoomToysSounds;

/// Washes a creature, and steams up the window. Each tap opens another shower or adds foam, and lets it stay longer.
class ToyBathtub : public ToyBase {
 public:
  bool CameraMovementAllowed() const override { return state != ToyState::Equipped; }
  bool TransferTouch() const override { return state == ToyState::Equipped; }         // the creature may be swiped out
  void OnTouch(const PelTouchPtr& touch) override;
  void PlacedIn(Room& room) override;
  void Init() override;
  void BeginEquip(AnimalBehaviour* creature) override;
  void EndEquip() override;
  void BeginRemove() override;
  void EndRemove() override;
  void TryForceRemove() override;
  void Disabled() override;

  Ref<SkeletonRenderer> tub, showers;          // before and behind the creature
  Ref<ParticleSystem> bubbleParticles, foamParticles, splashParticles;

  BOOST_DESCRIBE_CLASS(ToyBathtub, (ToyBase), (tub, showers, bubbleParticles, foamParticles, splashParticles), (), ())

 private:
  void StartWashing();
  void WashMakeUpOff();
  void IncreaseWashingIntensity();
  void StopWashing();
  void StopSounds();
  void Splash(SecondRoomToysSounds sound);
  void PlayRandomShowerIdleAnim();
  void SetFog(float targetAlpha);

  Ref<SpriteRenderer> windowFog;               // may be none
  LastingSound showerSource, foamSource, washingSource;
  bool firstTouch = true;
  int showerIntensity = 0;                     // showers that run
};
