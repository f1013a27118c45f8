/*
 * Checks how creature records are saved, read back and taken over from older keys, and how long
 * eggs need to hatch. Most tests put raw values into the save, let a new AnimalDataManager read
 * them and look at what it made of them. The manager loads and converts while it is being created,
 * so the values must be there before Restart() or the first Instance(). IsAnimalDataConverted
 * marks the takeover as done; SetUp() clears it with the rest of the save, so a test that wants no
 * takeover sets it itself.
 */
#include <gtest/gtest.h>
#include "engine/data/preferences.h"
#include "game/frame/progress/animal_data_manager.h"
#include "game/frame/progress/christmas_event_data_manager.h"
#include "game/frame/progress/egg_spawn_times_data.h"
#include "sdk/save/saved_data.h"
#include "tests/unit/engine_data/temporary_folder.h"
#include "tests/unit/quiet_log.h"

namespace {

using enum AnimalTypes;

class RecordsTest : public testing::Test {
 protected:
  // The save is cleared before the singletons are reset, so a manager created afterwards finds
  // nothing of the test before.
  void SetUp() override {
    Files::SetContentFolder("content");
    SavedData::Init();
    SavedData::Clear();
    LazySingles::ResetAll();
  }
  /// What the next start of the program makes of the save.
  static AnimalDataManager& Restart() {
    // Treat references from before this call as invalid: the tests go on with the returned one or
    // ask Instance() again.
    LazySingles::ResetAll();
    return AnimalDataManager::Instance();
  }

