#pragma once
#include <map>
#include <vector>
#include "engine/data/table.h"
#include "engine/render/picture.h"
#include "engine/scene/component.h"
#include "game/frame/progress/animal_types.h"
#include "game/frame/scenes/scenes.h"
#include "game/frame/ui/notification_data_manager.h"

/// What a new version of the game brings, for players who know the game already. Lies at "NotificationData".
struct NotificationData {
  bool newBimbliesAdded = false;
  std::vector<AnimalTypes> shopAnimalNotifications;
  std::vector<GamesList> gamesPanelNotifications;
  std::vector<int> maskNotifications, maskStickerNotifications;        // indices
  std::vector<std::string> dressupCategoryNotifications;               // keys of wardrobe tabs
  std::vector<std::string> dressupNotifications, dressupSetNotifications;      // names of clothes and of sets
};
BOOST_DESCRIBE_STRUCT(NotificationData, (),
                      (newBimbliesAdded, shopAnimalNotifications, gamesPanelNotifications, maskNotifications, maskStickerNotifications,
                       dressupCategoryNotifications, dressupNotifications, dressupSetNotifications))

/// A tab of the wardrobe. All of them lie at "ClothTypeButtonData".
struct ClothTypeButtonData {
  std::string name;
  int id = 0;
  std::vector<ClothType> types;                // none: the sets
  PictureAsset buttonSprite;
};
BOOST_DESCRIBE_STRUCT(ClothTypeButtonData, (), (name, id, types, buttonSprite))
struct ClothTypeButtonDataHolder {
  std::vector<ClothTypeButtonData> buttonData; // the first is selected when the panel opens
};
BOOST_DESCRIBE_STRUCT(ClothTypeButtonDataHolder, (), (buttonData))

/// Gives players of an older version their 'new' badges once, and those who win clothes theirs. One for the whole run.
class NotificationInitializer : public Component {
 public:
  static inline Ref<NotificationInitializer> instance;
  static constexpr const char* INIT_KEY_PREFIX = "Notifications_initialized_";

  static std::string InitSaveKey();
  void InitNotifications();
  void QueueNotifications(const NotificationData& data);
  void QueueGameButtonNotification(GamesList game);
  void QueueRuntimeClothesNotification(const std::string& cloth, ClothType type);

  void FirstFrame() override;

  TableAsset<NotificationData> activeNotifications;

  BOOST_DESCRIBE_CLASS(NotificationInitializer, (Component), (activeNotifications), (), ())

 private:
  std::map<int, std::vector<ClothType>> clothTypeMap;      // by the tab's id
};
