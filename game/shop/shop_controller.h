#pragma once
#include <map>
#include "engine/scene/template.h"
#include "game/creatures/roster/animal_spawn_data.h"
#include "game/frame/ui/new_item_notification.h"
#include "game/rooms/room_shop.h"

class CoinsBar;
class PopupsManager;
class ShopItemButton;

/// The shop of creatures: sells eggs for coins, calls over creatures that the player has, and shows whose parents make the
/// others.
class ShopController : public RoomShop {
 public:
  void Initialize() override;
  void ShowShop() override;
  void TryNotifyIfCanPurchaseNewEgg() override;
  void UpdateShopAnimal(AnimalTypes type, bool isPurchased);
  void UpdateTeleportStatus(AnimalTypes type) override;
  PictureAsset GetAnimalEggSprite(AnimalTypes type) const;
  bool IsPurchasable(const AnimalSpawnData& row) const;
  bool IsPurchased(const AnimalSpawnData& row) const;
  static bool IsAnimalUnlocked(AnimalTypes type);
  NewItemNotification* EggNotification() const override { return newItemNotification.Get(); }

  Ref<NewItemNotification> newItemNotification;            // on the room's shop button
  std::vector<AnimalTypes> animalsData;        // what it lists, in this order; rows lie at "AnimalSpawnData/"
  Ref<UiRect> content;                         // gets a button for each
  Template buttonTemplate{"ui/shop_item"};
  Ref<CoinsBar> coinsBar;
  Ref<PopupsManager> popupManager;

  BOOST_DESCRIBE_CLASS(ShopController, (RoomShop),
                       (ShowShop, newItemNotification, animalsData, content, buttonTemplate, coinsBar, popupManager), (), ())

 private:
  void OrderRows();
  void RefreshShop();
  const AnimalSpawnData* Row(AnimalTypes type) const;      // null when it isn't listed
  void OnClick(AnimalTypes type);
  void CallOver(AnimalTypes type);
  void OnBuy(const AnimalSpawnData& row);
  void ShowAnimalCombinationHint(AnimalTypes result);
  ShopItemButton* ButtonOf(AnimalTypes type) const;
  static bool OpensSomething(AnimalTypes type);
  static bool IsWonAtRestaurants(AnimalTypes type);

  std::vector<TableAsset<AnimalSpawnData>> rows;
  std::vector<Ref<ShopItemButton>> shopButtons;            // one for each row
  std::map<AnimalTypes, bool> isPurchased;     // of those that are sold for coins
  bool isChristmasEvent = false;
};