  QuietLog quiet;
  TemporaryFolder folder;
};

TEST_F(RecordsTest, AreSavedInTheirOldForm) {
  AnimalDataManager& records = Restart();
  // The mark is set even when there was nothing to take over.
  EXPECT_EQ(SavedData::GetInt("IsAnimalDataConverted"), 1);
  AnimalData pig(4, MangoPig, AnimalLifeTypes::Newborn);
  pig.EggStartTime = "2026-12-24T10:00:00.0000000+01:00";
  records.AddNewAnimalData(MangoPig, pig);
  records.SetAnimalBabyState(MangoPig, AnimalBabyState::ShowAffection);
  // Compared as exact text, because the order of the fields, enums written as numbers (MangoPig is
  // 11, ShowAffection is 3) and null for a time that was not set all belong to the form of the
  // save.
  EXPECT_EQ(SavedData::GetJSON("MangoPigData"),
            R"({"SpawnId":4,"Type":11,"LifeType":1,"BabyLifeType":-1,"HatchCounter":0,"FeedToGrowCounter":0,"BabyState":3,"BabyStatus":1,"IsEggPlaced":false,)"
            R"("HasAdultAppeared":false,"EggStartTime":"2026-12-24T10:00:00.0000000+01:00","EggHatchTime":null,"SkipMinutes":0})");

  // Coordinates are saved as text with two decimals, so -3.456 becomes -3.46. The height is not
  // kept: 1 goes in and 0 comes back.
  records.SaveAnimalPosition(MangoPig, {-3.456f, 1, -2});
  EXPECT_EQ(SavedData::GetString("MangoPigx"), "-3.46");
  SavedData::SetString("MangoPigz", "-1,5");                 // as some countries wrote it
  Vec3 position;
  ASSERT_TRUE(Restart().TryGetSavedAnimalPosition(MangoPig, position));
  EXPECT_EQ(position, Vec3(-3.46f, 0, -1.5f));
  AnimalDataManager::Instance().RemoveAnimalPosition(MangoPig);
  EXPECT_FALSE(Restart().TryGetSavedAnimalPosition(MangoPig, position));
}

TEST_F(RecordsTest, OneThatIsDamagedLeavesTheOthersAlone) {
  // Marks the takeover as done, so the records below are read just as they stand.
  SavedData::SetInt("IsAnimalDataConverted", 1);
  SavedData::SetJSON("GrapeDogData", R"({"LifeType":3,"Type":5})");        // what is missing keeps its start value
  SavedData::SetJSON("AppleBearData", R"({"LifeType":3,"Ty)");
  SavedData::SetJSON("PlumFoxData", R"({"LifeType":-1,"Type":14})");       // taken back by a developer
  SavedData::SetJSON("KiwiKoalaData", "null");
  // GrapeDog alone counts as unlocked. A text that breaks off, a life type of -1 and a JSON null
  // give no creature, and none of them stops the others from loading.
  AnimalDataManager& records = Restart();
  EXPECT_EQ(records.GetUnlockedAnimals(), std::vector{GrapeDog});
  EXPECT_EQ(records.GetAnimalData(GrapeDog)->BabyState, AnimalBabyState::CanInteract);
  EXPECT_EQ(records.GetAnimalData(GrapeDog)->Type, GrapeDog) << "its key says who it is";
  EXPECT_EQ(records.GetAnimalData(AppleBear), nullptr);
  EXPECT_FALSE(records.AnimalExists(PlumFox));
  EXPECT_EQ(SavedData::GetJSON("AppleBearData"), R"({"LifeType":3,"Ty)") << "until there is a new one";

  records.AddNewAnimalData(AppleBear, {0, AppleBear, AnimalLifeTypes::Adult});
  EXPECT_EQ(records.GetUnlockedAnimals(), (std::vector{GrapeDog, AppleBear})) << "in the order in which they came";
  // The order of arrival is not saved: AppleBear was added last but comes first after a restart.
  EXPECT_EQ(Restart().GetUnlockedAnimals(), (std::vector{AppleBear, GrapeDog}));
}

TEST_F(RecordsTest, AreTakenOverFromOlderVersionsOnce) {
  // In the old form the life type is saved under the creature's name and its number under the name
  // with Number added. The other values have that number in their keys, so 4 leads from GrapeDog
  // to babyState4.
  SavedData::SetInt("GrapeDog", 3);
  SavedData::SetInt("GrapeDogNumber", 4);
  SavedData::SetInt("animalId 4_first_time_appear", 1);
  SavedData::SetInt("babyState4", 9);
  SavedData::SetInt("AppleBear", 1);
  SavedData::SetInt("AppleBearNumber", 1);
  SavedData::SetString("babyType1", "Newborn");
  SavedData::SetInt("feedToGrowCounter1", 2);
  SavedData::SetInt("babyState1", 2);
  SavedData::SetInt("PlumFox", 0);
  SavedData::SetInt("PlumFoxNumber", 2);
  // The baby type may be a word, as for the bear, or a number in a text, as here; both become
  // Newborn. A word that is no life type, like the elephant's, becomes None.
  SavedData::SetString("babyType2", "1");
  SavedData::SetInt("EggHatching2", 1);
  // The two times are half an hour apart, which is the 1800 s expected below.
  SavedData::SetString("EggStart2", "2020-03-01T10:00:00.0000000");
  SavedData::SetString("Egg2", "2020-03-01T10:30:00.0000000");
  SavedData::SetInt("FigElephant", 0);
  SavedData::SetInt("FigElephantNumber", 3);
  SavedData::SetString("babyType3", "nobody");
  AnimalDataManager& records = Restart();

  const AnimalData dog = *records.GetAnimalData(GrapeDog), bear = *records.GetAnimalData(AppleBear), fox = *records.GetAnimalData(PlumFox);
  EXPECT_EQ(dog.SpawnId, 4);
  EXPECT_EQ(dog.LifeType, AnimalLifeTypes::Adult);
  EXPECT_EQ(dog.BabyStatus, AnimalBabyStatus::Idle);
  EXPECT_TRUE(dog.HasAdultAppeared);
  // The dog had no old egg times, so its start becomes the earliest date and not null.
  EXPECT_EQ(dog.EggStartTime, "0001-01-01T00:00:00.0000000");
  EXPECT_EQ(bear.BabyLifeType, AnimalLifeTypes::Newborn);
  EXPECT_EQ(bear.FeedToGrowCounter, 2);
  EXPECT_EQ(bear.BabyState, AnimalBabyState::CanGrow);
  EXPECT_EQ(fox.BabyLifeType, AnimalLifeTypes::Newborn);
  EXPECT_TRUE(fox.IsEggPlaced);
  DateTime start, end;
  int skipped = 0;
  EXPECT_TRUE(records.TryGetAnimalStartAndEndEggTimes(PlumFox, start, end, skipped));
  EXPECT_EQ((end - start).TotalSeconds(), 1800);
  EXPECT_EQ(records.GetAnimalData(FigElephant)->BabyLifeType, AnimalLifeTypes::None);

  EXPECT_EQ(SavedData::GetInt("GrapeDog"), 3) << "old keys stay";
  // Written in the old form after the takeover: if the old keys were read again, BananaCat would
  // exist after the restart.
  SavedData::SetInt("BananaCat", 3);
  EXPECT_FALSE(Restart().AnimalExists(BananaCat)) << "but are never asked again";
  EXPECT_TRUE(Restart().AnimalExists(GrapeDog)) << "what made no sense is not taken over";
}

TEST_F(RecordsTest, AreTakenOverFromBeforeThereWereSaveFiles) {
  Preferences::Set("GrapeDog", "3");
  Preferences::Set("GrapeDogNumber", "4");
  // Init() has to run again, because it brings the preferences into the save and the call in
  // SetUp() came before these values existed.
  SavedData::Init();
  EXPECT_EQ(AnimalDataManager::Instance().GetUnlockedAnimals(), std::vector{GrapeDog});
}

TEST_F(RecordsTest, EggsNeedAUnitEach) {
  AnimalDataManager& records = Restart();
  records.AddNewAnimalData(PlumFox, {0, PlumFox, AnimalLifeTypes::Egg});
  records.SaveAnimalPosition(PlumFox, {2, 0, 0});
  // The egg lies at 2. A place at 2.99 is less than a unit away and taken, one at 3 is exactly a
  // unit away and free. Life types that are not in the list don't block a place, so an egg is no
  // obstacle when asked about adults.
  EXPECT_TRUE(records.IsAnimalPositionOccupied(2.99f, {AnimalLifeTypes::Egg, AnimalLifeTypes::Newborn}));
  EXPECT_FALSE(records.IsAnimalPositionOccupied(3, {AnimalLifeTypes::Egg}));
  EXPECT_FALSE(records.IsAnimalPositionOccupied(2, {AnimalLifeTypes::Adult}));
}

TEST_F(RecordsTest, EggsHatchByTheirNumberOrKind) {
  struct Case {
    AnimalTypes type;
    int id;
    float seconds;
  };
  ChristmasEventDataManager::Instance().SetEventAnimalType(FigElephant);
  // One minute before the event ends. Its animal hatches in 0 s now and needs 4 s as soon as the
  // date is 9 January.
  WallClock::Set(*DateTime::From(2022, 1, 8, 23, 59));
  // AppleBear shows that the number matters: 1800 s with number 2, but LONGEST with 500.
  for (const Case& c : {Case{StrawberryCat, 0, 4}, {AppleBear, 2, 1800}, {AppleBear, 500, EggSpawnTimesData::LONGEST}, {BlackberrySheep, 0, 3600}, {PeachMouse, 9, 3600}, {FigElephant, 0, 0}})
    EXPECT_EQ(EggSpawnTimesData::GetHatchTime(c.type, c.id), c.seconds) << EnumName(c.type);
  WallClock::Set(*DateTime::From(2022, 1, 9));
  EXPECT_EQ(EggSpawnTimesData::GetHatchTime(FigElephant, 0), 4) << "the event is over";
  // The fixture has no TearDown() to do this. A failed EXPECT doesn't leave the test, so the line
  // is reached in that case too.
  WallClock::UseReal();
}

}  // namespace
