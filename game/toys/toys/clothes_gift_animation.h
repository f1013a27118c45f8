#pragma once
#include "engine/ui/ui_button.h"
#include "engine/ui/ui_image.h"
#include "game/frame/progress/rewards_data.h"
#include "game/frame/ui/ui_close_up.h"

/// Boxes with clothes that were won: each opens at a tap, and what was in it flies into the wardrobe.
class ClothesGiftAnimation : public Component {
 public:
  void Init(const ClothPackReward& reward, std::function<void()> callback);

  void FrameStep() override;
  void Destroyed() override;

  Ref<UiImage> fade;                           // behind everything
  std::vector<Ref<UiCloseUp>> gifts;           // what is in the boxes. All three lists have a place for each
  std::vector<Ref<UiButton>> giftBoxes;
  std::vector<Ref<UiRect>> giftGlows;
  float fadeTime = 0.5f, showTime = 0.5f, moveTime = 0.5f;       // seconds

  BOOST_DESCRIBE_CLASS(ClothesGiftAnimation, (Component), (fade, gifts, giftBoxes, giftGlows, fadeTime, showTime, moveTime), (), ())

 private:
  static PictureAsset LoadRewardSprite(const ClothReward& reward);
  void SetGifts(const ClothPackReward& reward);
  Routine ShowAnimation();
  void ShowAndMoveGift(size_t index);

  std::function<void()> onEnd;
  Color fadeColor;
  size_t shown = 0;                            // places in use, the first ones
  size_t notMovedCounter = 0;
};
