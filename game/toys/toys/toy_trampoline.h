#pragma once
#include "game/toys/toy_base.h"

BOOST_DEFINE_ENUM_CLASS(BonusAction, Rotate360, Rotate720, RotateNegative360, Rotate180, None)

/// Throws its rider up again and again. A tap makes the next jump higher, with a somersault.
class ToyTrampoline : public ToyBase {
 public:
  void OnTouch(const PelTouchPtr& touch) override;
  void Nudge() override;
  void EndEquip() override;
  void EquipedUpdate() override;
  void BeginRemove() override;
  void EndRemove() override;

  int jumpCount = 5;                           // without a tap, then it leaves
  float trampolineJumpSpeed = 1.5f;            // jumps a second
  float trampolineJumpHeight = 1.5f;           // units
  Template bonusFX;                            // around the rider then

  BOOST_DESCRIBE_CLASS(ToyTrampoline, (ToyBase), (jumpCount, trampolineJumpSpeed, trampolineJumpHeight, bonusFX), (), ())

 private:
  void StartJump();
  void StartBonusJump();
  void StandUp();

  BonusAction bonusAction = BonusAction::None;           // of the next jump, also after a tap while nobody is there
  BonusAction prevBonusAction = BonusAction::Rotate360;  // a half turn is followed by its other half
  float finalJumpHeight = 0;                   // of this jump
  float bonusRotation = 0, currentRotation = 0;          // degrees: how far it turns, and from where
  float jumpAnimPhase = 0;                     // 0..1
  int jumpCounter = 0;
  bool rotate = false;
};
