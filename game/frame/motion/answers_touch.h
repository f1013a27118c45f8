#pragma once
#include "engine/audio/sound_clip.h"
#include "engine/ui/pointer.h"
#include "game/frame/input/touchable.h"

/// What only hangs or stands there answers a finger, too: it wiggles and sounds. In a room it needs a `Collideable`.
class AnswersTouch : public Touchable, public PointerPressHandler {
 public:
  void OnPointerDown(const PointerEvent&) override { Answer(); }
  void OnTouch(const PelTouchPtr&) override { Answer(); }

  SoundAsset clip;
  float degrees = 8;

  BOOST_DESCRIBE_CLASS(AnswersTouch, (Touchable), (clip, degrees), (), ())

 private:
  void Answer();
};
