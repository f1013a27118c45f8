#pragma once
#include <map>
#include <string>
#include "engine/base/describe.h"
#include "game/frame/util/lazy_single.h"

BOOST_DEFINE_ENUM_CLASS(NotificationType, Misc, Clothes, Masks)

/// The first part of a badge's key; the rest names the one thing on it: "ShopAnimal_OrangeFox".
enum class NotificationLocation {
  Mask, MaskSticker, GamesPanel, ShopAnimal, Wardrobe, ClothesTypes, ClothesItems, ClothesSets, AnimalShopButton = 9, GamesPanelButton
};
BOOST_DESCRIBE_ENUM(NotificationLocation, Mask, MaskSticker, GamesPanel, ShopAnimal, Wardrobe, ClothesTypes, ClothesItems, ClothesSets,
                    AnimalShopButton, GamesPanelButton)

/// The badge's key for a place and what is new there. Only those of wardrobe tabs have no "_" between the two.
std::string NotificationKey(NotificationLocation location, const std::string& thing = {});

/// Which 'new' badges wait to be seen. Saved at once.
class NotificationDataManager : public LazySingle<NotificationDataManager> {
  friend LazySingle;

 public:
  static constexpr int NOTIFICATION_ITTERATION = 0;
  static constexpr const char* NOTIFICATION_SAVE_PREFIX = "Notifications";
  using Pending = std::map<std::string, int>;

  bool PendingNotificationExists(const std::string& key, NotificationType type) const;
  void AddPendingNotification(const std::string& key, NotificationType type);
  void ClearNotification(const std::string& key, NotificationType type);
  static std::string GetSaveKey(NotificationType type);
  Pending& GetCollectionFromType(NotificationType type) { return pending[size_t(type)]; }
  const Pending& GetCollectionFromType(NotificationType type) const { return pending[size_t(type)]; }

 private:
  NotificationDataManager();
  void Save(NotificationType type) const;

  Pending pending[3];                          // by type
};
