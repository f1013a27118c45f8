#pragma once
#include "game/frame/progress/animal_types.h"
#include "game/frame/scenes/scenes.h"
#include "game/frame/util/lazy_single.h"

struct FoodLevelData;
struct WonLevel;

BOOST_DEFINE_ENUM_CLASS(ChefClothes, None, FastFood, Diner, Restaurant, MasterChef)

/// What one scene leaves for the next. None of it is saved. Whoever acts on a one-time value clears it.
struct TempDataManager : LazySingle<TempDataManager> {
  bool UsedAnimalToMoveBetweenRooms = false;            // a creature was put into the door
  AnimalTypes SelectedAnimalForMovingBetweenRooms = AnimalTypes::None;
  AnimalTypes SelectedAnimalForJumper = AnimalTypes::None;
  AnimalTypes SelectedAnimalForActivity = AnimalTypes::None;      // to be dressed or made up; then the room shows it
  AnimalTypes SelectedLockedAnimalForHint = AnimalTypes::None;    // whose sticker hint the food map shows once
  AnimalTypes HatRecipientAnimal = AnimalTypes::None;             // has just got a mask; the room shows it
  bool ReturnedFromMinigame = false;                    // until the next room has started
  bool ClosePortal = false;
  bool WonPortal = false;
  std::shared_ptr<const FoodLevelData> SelectedFoodLevel;        // keeps the table that it lies in: {table, &row}
  std::shared_ptr<const FoodLevelData> PlayedFoodLevel;          // the same, until the food map has led back to its recipe
  std::shared_ptr<const WonLevel> WonFoodLevel;                  // for the food map to show
  bool IsMasterChefNew = false;                         // until the food map has told it
  bool IsFoodLevelRewardsReduced = false;
  bool SkipTimesDebug = false;                          // eggs hatch at once
  int JumperToysCount = 0;
  RoomID RecentlyVisitedRoom = RoomID::Main;            // from which a mini-game was started
  bool ShowSpecialKitchenItems = true;
  int NewPaintingIndex = -1;                            // a picture just finished, for the room to show
  bool TutorialMode = false;
  int RoomVisitCounter = 0;
  int WatchAdPopupClickCounter = 0;
  ChefClothes CurrentChefClothes = ChefClothes::None;

  /// Where mini-games return to.
  Scenes PreviousRoomScene() const { return RecentlyVisitedRoom == RoomID::Second ? Scenes::SecondRoom : Scenes::MainRoom; }
};
