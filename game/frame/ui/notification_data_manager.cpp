/*
 * Holds the pending keys in one map for each type, read from the saved data at construction.
 * Adding or clearing a key writes that type's whole map back. A key is pending by being in the
 * map, whatever its number.
 */
#include "game/frame/ui/notification_data_manager.h"
#include "engine/base/text.h"
#include "sdk/save/saved_data_helper.h"

std::string NotificationKey(NotificationLocation location, const std::string& thing) {
  const std::string& place = EnumName(location);
  if (thing.empty()) return place;
  // "RegularDressup_2" becomes "ClothesTypesRegularDressup_2", while mask "4" becomes "Mask_4".
  return place + (location == NotificationLocation::ClothesTypes ? "" : "_") + thing;
}

NotificationDataManager::NotificationDataManager() {
  for (NotificationType type : EnumValues<NotificationType>()) GetCollectionFromType(type) = SavedDataHelper::GetFromJson<Pending>(GetSaveKey(type));
}

std::string NotificationDataManager::GetSaveKey(NotificationType type) { return Text(NOTIFICATION_SAVE_PREFIX, "_", EnumName(type)); }

bool NotificationDataManager::PendingNotificationExists(const std::string& key, NotificationType type) const {
  return !key.empty() && GetCollectionFromType(type).contains(key);
}

void NotificationDataManager::AddPendingNotification(const std::string& key, NotificationType type) {
  int& value = GetCollectionFromType(type)[key];
  // A new key starts at 0 and a higher number is kept, so adding a key again does no harm.
  value = std::max(value, 0);
  Save(type);
}

void NotificationDataManager::ClearNotification(const std::string& key, NotificationType type) {
  GetCollectionFromType(type).erase(key);
  Save(type);
}

void NotificationDataManager::Save(NotificationType type) const { SavedDataHelper::SetAsJson(GetSaveKey(type), GetCollectionFromType(type)); }
