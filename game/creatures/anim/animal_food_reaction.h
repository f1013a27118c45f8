#pragma once
#include <string>
#include "engine/audio/sound_clip.h"
#include "game/frame/motion/spine_animations_controller.h"

/// What a creature does when it tastes something in the kitchen.
struct AnimalFoodReaction {
  std::string name;                      // for readers
  SpineAni animation;
  SoundAsset sound;
  float soundDelay = 0;                  // seconds after the animation's start
};
BOOST_DESCRIBE_STRUCT(AnimalFoodReaction, (), (name, animation, sound, soundDelay))
