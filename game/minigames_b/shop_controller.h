#pragma once
#include <map>
#include "game/creatures/roster/animal_spawn_data.h"
#include "game/frame/ui/new_item_notification.h"
#include "game/frame/ui/popup_controller.h"

class CoinsBar;
class PopupsManager;
class ShopItemButton;

/// The shop of creatures: sells eggs for coins, calls over creatures that the player has, and shows whose parents make the
/// others.
class ShopController : public PopupController {
 public:
  void Initialize();                           // when the room loads its creatures
  void ShowShop();
  /// The badge of the shop's button shows an egg that the player can pay now.
  void TryNotifyIfCanPurchaseNewEgg();
  void UpdateShopAnimal(AnimalTypes type, bool isPurchased);
  void UpdateTeleportStatus(AnimalTypes type); // whether it can be called over has changed
  PictureAsset GetAnimalEggSprite(AnimalTypes type) const;
  bool IsPurchasable(const AnimalSpawnData& row) const;
  bool IsPurchased(const AnimalSpawnData& row) const;
  static bool IsAnimalUnlocked(AnimalTypes type);
  NewItemNotification* EggNotification() const { return newItemNotification.Get(); }

  void Enabled() override;
  void Disabled() override;

  std::vector<Ref<ShopItemButton>> shopButtons;
  Ref<NewItemNotification> newItemNotification;
  std::vector<TableAsset<AnimalSpawnData>> animalsData;      // in the order of the buttons
  Ref<CoinsBar> coinsBar;
  Ref<PopupsManager> popupManager;

  BOOST_DESCRIBE_CLASS(ShopController, (PopupController), (ShowShop, shopButtons, newItemNotification, animalsData, coinsBar, popupManager), (), ())

 private:
  void RefreshShop();
  void OnBuy(AnimalTypes type);
  void ShowAnimalCombinationHint(AnimalTypes result);

  std::map<AnimalTypes, bool> isPurchased;     // of those that are sold for coins
  bool isChristmasEvent = false;
};
