#pragma once
#include "engine/render/particle_system.h"
#include "game/frame/audio/lasting_sound.h"
#include "game/toys/toy_base.h"

/// A car that unfolds its wings and flies on the spot: at once for a creature that is put in, else when it is tapped.
class ToyPlane : public ToyBase {
 public:
  void Init() override;
  void OnTouch(const PelTouchPtr& touch) override;
  void BeginToyAnimation() override;           // the flight
  void StopToyAnimation() override;
  void BeginEquip(AnimalBehaviour* creature) override;
  void EndEquip() override;
  void BeginRemove() override;
  void EndRemove() override;

  float timeInToySelf = 5, timeInToyDragged = 10;        // seconds: sitting, and flying
  std::vector<Ref<ParticleSystem>> notes;      // while it flies

  BOOST_DESCRIBE_CLASS(ToyPlane, (ToyBase), (timeInToySelf, timeInToyDragged, notes), (), ())

 private:
  LastingSound propeller;
};
