#pragma once
#include <string>
#include "engine/data/table.h"
#include "engine/skeleton/skeleton_data.h"
#include "game/frame/progress/animal_types.h"

/// An animation whose sound comes some seconds after its start.
struct AnimationWithSoundTime {
  AnimationReference animation;
  float soundTime = 0;
};
BOOST_DESCRIBE_STRUCT(AnimationWithSoundTime, (), (animation, soundTime))

struct StyleTypeAnimations {
  std::string name;                      // for readers
  ClothStyleType type = ClothStyleType::Neutral;
  std::vector<AnimationWithSoundTime> timedAnimations;
};
BOOST_DESCRIBE_STRUCT(StyleTypeAnimations, (), (name, type, timedAnimations))

struct IdleAnimationData {
  AnimationReference animation;
  float probabilityCof = 1;              // its weight among the others
};
BOOST_DESCRIBE_STRUCT(IdleAnimationData, (), (animation, probabilityCof))

/// How a creature behaves while it is dressed, and shows off its clothes afterwards.
struct DressUpAnimationsData {
  std::vector<IdleAnimationData> idleAnimations;
  std::vector<AnimationReference> idleRequiredFillAnimations;
  std::vector<StyleTypeAnimations> typeSpecificAnimations;         // one row for each style
  AnimationReference byeAnimation;
};
BOOST_DESCRIBE_STRUCT(DressUpAnimationsData, (), (idleAnimations, idleRequiredFillAnimations, typeSpecificAnimations, byeAnimation))
