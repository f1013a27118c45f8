#pragma once
#include "engine/scene/action.h"
#include "game/creatures/care/item_behaviour.h"

// For scenes to use, though none does yet.

class UIAnimatedButton;

/// Lies among the care items, but is a button.
class ItemSpeaker : public ItemBehaviour {
 public:
  void OnTouch(const PelTouchPtr& touch) override;
  void FrameStep() override;

  Action onClick;
  Ref<UIAnimatedButton> btn;

  BOOST_DESCRIBE_CLASS(ItemSpeaker, (ItemBehaviour), (onClick, btn), (), ())
};
