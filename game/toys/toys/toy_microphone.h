#pragma once
#include "engine/render/particle_system.h"
#include "game/frame/audio/lasting_sound.h"
#include "game/toys/toy_base.h"

/// A stage with a microphone: whoever enters sings until it leaves.
class ToyMicrophone : public ToyBase {
 public:
  void Init() override;
  void BeginToyAnimation() override;
  void StopToyAnimation() override;
  void EndEquip() override;
  void BeginRemove() override;
  void EndRemove() override;
  void Disabled() override;

  Ref<ParticleSystem> particles;               // while somebody sings; may be none

  BOOST_DESCRIBE_CLASS(ToyMicrophone, (ToyBase), (particles), (), ())

 private:
  void StopSinging();

  LastingSound singing;
};
