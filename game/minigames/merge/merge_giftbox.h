#pragma once
#include "game/minigames/merge/merge_game_data.h"
#include "game/minigames/merge/merge_objects.h"

/// The gift of a level that is won: it drops onto the platform, and a friend comes down beside it under an umbrella.
class MergeGiftbox : public Component, public PointerClickHandler {
 public:
  /// Calls when the friend has landed, and at each tap on the box.
  void Spawn(std::function<void()> onOpened, const MergeAnimation& umbrella);
  void OnPointerClick(const PointerEvent&) override { OnGiftClick.Raise(); }
  Event<> OnGiftClick;

  Ref<SceneObject> hint, giftBox, ladybugPivot, ladybugCloud;
  Ref<SkeletonRenderer> ladybug;               // the friend

  BOOST_DESCRIBE_CLASS(MergeGiftbox, (Component), (hint, giftBox, ladybugPivot, ladybugCloud, ladybug), (), ())
};
