/*
 * Queues the authored 'new' badges once for each save and iteration, and adds those for single
 * clothes during play. A saved mark tells whether the lists were dealt with. Each entry becomes a
 * key in the pending notifications, and checks on existing animals, played games and the number of
 * adults leave some of them out.
 */
#include "game/frame/ui/notification_initializer.h"
#include "engine/base/find.h"
#include "engine/base/text.h"
#include "engine/scene/authored.h"
#include "game/frame/progress/animal_data_manager.h"
#include "sdk/save/saved_data_helper.h"
#include "sdk/util/single_instance.h"

namespace {

constexpr int LEAST_ADULTS_FOR_CLOTHES = 3;

void Queue(NotificationLocation location, const std::string& thing, NotificationType type) {
  NotificationDataManager::Instance().AddPendingNotification(NotificationKey(location, thing), type);
}
bool IsGamePlayed(GamesList game) { return SavedDataHelper::GetBool(EnumName(game) + "_isPlayed"); }
// Counted anew at each call: two adults bring no badges for clothes, three do.
bool HasWardrobe() { return AnimalDataManager::Instance().GetAnimalsCount(AnimalLifeTypes::Adult) >= LEAST_ADULTS_FOR_CLOTHES; }

}  // namespace

// The iteration is part of the key, so another number means an unset mark, and a save past its
// first session gets the lists again.
std::string NotificationInitializer::InitSaveKey() { return Text(INIT_KEY_PREFIX, NotificationDataManager::NOTIFICATION_ITTERATION); }

void NotificationInitializer::FirstFrame() {
  if (!KeepSingle(this, instance)) return;
  // In a first session the mark is set without queueing, so a new player doesn't find badges on
  // everything.
  if (SavedData::session_num == 1) SavedDataHelper::SetBool(InitSaveKey(), true);
  else if (!SavedDataHelper::GetBool(InitSaveKey())) InitNotifications();
  // QueueRuntimeClothesNotification searches this map for the tab of a cloth, so it relies on this
  // step having run.
  for (const ClothTypeButtonData& tab : TableAsset<ClothTypeButtonDataHolder>("ClothTypeButtonData")->buttonData) clothTypeMap[tab.id] = tab.types;
  Assets::ReleaseUnused();                   // the tabs' pictures came along
}

void NotificationInitializer::InitNotifications() {
  if (activeNotifications) QueueNotifications(*activeNotifications);
  // Set even when there was no data or some lists were passed over. Entries left out now aren't
  // queued by a later start with the same iteration.
  SavedDataHelper::SetBool(InitSaveKey(), true);
}

void NotificationInitializer::QueueNotifications(const NotificationData& data) {
  using enum NotificationLocation;
  for (AnimalTypes type : data.shopAnimalNotifications)
    if (!AnimalDataManager::Instance().AnimalExists(type)) Queue(ShopAnimal, EnumName(type), NotificationType::Misc);

  // The panel's button gets its badge as soon as the list has a game, while a game's own badge
  // also needs that game to have been played.
  if (!data.gamesPanelNotifications.empty()) Queue(GamesPanelButton, {}, NotificationType::Misc);
  for (GamesList game : data.gamesPanelNotifications) QueueGameButtonNotification(game);

  // Masks and their stickers both depend on the Postcard game having been played.
  if (IsGamePlayed(GamesList::Postcard)) {
    for (int index : data.maskNotifications) Queue(Mask, std::to_string(index), NotificationType::Masks);
    for (int index : data.maskStickerNotifications) Queue(MaskSticker, std::to_string(index), NotificationType::Masks);
  }
  if (HasWardrobe()) {
    if (!data.dressupNotifications.empty()) Queue(Wardrobe, {}, NotificationType::Clothes);
    for (const std::string& tab : data.dressupCategoryNotifications) Queue(ClothesTypes, tab, NotificationType::Clothes);
    for (const std::string& cloth : data.dressupNotifications) Queue(ClothesItems, cloth, NotificationType::Clothes);
    for (const std::string& set : data.dressupSetNotifications) Queue(ClothesSets, set, NotificationType::Clothes);
  }
  if (data.newBimbliesAdded) Queue(AnimalShopButton, {}, NotificationType::Misc);
}

void NotificationInitializer::QueueGameButtonNotification(GamesList game) {
  if (IsGamePlayed(game)) Queue(NotificationLocation::GamesPanel, EnumName(game), NotificationType::Misc);
}

void NotificationInitializer::QueueRuntimeClothesNotification(const std::string& cloth, ClothType type) {
  if (!HasWardrobe()) return;
  int tabId = 0;
  // The first tab that lists the type is taken, and its id goes into the tab's key.
  for (const auto& [id, types] : clothTypeMap)
    if (Contains(types, type)) {
      tabId = id;
      break;
    }
  // The wardrobe, the cloth and its tab get separate keys, so clearing one leaves the other two
  // pending.
  Queue(NotificationLocation::Wardrobe, {}, NotificationType::Clothes);
  Queue(NotificationLocation::ClothesItems, cloth, NotificationType::Clothes);
  Queue(NotificationLocation::ClothesTypes, Text("RegularDressup_", tabId), NotificationType::Clothes);
}

REGISTER_COMPONENT(NotificationInitializer)
