#pragma once
#include "engine/scene/template.h"
#include "engine/ui/pointer.h"
#include "engine/ui/ui_image.h"
#include "game/frame/progress/egg_rewards_data.h"

/// A sticker on the food map that was not collected yet. A tap makes it fly away to the player's collection.
class CollectableSticker : public UiPart, public PointerClickHandler {
 public:
  void SetStickerIcon(const PictureAsset& icon) { sticker->picture = icon; }
  /// From now on it can be clicked.
  void Init(const LockedEggRewardAnimal& row, Vec2 exitPosition, int stickerIndex, int stickerCount);
  /// Whose it is, which one, and how many there are.
  Event<const LockedEggRewardAnimal&, int, int> OnStickerClick;
  Event<> OnArrived;

  void OnPointerClick(const PointerEvent& event) override;

  Ref<UiImage> sticker, glowEffect1, glowEffect2;
  Ref<SceneObject> trail;                    // behind the flying sticker
  Template explodeEffect;

  BOOST_DESCRIBE_CLASS(CollectableSticker, (UiPart), (sticker, glowEffect1, glowEffect2, trail, explodeEffect), (), ())

 private:
  void Glow();
  void Explode() const;

  LockedEggRewardAnimal lockedAnimal;
  int index = -1, maxStickersCount = 0;
  Vec2 flyOutPos;
  bool isInteractable = false;
};
