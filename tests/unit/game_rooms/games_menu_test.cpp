/*
 * Checks the menu of minigames: which game is open, what is announced and what a choice starts.
 * SetUp builds the popups, the menu and a GamesManager with three lock entries. A test gives
 * creatures a life stage with Set and calls ShowGames, which opens the menu and brings its buttons
 * up to date; the buttons and the saved values then show the result.
 */
#include "engine/audio/audio_source.h"
#include "engine/scene/template.h"
#include "engine/ui/register.h"
#include "game/frame/progress/animal_data_manager.h"
#include "game/frame/ui/notification_controller.h"
#include "game/frame/ui/popups_manager.h"
#include "game/rooms/games_manager.h"
#include "game/rooms/room_base.h"
#include "tests/unit/game_frame/saved_game.h"

namespace {

/// The menu as the rooms have it: the jumper belongs to the cat, drawing to the rabbit, and basketball isn't offered.
class GamesMenuTest : public SavedGameTest {
 protected:
  void SetUp() override {
    // The registrations run once per process, though SetUp runs before each test.
    static const bool once = (RegisterInterface(), RegisterSounds(), true);
    ASSERT_TRUE(once);
    SceneObject* object = SceneObject::Create("Popups");
    // Kept inactive until the managers are linked and the lock entries filled, so that they start
    // with complete data.
    object->SetActive(false);
    popups = object->Add<PopupsManager>();
    menu = Template("rooms/games_popup").Instantiate<GamesPopup>(object);
    ASSERT_TRUE(menu);
    games = object->Add<GamesManager>();
    games->popupsManager = popups;
    games->lockData = {{.gameListGame = Button("Jumper"), .game = GamesList::Jumper, .lockItem = AnimalTypes::StrawberryCat},
                       {.gameListGame = Button("Drawing"), .game = GamesList::Drawing, .lockItem = AnimalTypes::LemonRabbit},
                       {.gameListGame = Button("Basketball"), .game = GamesList::Basketball, .lockItem = AnimalTypes::OrangeFox, .isEnabled = false}};
    object->SetActive(true);
  }

  // Looks the button up in the menu, so the menu has to be there first.
  GameListGame* Button(const char* name) const { return menu->Object()->FindChild(std::string("Buttons/") + name)->Find<GameListGame>(); }
  // A second call for the same type is how a test lets its creature grow.
  static void Set(AnimalTypes type, AnimalLifeTypes lifeType) { AnimalDataManager::Instance().AddNewAnimalData(type, AnimalData(1, type, lifeType)); }

  PopupsManager* popups = nullptr;
  GamesPopup* menu = nullptr;
  GamesManager* games = nullptr;
};

TEST_F(GamesMenuTest, OpensAGameOnceItsCreatureHasGrownUp) {
  for (AnimalLifeTypes young : {AnimalLifeTypes::Egg, AnimalLifeTypes::Newborn, AnimalLifeTypes::Baby}) {
    Set(AnimalTypes::StrawberryCat, young);
    games->ShowGames();
    EXPECT_FALSE(Button("Jumper")->IsPlayable());
    // A locked game shows its egg in full, and the handler for inactive clicks can be tapped.
    EXPECT_EQ(Button("Jumper")->animalEgg->alpha, 1);
    EXPECT_TRUE(Button("Jumper")->inactiveClickHandler->interactable);
  }
  EXPECT_EQ(popups->ActivePopup(), menu);
  EXPECT_FALSE(Button("Basketball")->Object()->IsActiveSelf());
  EXPECT_EQ(SavedData::GetInt("UnlockedGamesCount"), 0);

  popups->CloseActivePopup();
  Set(AnimalTypes::StrawberryCat, AnimalLifeTypes::Adult);
  EXPECT_FALSE(Button("Jumper")->IsPlayable()) << "not before the menu opens again";
  games->ShowGames();
  EXPECT_TRUE(Button("Jumper")->IsPlayable());
  EXPECT_FALSE(Button("Jumper")->inactiveClickHandler->interactable);
  EXPECT_FALSE(Button("Drawing")->IsPlayable());
  EXPECT_EQ(SavedData::GetInt("UnlockedGamesCount"), 1);
  EXPECT_EQ(SavedData::GetInt("notif_Jumper"), 1) << "was seen, and isn't announced any more";
  // Open and played are kept apart: a game counts as played after it was chosen.
  EXPECT_FALSE(GamesManager::IsGamePlayed(GamesList::Jumper));
}

TEST_F(GamesMenuTest, TheFirstGameThatIsChosenIsPlayed) {
  RoomBase* room = SceneObject::Create("Room")->Add<RoomBase>();
  room->popupsManager = popups;
  Template("frame/scene_transition").Instantiate();
  games->ShowGames();
  menu->PlayDrawing();
  // Comes while the room is already leaving for the drawing game, so it must be ignored and not
  // marked as played.
  menu->PlayPostcard();
  EXPECT_TRUE(room->IsLeaving());
  EXPECT_EQ(popups->ActivePopup(), nullptr);
  EXPECT_TRUE(GamesManager::IsGamePlayed(GamesList::Drawing));
  EXPECT_FALSE(GamesManager::IsGamePlayed(GamesList::Postcard));
}

TEST_F(GamesMenuTest, KnowsWhoseGameItIs) {
  EXPECT_EQ(games->GetGameAnimalLockType(GamesList::Drawing), AnimalTypes::LemonRabbit);
  // The entry now names Postcard but still has the rabbit. The answer is None all the same, so the
  // entry's creature doesn't count for this game.
  games->lockData[1].game = GamesList::Postcard;
  EXPECT_EQ(games->GetGameAnimalLockType(GamesList::Postcard), AnimalTypes::None);
}

TEST_F(GamesMenuTest, NewGamesHaveABadgeUntilTheyAreLookedAt) {
  Set(AnimalTypes::StrawberryCat, AnimalLifeTypes::Adult);
  // Both games have a pending notice, but only the cat is grown, so the badge shows on its game
  // alone.
  NotificationDataManager::Instance().AddPendingNotification("GamesPanel_Jumper", NotificationType::Misc);
  NotificationDataManager::Instance().AddPendingNotification("GamesPanel_Drawing", NotificationType::Misc);
  games->ShowGames();
  EXPECT_TRUE(Button("Jumper")->Notification()->Object()->IsActive());
  EXPECT_FALSE(Button("Drawing")->Notification()->Object()->IsActive()) << "is locked";
}

}  // namespace
