#pragma once
#include "engine/ui/ui_button.h"
#include "engine/ui/ui_image.h"
#include "engine/ui/ui_text.h"
#include "game/creatures/roster/animal_spawn_data.h"
#include "game/frame/ui/lerp_scale.h"
#include "game/frame/ui/notification_controller.h"

/// One creature in the egg shop: its egg with a price, or itself once it has grown up.
class ShopItemButton : public Component {
 public:
  /// What is bought shows no price. A key says that its grown-up opens something, a hat that it is won at the restaurants.
  void SetAnimalData(const AnimalSpawnData& row, bool isPurchasable, bool isPurchased, bool showKey, bool showHat);
  void SetKeySprite(const PictureAsset& sprite) { keyImage->picture = shadowImage->picture = sprite; }
  void Deactivate();                           // pale, and only says "no", until it gets data anew
  /// Bright when the creature can come over now.
  void UpdateTeleportStatus();
  void PlayPulsateAnimation(float delay);      // look, this one; seconds
  void ResetColorAndScale();

  Event<>& OnClick() { return button->onClick; }
  const AnimalSpawnData* AnimalData() const { return animalData; }
  NotificationController* Notification() const { return notification.Get(); }

  Ref<UiButton> button;                        // all of it
  Ref<UiImage> picture;                        // egg or creature
  Ref<UiButton> priceButton;
  Ref<LerpScale> pricePulse;
  Ref<UiText> priceLabel;
  Ref<SceneObject> keyMarker, chefHatIcon;
  Ref<UiImage> keyImage, shadowImage;
  Ref<NotificationController> notification;

  BOOST_DESCRIBE_CLASS(ShopItemButton, (Component),
                       (button, picture, priceButton, pricePulse, priceLabel, keyMarker, chefHatIcon, keyImage, shadowImage, notification), (), ())

 private:
  void ShowPrice(bool isShown);
  void SetIconAlpha(float alpha);

  const AnimalSpawnData* animalData = nullptr; // of a table that the shop holds
  Color iconColor;
};
