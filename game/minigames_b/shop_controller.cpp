/*
 * Answers which eggs are sold and which are bought, and chooses what the badge of the shop's
 * button shows. The map isPurchased is the shared state: it decides both what counts as bought and
 * what the badge may offer.
 */
#include "game/minigames_b/shop_controller.h"
#include "game/creatures/records/animal_data_manager.h"
#include "game/frame/progress/player_data_manager.h"
#include "game/toys/christmas_event_data_manager.h"
#include "sdk/save/saved_data_helper.h"

bool ShopController::IsAnimalUnlocked(AnimalTypes type) { return AnimalDataManager::Instance().AnimalExists(type); }

bool ShopController::IsPurchasable(const AnimalSpawnData& row) const {
  return row.purchaseType == PurchaseTypes::Shop && !(isChristmasEvent && row.animalType == ChristmasEventDataManager::Instance().EventAnimalType());
}

bool ShopController::IsPurchased(const AnimalSpawnData& row) const {
  auto found = isPurchased.find(row.animalType);
  return found != isPurchased.end() && found->second;
}

// A type without an entry is ignored rather than added, so the badge's search, which asks for an
// entry, can't begin to offer it.
void ShopController::UpdateShopAnimal(AnimalTypes type, bool value) {
  if (auto found = isPurchased.find(type); found != isPurchased.end()) found->second = value;
}

void ShopController::TryNotifyIfCanPurchaseNewEgg() {
  if (!newItemNotification) return;
  const int coins = PlayerDataManager::Instance().Coins;
  const AnimalSpawnData* affordable = nullptr;
  // The first affordable row in the order of the buttons wins, not the cheapest: with 50 coins and
  // prices of 40 and 10, the 40 is taken.
  for (const TableAsset<AnimalSpawnData>& row : animalsData)
    if (!affordable && isPurchased.contains(row->animalType) && !IsPurchased(*row) && row->price <= coins) affordable = &*row;
  if (newItemNotification->State() != NotificationState::CanBeEnabled) {
    if (!affordable) newItemNotification->Hide(false);
    return;
  }
  if (affordable && !SavedDataHelper::GetBool("notif_" + EnumName(affordable->animalType)))
    newItemNotification->Show(ButtonNotificationType::NewShopItem, affordable->egg, 0);
  else newItemNotification->ShowNewContentNotification();
}
