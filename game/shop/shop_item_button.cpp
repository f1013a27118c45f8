/*
 * Draws one card of the shop from a creature's row and from what the player has. SetAnimalData
 * sets everything anew, and must come before ShowPrice, which reads the stored row. The icon's
 * resting colour is kept in iconColor, apart from the picture, so that pulses can change the
 * picture and ResetColorAndScale can bring it back.
 */
#include "game/shop/shop_item_button.h"
#include "engine/scene/authored.h"
#include "game/creatures/adult/animal_behaviour.h"
#include "game/creatures/roster/animals_manager.h"
#include "game/frame/progress/animal_data_manager.h"
#include "game/frame/progress/player_data_manager.h"

namespace {
constexpr float PALE = 0.5f;                   // opacity of what the player can't have now
constexpr Vec2 EGG_SIZE{210, 250}, GROWN_UP_SIZE{250, 320};            // canvas units
constexpr float ABOVE_PRICE = 34, IN_THE_MIDDLE = 4;
constexpr float PULSE_TIME = 0.2f, PULSE_SCALE = 1.15f;
constexpr float PRICE_PULSE_SPEED = 2.8f, PRICE_PULSE = 0.2f;
}  // namespace

void ShopItemButton::SetIconAlpha(float alpha) {
  iconColor = Color::WHITE.WithAlpha(alpha);
  picture->SetColor(iconColor);
}

void ShopItemButton::SetAnimalData(const AnimalSpawnData& row, bool isPurchasable, bool isPurchased, bool showKey, bool showHat) {
  const AnimalDataManager& animals = AnimalDataManager::Instance();
  const bool exists = animals.AnimalExists(row.animalType), isAdult = animals.AnimalExists(row.animalType, AnimalLifeTypes::Adult);
  // A creature that exists counts as bought whatever the caller says, which hides its hat and
  // price below.
  isPurchased |= exists;
  animalData = &row;
  // Undoes an earlier Deactivate.
  Find<UiGroup>()->interactable = true;
  Object()->SetName(EnumName(row.animalType));
  keyMarker->SetActive(showKey && !isAdult);
  chefHatIcon->SetActive(showHat && !isPurchased);
  picture->picture = isAdult ? row.grownUp : row.egg;
  picture->Box()->SetSize(isAdult ? GROWN_UP_SIZE : EGG_SIZE);
  ShowPrice(isPurchasable && !isPurchased);
  // An egg for sale stays bright even when the coins don't suffice. For a creature found in the
  // roster, UpdateTeleportStatus below overrides this.
  SetIconAlpha(exists || (isPurchasable && !isPurchased) ? 1 : PALE);
  notification->InitNotification(NotificationKey(NotificationLocation::ShopAnimal, EnumName(row.animalType)), NotificationType::Misc, !exists);
  UpdateTeleportStatus();
}

void ShopItemButton::Deactivate() {
  SetIconAlpha(PALE);
  Find<UiGroup>()->interactable = false;
}

void ShopItemButton::ShowPrice(bool isShown) {
  priceButton->Object()->SetActive(isShown);
  // With a price the picture moves up from 4 to 34 to make room for it.
  picture->Box()->SetAnchoredPosition({0, isShown ? ABOVE_PRICE : IN_THE_MIDDLE});
  if (!isShown) return;
  const bool isAffordable = PlayerDataManager::Instance().Coins >= animalData->price;
  priceLabel->SetText(std::to_string(animalData->price));
  priceButton->SetInteractable(isAffordable);
  if (UiImage* tag = priceButton->Find<UiImage>()) tag->raycastTarget = isAffordable;      // else the whole card answers
  if (isAffordable) pricePulse->StartCustomLerp(LerpState::Lerp, PRICE_PULSE_SPEED, 0, PRICE_PULSE, 0);
  else pricePulse->EndLerp();
}

void ShopItemButton::UpdateTeleportStatus() {
  if (!Roster() || !animalData) return;
  if (const AnimalBehaviour* animal = Roster()->FindAnimalByType(animalData->animalType)) SetIconAlpha(animal->CanBeTeleported() ? 1 : PALE);
}

void ShopItemButton::PlayPulsateAnimation(float delay) {
  SceneObject* icon = picture->Object();
  // A pale icon pulses up to full opacity, while a bright one has no room upwards and dips to 0.8.
  Tweens::Fade(icon, iconColor.a <= PALE ? 1 : 0.8f, PULSE_TIME).SetDelay(delay).SetThereAndBack(4);
  Tweens::Scale(icon, {PULSE_SCALE, PULSE_SCALE, 1}, PULSE_TIME).SetDelay(delay).SetEase(Ease::OutQuad).SetThereAndBack(4);
}

void ShopItemButton::ResetColorAndScale() {
  // Comes first, or a running pulse would go on changing the colour and scale set below.
  Tweens::Cancel(picture->Object());
  picture->SetColor(iconColor);
  picture->Object()->SetLocalScale(1);
}

REGISTER_COMPONENT(ShopItemButton)
