#pragma once
#include "engine/ui/ui_button.h"
#include "engine/ui/ui_image.h"
#include "game/frame/ui/popup_controller.h"

/// Says which stickers open an egg, and leads to the food game where they are.
class EggRewardsHintsController : public PopupController {
 public:
  void SetPopup(const PictureAsset& label, const PictureAsset& sticker) {
    labelImage->picture = label;
    stickerIcon->picture = sticker;
  }
  Event<>& OnFoodMiniGameButtonClick() { return foodMiniGameButton->onClick; }

  Ref<UiButton> foodMiniGameButton;
  Ref<UiImage> stickerIcon, labelImage;

  BOOST_DESCRIBE_CLASS(EggRewardsHintsController, (PopupController), (foodMiniGameButton, stickerIcon, labelImage), (), ())
};
