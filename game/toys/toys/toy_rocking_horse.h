#pragma once
#include "game/toys/toy_base.h"

/// Rocks with its rider. A tap lets it stay longer, and swing wide for a moment.
class ToyRockingHorse : public ToyBase {
 public:
  void OnTouch(const PelTouchPtr& touch) override;
  void Nudge() override;
  void EndEquip() override;
  void BeginRemove() override;
  void FrameStep() override;
  void EndRemove() override;

  Ref<SceneObject> pivotTransform;             // rocks, with the seat
  float rotationMultiplier = 25;               // degrees to either side
  float speedMultiplier = 2;                   // radians a second

  BOOST_DESCRIBE_CLASS(ToyRockingHorse, (ToyBase), (pivotTransform, rotationMultiplier, speedMultiplier), (), ())

 private:
  float Swing(float ahead = 0) const;          // to either side, at most 1; `ahead`: radians of its swing later
  void Sound(float angle);

  bool rocking = false;
  float velocity = 0;
  float rotationMultiplierMultiplier = 1, rotationMultiplierTimer = 0;         // wide swings
  float touchTimer = 3;                        // seconds for which it rocks by itself; also when it is new
  int side = 0;                                // to which it leaned last
};
