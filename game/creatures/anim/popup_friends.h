#pragma once
#include "engine/ui/ui_skeleton.h"
#include "game/frame/motion/spine_animations_controller.h"
#include "game/frame/progress/animal_types.h"

BOOST_DEFINE_ENUM_CLASS(PopupAnimState, Empty, WatchAd, Lose, Win)

/// What the creatures beside a mini-game's popup do while it is in that state.
struct PopupAnimation {
  PopupAnimState state = PopupAnimState::Empty;
  std::vector<SpineAni> animationReferenceAssets;
};
BOOST_DESCRIBE_STRUCT(PopupAnimation, (), (state, animationReferenceAssets))

/// Two friends on steps beside a mini-game's popups: its hero, and another one who came along. The template `ui/crew`.
class PopupFriends : public Component {
 public:
  /// Loads their pictures: best before the game begins. Without `other` somebody who lives with the player comes.
  void Choose(AnimalTypes hero, AnimalTypes other = AnimalTypes::None);
  void Show(PopupAnimState moment);            // Empty hides them

  std::vector<Ref<UiSkeleton>> friends;        // the hero first
  std::vector<PopupAnimation> animations;

  BOOST_DESCRIBE_CLASS(PopupFriends, (Component), (friends, animations), (), ())
};
