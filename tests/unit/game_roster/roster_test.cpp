/*
 * Checks who is present in a room, where creatures and eggs are put, and how they are exchanged
 * while the player stays. The balancer first chooses types from the player's records; the animals
 * manager then turns a type into a creature in the scene, so most scenarios call StartRoom before
 * they spawn. Being on the balancer's list and being spawned are separate states, and the tests
 * look at both. Positions are compared with the floor's slope in mind: a creature at depth z
 * stands at height z / 2.7475.
 */
#include <set>
#include "engine/base/find.h"
#include "game/creatures/eggs/locked_egg_controller.h"
#include "game/frame/progress/player_data_manager.h"
#include "game/frame/progress/temp_data_manager.h"
#include "game/rooms/room_door.h"
#include "tests/unit/game_roster/roster_fixture.h"

namespace {

using enum AnimalTypes;
using Types = std::vector<AnimalTypes>;

// ---- Who belongs where ----

TEST(AnimalBalancerTest, ThoseComeForWhomThereIsAPlace) {
  struct Case {
    const char* what;
    Types free;
    int places;
    bool withOthers;
    Types expected;
  };
  const Types six{StrawberryCat, AppleBear, LemonRabbit, BlueberryMouse, OrangeFox, CherryPanda};
  // The free list runs from the longest unused to the last used, and places are filled from its
  // end. With others allowed, a third of the places, rounded down, goes to the front of the list,
  // but no more than are left over. Six creatures for 3 places give 3 / 3 = 1 other: the last two
  // come, then StrawberryCat. Seven for 6 places would give 2 others, but only 7 - 6 = 1 is left
  // over. One place gives 1 / 3 = 0 others.
  for (const Case& c : {Case{"all", six, 6, true, six},
                        {"nobody is there", {}, 5, true, {}},
                        {"through the door", six, 4, false, {LemonRabbit, BlueberryMouse, OrangeFox, CherryPanda}},
                        {"a third are others", six, 3, true, {OrangeFox, CherryPanda, StrawberryCat}},
                        {"no more others than there are", {StrawberryCat, AppleBear, LemonRabbit, BlueberryMouse, OrangeFox, CherryPanda, KiwiKoala}, 6, true,
                         {LemonRabbit, BlueberryMouse, OrangeFox, CherryPanda, KiwiKoala, StrawberryCat}},
                        {"one place is for whom the player had to do with last", six, 1, true, {CherryPanda}}})
    EXPECT_EQ(AnimalBalancer::WhoComes(c.free, c.places, c.withOthers), c.expected) << c.what;
}

TEST_F(RosterTest, SleepersStayWhereTheySleep) {
  Own({StrawberryCat, AppleBear, LemonRabbit, BlueberryMouse, OrangeFox});
  Own({CherryPanda}, AnimalLifeTypes::Newborn);
  PutToBed(OrangeFox, BedType::JungleBed);
  PutToBed(AppleBear, BedType::Shell);
  // Sleepers of this room head the list. AppleBear is missing because the Shell bed belongs to the
  // second room, and CherryPanda because it is a newborn.
  EXPECT_EQ(StartRoom(), (Types{OrangeFox, StrawberryCat, LemonRabbit, BlueberryMouse}));
  // The sleeper already fills the single place, yet one waking creature is let in on top of the
  // limit.
  Enter(RoomID::Main, 1);
  EXPECT_EQ(StartRoom(), (Types{OrangeFox, BlueberryMouse})) << "one is awake, however small the room";
  // Here the sleeper does count: AppleBear takes one of 3 places, and the two left go to the end
  // of the free list.
  Enter(RoomID::Second, 3);
  EXPECT_EQ(StartRoom(), (Types{AppleBear, LemonRabbit, BlueberryMouse}));
  EXPECT_EQ(Records().GetAnimalRoomID(LemonRabbit), RoomID::Second);

  // The type's number serves as the place, so that the three don't overwrite one another's seat.
  for (AnimalTypes type : {StrawberryCat, LemonRabbit, BlueberryMouse}) PutToBed(type, BedType::JungleBed, int(type));
  // PutToBed fills a seat without emptying another, so the bear has to leave the Shell bed before
  // it gets the Hammock.
  BedDataManager::Instance().TryWakeAnimal(AppleBear);
  PutToBed(AppleBear, BedType::Hammock);
  EXPECT_EQ(StartRoom(), Types{}) << "all sleep in the other room";
  EXPECT_FALSE(roster->SpawnExistingAnimal(OrangeFox, false, true, 0));
}

TEST_F(RosterTest, WhoIsCarriedThroughTheDoorStandsThere) {
  Own({StrawberryCat, AppleBear, LemonRabbit, BlueberryMouse});
  Enter(RoomID::Main, 2);
  StartRoom();
  Balancer().UpdateAnimalUse(StrawberryCat);
  Enter(RoomID::Second, 2);
  // Both values are needed: one says that somebody is being carried, the other who it is. They are
  // reset at the end so that later tests don't find a creature still on its way.
  TempDataManager::Instance().UsedAnimalToMoveBetweenRooms = true;
  TempDataManager::Instance().SelectedAnimalForMovingBetweenRooms = StrawberryCat;
  room->roomDoor = SceneObject::Create("Door")->Add<RoomDoor>();
  room->roomDoor->SetPosition({-7, 1, 4});
  StartRoom();
  EXPECT_TRUE(Balancer().IsAnimalInRoom(StrawberryCat));
  Vec3 position;
  EXPECT_TRUE(Records().TryGetSavedAnimalPosition(StrawberryCat, position));
  // Of the door's position only x is kept. Its height 1 and depth 4 become 0, which puts the
  // creature on the floor in front of it.
  EXPECT_EQ(position, Vec3(-7, 0, 0));
  TempDataManager::Reset();
}

TEST_F(RosterTest, WhoIsWashedIsBusyOnlyUntilThen) {
  Own({PlumFox});
  PlayerDataManager& player = PlayerDataManager::Instance();
  player.WashingAnimal = PlumFox;
  player.WashingDuration = 90;
  player.WashingMachineEndTime = DateTime::Now().AddSeconds(60);
  EXPECT_TRUE(AnimalBalancer::AnimalIsBusyInSpecificRoom(PlumFox, RoomID::Second));
  EXPECT_FALSE(AnimalBalancer::AnimalIsBusyInSpecificRoom(PlumFox, RoomID::Main));
  // The time left is held against the washing duration. 60 of 90 seconds can be true, but 86400
  // seconds can't be left of a wash that takes 90, so the creature must not stay busy for a day.
  for (double secondsLeft : {-1.0, 86400.0}) {               // it is over; the clock was set back by a day since
    player.WashingMachineEndTime = DateTime::Now().AddSeconds(secondsLeft);
    EXPECT_FALSE(AnimalBalancer::AnimalIsBusyInSpecificRoom(PlumFox, RoomID::Second)) << secondsLeft;
  }
}

TEST_F(RosterTest, WhoWasJustDressedIsThereOnReturnAndOthersTakeTurns) {
  Types all;
  for (AnimalTypes type : EnumValues<AnimalTypes>())
    if (type != None) all.push_back(type);
  Own(all);
  Enter(RoomID::Main, 5);
  std::set<AnimalTypes> seen;
  for (AnimalTypes dressed : {MangoPig, PapayaRabbit, StrawberryCat, FigElephant, MangoPig}) {
    Balancer().UpdateAnimalUse(dressed);
    // The reset falls between the use and the choice, so FigElephant can be present only if its
    // use was kept outside the balancer.
    if (dressed == FigElephant) AnimalBalancer::Reset();               // the game was ended meanwhile
    Balancer().LetOthersCome();
    const Types here = StartRoom();
    EXPECT_EQ(here.size(), 5u);
    EXPECT_TRUE(Contains(here, dressed)) << EnumName(dressed);
    seen.insert(here.begin(), here.end());
  }
  // Resetting before each start makes every visit begin without the balancer's memory. Turns must
  // still move on, or some types would never join the set.
  for (int visits = 0; visits < 22; ++visits) {
    AnimalBalancer::Reset();
    for (AnimalTypes type : StartRoom()) seen.insert(type);
  }
  EXPECT_EQ(seen.size(), all.size());

  seen.clear();                                              // and during a long visit
  // A set refuses duplicates, so insert reports false as soon as somebody comes a second time. The
  // newcomer replaces the front of the usage order, which keeps the number in the room the same.
  for (int passes = 0; passes < 17; ++passes) {
    const AnimalTypes newcomer = Balancer().FindAvailableAnimalNotInRoom();
    EXPECT_TRUE(seen.insert(newcomer).second) << EnumName(newcomer);
    Balancer().ReplaceSpecificAnimal(newcomer, Balancer().GetSortedByUsageAnimalsInRoom().front());
  }
}

// ---- Placing ----

TEST_F(RosterTest, CreaturesStandWhereTheyWere) {
  struct Case {
    AnimalTypes type;
    AnimalLifeTypes lifeType;
    Vec3 saved, expected;
  };
  // Saved places are brought back into the room: height is dropped, x ends 1 before the wall (11.5
  // becomes 11 with the wall at 12), and depth is held between -4 and 0. For an egg the limit is
  // nearer, so 3 becomes -2 instead of 0.
  for (const Case& c : {Case{StrawberryCat, AnimalLifeTypes::Adult, {3, 9, 1.5f}, {3, 0, 0}},
                        {AppleBear, AnimalLifeTypes::Adult, {11.5f, 0, -9}, {11, 0, -4}},
                        {LemonRabbit, AnimalLifeTypes::Egg, {5, 0, 3}, {5, 0, -2}}}) {
    Own({c.type}, c.lifeType);
    Records().SaveAnimalPosition(c.type, c.saved);
    StartRoom();
    ASSERT_TRUE(roster->SpawnExistingAnimal(c.type, false, true, 1));
    const Component* placed = roster->FindAnimalByType(c.type);
    // Grown creatures and eggs are kept in separate lists, so the egg is found only by the second
    // search.
    if (!placed) placed = roster->FindBabyAnimalByType(c.type);
    ASSERT_TRUE(placed);
    EXPECT_LT(Distance(placed->Position(), {c.expected.x, c.expected.z / 2.7475f, c.expected.z}), 0.001f) << EnumName(c.type);
  }
  EXPECT_FALSE(roster->SpawnExistingAnimal(StrawberryCat, true, true, 1)) << "it is there";
  EXPECT_FALSE(roster->SpawnExistingAnimal(FigElephant, true, true, 1)) << "the player has none";

  // The restarted order makes the next three count from the left wall. The room is 22 wide and
  // admits 11, which fits steps of 2: the third stands at -10 + 3 * 2 = -4.
  roster->ResetSpawnedAnimalOrder();                         // who stood beyond the room's end is spread over it
  Enter(RoomID::Main, 11);
  Own({OrangeFox, CherryPanda, KiwiKoala});
  StartRoom();
  for (AnimalTypes type : {OrangeFox, CherryPanda, KiwiKoala}) {
    Records().SaveAnimalPosition(type, {40, 0, 0});
    roster->SpawnExistingAnimal(type, false, true, 0);
  }
  EXPECT_LT(Distance(roster->FindAnimalByType(KiwiKoala)->Position(), {-4, 0, 0}), 0.001f);
}

TEST_F(RosterTest, TheRoomsCreaturesCanBePlacedAnew) {
  room->RoomWidthLeftWithoutExt = 18;
  Own({StrawberryCat, AppleBear, LemonRabbit, BlueberryMouse, OrangeFox, CherryPanda, KiwiKoala});
  StartRoom();
  roster->SpawnAdult(AppleBear, {0, 0, 0});                  // it is there: nobody else loses a place by that
  Balancer().SpawnRoomAnimals();
  std::vector<float> places;
  for (AnimalTypes type : Balancer().AnimalsInRoom()) places.push_back(roster->FindAnimalByType(type)->Position().x);
  // AppleBear, second in the list, stays at 0, and LemonRabbit behind it still gets -12, the place
  // that follows -14. A creature that is already there must not use up a prepared place.
  EXPECT_EQ(std::vector(places.begin(), places.begin() + 5), (std::vector<float>{-14, 0, -12, 9, 7}));
  EXPECT_GT(places[6], places[5] + 3) << "the rest is spread over the room";
}

TEST_F(RosterTest, NoEggHidesAnother) {
  constexpr float EGG_WIDTH = 1.6f;
  constexpr size_t NOT_SOLD = 12;              // may all wait at once: the hen's six, three from the food street, portal, door and shell
  EXPECT_GE(roster->eggPositions->positions.size(), NOT_SOLD);
  // Both lists may contain the very same spot, but two different spots closer than an egg's width
  // would let eggs overlap. Spots at 4 and 5, for example, would fail with a gap of 1.
  for (float special : roster->SpecialSpawnPositions().positions)
    for (float x : roster->eggPositions->positions) EXPECT_TRUE(x == special || std::abs(x - special) >= EGG_WIDTH) << special << " and " << x;
}

TEST_F(RosterTest, EggsAreLaidOnTheFirstFreeSpot) {
  const std::vector<float>& spots = roster->eggPositions->positions;
  ASSERT_GE(spots.size(), 5u);
  roster->InitFirstAnimal();
  // The second call must change nothing, or the counter would stand at 2 and the first creature
  // would exist twice.
  roster->InitFirstAnimal();
  EXPECT_EQ(PlayerDataManager::Instance().GlobalAnimalId, 1);
  roster->SpawnExistingAnimal(StrawberryCat, false, true, 0);
  EXPECT_EQ(roster->FindBabyAnimalByType(StrawberryCat)->Position().x, spots[0]);

  auto* locked = SceneObject::Create("Locked")->Add<LockedEggController>();
  locked->SetEnabled(false);
  // The locked egg lies 0.9 beside the second spot, less than the 1.6 an egg is wide, so that spot
  // counts as taken and AppleBear moves on to the third.
  locked->SetPosition({spots[1] - 0.9f, 0, 0});
  roster->LockedNewborns().push_back(locked);
  roster->SpawnNewAnimal(AppleBear, false, CameraMoveTypesOnSpawn::None);
  EXPECT_EQ(roster->FindBabyAnimalByType(AppleBear)->Position().x, spots[2]);
  EXPECT_EQ(Records().GetAnimalData(AppleBear)->SpawnId, 1);
  // The spot is asked for before the spawn, since afterwards it is taken and the answer would
  // differ.
  const float special = roster->GetEggXPos(true);
  EXPECT_TRUE(Contains(roster->SpecialSpawnPositions().positions, special));
  roster->SpawnNewAnimal(BlackberrySheep, true, CameraMoveTypesOnSpawn::None);
  EXPECT_EQ(roster->FindBabyAnimalByType(BlackberrySheep)->Position().x, special);
  EXPECT_EQ(Records().GetAnimalData(BlackberrySheep)->SpawnId, 18);

  int next = int(LemonRabbit);
  // Spots 0 and 2 hold eggs and 1 is blocked, so filling starts at 3. With the special egg there
  // are now as many babies as spots: for 12 spots, 3 + 9 = 12.
  for (size_t i = 3; i < spots.size(); ++i) roster->SpawnNewAnimal(AnimalTypes(next++), false, CameraMoveTypesOnSpawn::None);
  EXPECT_EQ(roster->GetEggXPos(false), 0) << "all taken";
  const AnimalBabyBehaviour* gone = roster->FindBabyAnimalByType(AppleBear);
  // Nobody tells the roster about the destruction; search and count must both notice it by
  // themselves. The pointer must not be used from here on.
  gone->Object()->DestroyNow();
  EXPECT_EQ(roster->FindBabyAnimalByType(AppleBear), nullptr);
  EXPECT_EQ(roster->SpawnedBabyAnimalsCount(), int(spots.size()) - 1);
}

// ---- Coming and going ----

TEST_F(RosterTest, CreaturesComeWhenTheyAreCalled) {
  Own({StrawberryCat, AppleBear, LemonRabbit});
  Own({OrangeFox}, AnimalLifeTypes::Newborn);
  Enter(RoomID::Main, 2);
  PutToBed(LemonRabbit, BedType::Shell);
  for (AnimalTypes type : StartRoom()) roster->SpawnExistingAnimal(type, false, true, 0);
  // This makes AppleBear the one whose last use is longest ago, and so the one who has to go when
  // LemonRabbit is called into the full room.
  Balancer().UpdateAnimalUse(StrawberryCat);

  EXPECT_TRUE(roster->MoveAnimalOnscreen(LemonRabbit, true));
  EXPECT_EQ(Balancer().AnimalsInRoom(), (Types{StrawberryCat, LemonRabbit})) << "in place of whom the player had to do with least lately";
  EXPECT_FALSE(roster->FindAnimalByType(AppleBear));
  EXPECT_FALSE(BedDataManager::Instance().IsAnimalSleepingAnywhere(LemonRabbit));
  const AnimalBehaviour* rabbit = roster->FindAnimalByType(LemonRabbit);
  EXPECT_EQ(rabbit->State(), AnimalState::Teleported);
  // It appears 3 above the floor, whose height at depth -1 is -1 / 2.7475.
  EXPECT_LT(Distance(rabbit->Position(), {0, 3 - 1 / 2.7475f, -1}), 0.001f);

  // A target beyond the room is cut to the wall itself, 12, without the margin of 1 that saved
  // places get.
  EXPECT_TRUE(roster->MoveAnimalOnscreen(StrawberryCat, {99, 0, -2}, false));
  EXPECT_EQ(roster->FindAnimalByType(StrawberryCat)->Position().x, 12);
  EXPECT_FALSE(roster->MoveAnimalOnscreen(OrangeFox, false)) << "too young";
  EXPECT_FALSE(roster->MoveAnimalOnscreen(FigElephant, false));
}

TEST_F(RosterTest, EveryTwoMinutesSomebodyOutOfViewIsReplaced) {
  Own({StrawberryCat, AppleBear, LemonRabbit, OrangeFox});
  Enter(RoomID::Main, 3);
  for (AnimalTypes type : StartRoom()) roster->SpawnExistingAnimal(type, false, true, 0);
  for (const Ref<AnimalBehaviour>& animal : roster->Animals()) animal->SetEnabled(true);
  // Of four for 3 places the last two come, and the one place for others goes to StrawberryCat at
  // the front, so AppleBear is left over.
  ASSERT_FALSE(roster->FindAnimalByType(AppleBear));
  Balancer().UpdateAnimalUse(LemonRabbit);
  // Runs in each frame, also after a replacement, when the type may no longer be found; hence the
  // check for null.
  auto hold = [&](AnimalTypes type, float x) {               // they don't walk away
    if (AnimalBehaviour* animal = roster->FindAnimalByType(type)) animal->SetPosition({x, 0, 0});
  };
  roster->TryBeginAnimalReplacement();
  Run(121, [&] { for (AnimalTypes type : {StrawberryCat, OrangeFox, LemonRabbit}) hold(type, 0); });
  EXPECT_FALSE(roster->FindAnimalByType(AppleBear)) << "all are seen";
  // Now two are out of view. LemonRabbit was used after OrangeFox, so OrangeFox has to go, while
  // StrawberryCat is kept by being seen.
  Run(120, [&] {
    hold(StrawberryCat, 0);
    hold(OrangeFox, -11);
    hold(LemonRabbit, 11);
  });
  EXPECT_FALSE(roster->FindAnimalByType(OrangeFox));
  ASSERT_TRUE(roster->FindAnimalByType(AppleBear));
  EXPECT_EQ(roster->SpawnedAnimalCount(), 3);
}

TEST_F(RosterTest, LeavesTrashByTimeAndNumber) {
  struct Case {
    int animals;
    double minutes;
    int trash;
  };
  // Trash grows more slowly than time: three creatures leave 9 in 15 minutes and 10 in 60. Short
  // absences leave none, and neither does a negative time, as after a clock set back. The function
  // takes seconds, so 20 minutes go in as 1200.
  for (const Case& c : {Case{4, 20, 12}, {4, 4, 0}, {1, 120, 5}, {0, 600, 0}, {2, 60, 8}, {3, 15, 9}, {3, 60, 10}, {5, -60, 0}})
    EXPECT_EQ(AnimalsManager::GetTrashCount(c.animals, c.minutes * 60), c.trash) << c.animals << " in " << c.minutes;
}

}  // namespace
