#pragma once
#include "engine/ui/pointer.h"
#include "engine/ui/ui_skeleton.h"

/// The game's name on the title screen: its letters drop in, then it goes on with the authored animation.
class TitleLogo : public Component {
 public:
  void FirstFrame() override;

 private:
  Ref<UiSkeleton> logo;

  BOOST_DESCRIBE_CLASS(TitleLogo, (Component), (), (), (logo))
};

/// A creature of the title screen: it waves every now and then, and jumps for joy when it is touched.
class TitleFriend : public Component, public PointerPressHandler {
 public:
  void Cheer();

  void FirstFrame() override;
  void OnPointerDown(const PointerEvent&) override { Cheer(); }

 private:
  Routine WaveNowAndThen();
  void Feel(const char* animation);

  Ref<UiSkeleton> creature;
  float firstWave = 1;                       // seconds after the start
  float pause = 9;                           // seconds from one wave to the next

  BOOST_DESCRIBE_CLASS(TitleFriend, (Component), (Cheer), (), (creature, firstWave, pause))
};
