/*
 * Checks when something counts as news and how long its badge is seen. Pending notifications live
 * in a manager that saves them, so they can be looked up after it is reset; the badge in the room
 * runs through its states on simulated time.
 */
#include "game/frame/progress/animal_data_manager.h"
#include "game/frame/ui/lerp_scale.h"
#include "game/frame/ui/new_item_notification.h"
#include "game/frame/ui/notification_initializer.h"
#include "tests/unit/game_frame/saved_game.h"

namespace {

class BadgesTest : public SavedGameTest {
 protected:
  static bool IsPending(const char* key, NotificationType type = NotificationType::Misc) {
    return NotificationDataManager::Instance().PendingNotificationExists(key, type);
  }
  static void AddAdults(int from, int to) {
    for (int i = from; i <= to; ++i)
      AnimalDataManager::Instance().AddNewAnimalData(AnimalTypes(i), AnimalData(i, AnimalTypes(i), AnimalLifeTypes::Adult));
  }
  static void Run(float seconds) {
    // Steps are coarse because a test runs for more than a minute. Rounding may add a frame, so
    // checks keep some distance from the moments of change.
    for (float left = seconds; left > 0; left -= 0.1f) Stage::RunFrame(0.1, false);
  }
};

TEST_F(BadgesTest, OnlyPlayersOfAnOlderVersionAreToldWhatIsNew) {
  for (int session : {1, 2}) {
    // The initializer of the round before is still in the scene and would otherwise remain the
    // instance.
    NotificationInitializer::instance = nullptr;
    SavedData::session_num = session;
    SceneObject::Create("Badges")->Add<NotificationInitializer>()->activeNotifications =
        TableAsset<NotificationData>(std::make_shared<Table<NotificationData>>(Table<NotificationData>{{.newBimbliesAdded = true}}));
    // Has to come before the first frame, since the first round leaves a 1 here and the second
    // would find its work done.
    SavedData::SetInt(NotificationInitializer::InitSaveKey(), 0);
    Run(0.1f);
    EXPECT_EQ(IsPending("AnimalShopButton"), session == 2);
    // The mark is set in the first session too, though nothing was announced; otherwise a new
    // player would be told at the second start.
    EXPECT_EQ(SavedData::GetInt(NotificationInitializer::InitSaveKey()), 1);
  }
}

TEST_F(BadgesTest, ClothesAreNewsOnlyForThoseWhoHaveAWardrobe) {
  auto* badges = SceneObject::Create("Badges")->Add<NotificationInitializer>();
  Run(0.1f);
  AddAdults(1, 2);
  badges->QueueRuntimeClothesNotification("Straw", ClothType::Hat);
  EXPECT_FALSE(IsPending("Wardrobe", NotificationType::Clothes));
  // Two adults aren't enough for a wardrobe, the third one is.
  AddAdults(3, 3);
  badges->QueueRuntimeClothesNotification("Straw", ClothType::Hat);
  NotificationDataManager::Reset();                        // as after a restart
  EXPECT_TRUE(IsPending("Wardrobe", NotificationType::Clothes));
  EXPECT_TRUE(IsPending("ClothesItems_Straw", NotificationType::Clothes));
}

TEST_F(BadgesTest, RoomBadgeShowsForAWhilePausesAndRemembersWhatWasSeen) {
  SceneObject* object = SceneObject::Create("Badge");
  // Inactive until its parts are set, so the badge doesn't start without them.
  object->SetActive(false);
  auto* badge = object->Add<NewItemNotification>();
  badge->placeholder = SceneObject::Create("Picture", object)->Add<UiImage>();
  badge->lerpScale = SceneObject::Create("Bubble", object)->Add<LerpScale>();
  object->SetActive(true);
  auto egg = std::make_shared<Picture>();
  // The part from the # on doesn't get into the saved key, which is notif_OrangeFox below.
  egg->name = "OrangeFox#egg";

  badge->Show(ButtonNotificationType::NewShopItem, PictureAsset(egg), 0);
  // It shows for about 10 seconds: on after 9, off after 10.5. Then it rests for about a minute:
  // still barred after 68.5 seconds in all, free again after 70.5.
  Run(9);
  EXPECT_EQ(badge->State(), NotificationState::Enabled);
  EXPECT_NEAR(object->LocalScale().x, 1, 0.02f);
  Run(1.5f);
  EXPECT_EQ(badge->State(), NotificationState::Disabled);
  Run(58);
  EXPECT_EQ(badge->State(), NotificationState::Disabled);
  EXPECT_NEAR(object->LocalScale().x, 0, 0.02f);
  Run(2);
  EXPECT_EQ(badge->State(), NotificationState::CanBeEnabled);

  badge->Show(ButtonNotificationType::NewShopItem, PictureAsset(egg), 0);
  badge->HidePermanent();
  EXPECT_EQ(SavedData::GetInt("notif_OrangeFox"), 1);
}

}  // namespace
