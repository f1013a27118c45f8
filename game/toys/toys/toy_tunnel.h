#pragma once
#include "game/frame/audio/lasting_sound.h"
#include "game/toys/toy_base.h"

/// Its rider crawls in at one side and out at the other. Half way it hops and turns a somersault.
class ToyTunnel : public ToyBase {
 public:
  void BeginEquip(AnimalBehaviour* creature) override;
  void EndEquip() override;
  void EquipedUpdate() override;
  void CarryRider() override {}                // it crawls
  void BeginRemove() override;
  void EndRemove() override;

  Ref<SceneObject> midPoint, endSnap;          // where it hops, and where it comes out
  float midPointAnimationTimer = 1;            // seconds of the hop; they don't count as time in the toy
  float trampolineJumpSpeed = 1.5f;            // hops a second
  float trampolineJumpHeight = 1.5f;           // units

  BOOST_DESCRIBE_CLASS(ToyTunnel, (ToyBase), (midPoint, endSnap, midPointAnimationTimer, trampolineJumpSpeed, trampolineJumpHeight), (), ())

 private:
  void Crawl();
  void Hop();

  bool midpointReached = false;
  float midPointAnimTimer = 0;                 // seconds of the hop
  float jumpAnimPhase = 0;
  LastingSound steps;
};
