#pragma once
#include "engine/audio/audio_source.h"
#include "engine/skeleton/skeleton_renderer.h"
#include "game/frame/input/touchable.h"

/// A creature on the court or beside it that answers a tap: it hops, shows a feeling and calls out.
class BasketballFan : public Touchable {
 public:
  void OnTouch(const PelTouchPtr& touch) override;

  Ref<SkeletonRenderer> skeleton;
  std::vector<std::string> feelings;           // one of them by chance
  SoundAsset sound;                            // none: its voice
  float hop = 1.6f;                            // units of the skeleton's parent

  BOOST_DESCRIBE_CLASS(BasketballFan, (Touchable), (skeleton, feelings, sound, hop), (), ())
};
