#pragma once
#include "game/frame/motion/spine_animations_controller.h"

enum class PopupAnimState { Empty, WatchAd, Lose, Win };
BOOST_DESCRIBE_ENUM(PopupAnimState, Empty, WatchAd, Lose, Win)

/// What the creatures beside a mini-game's popup do while it is in that state.
struct PopupAnimation {
  PopupAnimState state = PopupAnimState::Empty;
  std::vector<SpineAni> animationReferenceAssets;
};
BOOST_DESCRIBE_STRUCT(PopupAnimation, (), (state, animationReferenceAssets))
