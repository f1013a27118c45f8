#pragma once
#include "engine/ui/pointer.h"
#include "engine/ui/ui_skeleton.h"

/// A creature that keeps the player company on a screen: it waves every now and then, and jumps for joy when it is touched.
class GreetingCreature : public Component, public PointerPressHandler {
 public:
  void Cheer();
  /// Turns on its seat to somebody who has won, and cheers without a sound of its own.
  void CheerFor(const SceneObject& winner);

  void FirstFrame() override;
  void OnPointerDown(const PointerEvent&) override { Cheer(); }

 private:
  Routine WaveNowAndThen();
  void JumpForJoy();
  void Feel(const char* animation);

  Ref<UiSkeleton> creature;
  float firstWave = 1;                       // seconds after the start
  float pause = 9;                           // seconds from one wave to the next

  BOOST_DESCRIBE_CLASS(GreetingCreature, (Component), (Cheer), (), (creature, firstWave, pause))
};
