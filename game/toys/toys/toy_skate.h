#pragma once
#include "game/toys/toy_base.h"

/// Rolls to and fro with its rider. Every tap is a trick, and lets the ride begin anew.
class ToySkate : public ToyBase {
 public:
  void OnTouch(const PelTouchPtr& touch) override;
  void EndEquip() override;
  void EquipedUpdate() override;
  void BeginRemove() override;
  void EndRemove() override;
  void FrameStep() override;

  int maxCyclesForced = 5, maxCyclesAuto = 1;  // to and fro, after a tap and without one
  Ref<SceneObject> skateboard;                 // rolls, with the seat
  std::vector<Ref<SceneObject>> wheels;
  Ref<SceneObject> shadow;                     // stays on the floor below it
  float reach = 2;                             // units to either side
  std::vector<float> tricks;                   // degrees by which it turns in the air, one of them for each trick

  BOOST_DESCRIBE_CLASS(ToySkate, (ToyBase), (maxCyclesForced, maxCyclesAuto, skateboard, wheels, shadow, reach, tricks), (), ())

 private:
  void Roll();
  void RollHome();
  void MoveBoard(float x);
  void ChangeWheelDirection(int newDirection);
  void BeginTrick();
  void DoTrick();
  void EndTrick();

  float cycles = 0;                            // since the last tap, or since it got on
  float pace = 0;                              // 0..1, so that it begins and ends softly
  int direction = 0;                           // -1: left
  float homeVelocity = 0;
  float trickRotation = 0;                     // degrees
  float trickPhase = 1;                        // 0..1, over at 1
  bool trickWaits = false;                     // tapped in the air: another one follows
};
