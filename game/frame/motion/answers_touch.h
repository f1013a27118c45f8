#pragma once
#include "engine/audio/sound_clip.h"
#include "engine/ui/pointer.h"

/// What only hangs or stands there answers a finger, too: it wiggles and sounds.
class AnswersTouch : public Component, public PointerPressHandler {
 public:
  void OnPointerDown(const PointerEvent& event) override;

  SoundAsset clip;
  float degrees = 8;

  BOOST_DESCRIBE_CLASS(AnswersTouch, (Component), (clip, degrees), (), ())
};
