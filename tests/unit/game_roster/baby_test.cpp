/*
 * Drives a GrapeDog's baby behaviour from egg through newborn to adult and checks both the
 * creature and the record it leaves behind. The fixture fixes the date and stores an egg record;
 * Enter() builds the creature from that record, so calling it again stands for coming back to the
 * room. Run() plays the scene, while WallClock::Advance() moves the date that the egg's timer is
 * measured against. What has to outlast a visit must be in the record, because Enter() throws the
 * old object away.
 */
#include "game/creatures/baby/animal_baby_behaviour.h"
#include "game/creatures/talk/mind_bubble.h"
#include "game/frame/progress/temp_data_manager.h"
#include "game/frame/util/timer.h"
#include "tests/unit/room_fixture.h"

namespace {

using enum AnimalTypes;

class BabyTest : public RoomTest {
 protected:
  // The date is fixed before a creature exists, so the egg times written on entering start from a
  // known moment and the sums in seconds come out exact.
  void SetUp() override {
    RoomTest::SetUp();
    WallClock::Set(*DateTime::From(2026, 12, 24, 10));
    AnimalDataManager::Instance().AddNewAnimalData(GrapeDog, {1, GrapeDog, AnimalLifeTypes::Egg});       // takes 600 s
  }
  // The clock and the temporary data are shared by the whole process. Without this the next test
  // would inherit the date or the TutorialMode set here.
  void TearDown() override {
    RoomTest::TearDown();
    WallClock::UseReal();
    TempDataManager::Reset();
  }
  /// As the room makes it at its start.
  AnimalBabyBehaviour* Enter() {
    // `baby` is empty on the first call and after the creature has grown up, hence the test before
    // the call.
    if (baby) baby->Object()->DestroyNow();
    // Makes the record come from the save again. A test that edits Record() directly must
    // therefore call SaveAnimalData() before Enter(), or its change is lost.
    LazySingles::ResetAll();
    baby = Template("creatures/baby").Instantiate<AnimalBabyBehaviour>();
    baby->SetAnimalData(Record());
    Run(0.05f);
    return baby.Get();
  }
  static AnimalData& Record() { return *AnimalDataManager::Instance().GetAnimalData(GrapeDog); }
  // The pause decides whether the taps count: five at 0.08 s count once, three at 0.6 s count
  // three times.
  void Tap(int times, float pause) {
    for (; times > 0; --times) {
      baby->OnTouch(nullptr);
      Run(pause);
    }
  }
  // The counter stands at 2 before the egg is built, so the single tap is the third one, which
  // hatches it.
  AnimalBabyBehaviour* EnterHatched() {
    AnimalDataManager::Instance().SetTapToHatchCounter(GrapeDog, 2);
    Enter();
    Tap(1, 0.1f);
    return baby.Get();
  }

  // Turns false by itself once the creature is destroyed, which is how a test sees that the baby
  // has gone.
  Ref<AnimalBabyBehaviour> baby;
};

TEST_F(BabyTest, TapsCrackTheEggWhateverItsTimerSays) {
  Enter();
  Tap(5, 0.08f);
  EXPECT_EQ(Record().HatchCounter, 1) << "quick ones count once";
  // The burst brought the counter to 1. Half a second later a tap counts again and makes it 2, and
  // the one after Enter() is the third.
  Run(0.5f);
  Tap(1, 0.1f);
  Enter();                                                   // cracks stay
  EXPECT_EQ(Record().HatchCounter, 2);
  EXPECT_EQ(baby->LifeType(), AnimalLifeTypes::Egg);
  Tap(1, 0.1f);
  EXPECT_EQ(baby->LifeType(), AnimalLifeTypes::Newborn);
  EXPECT_EQ(Record().BabyLifeType, AnimalLifeTypes::Newborn);
  EXPECT_TRUE(baby->newbornSpine->Object()->IsActive());
  EXPECT_FALSE(baby->eggSpine->Object()->IsActive());
}

TEST_F(BabyTest, TheTimerRunsWhileNobodyIsThere) {
  Enter();
  EXPECT_TRUE(Record().IsEggPlaced);
  EXPECT_EQ((baby->timer->TargetTime() - baby->timer->StartTime()).TotalSeconds(), 600);
  // 599 of the 600 seconds pass and the room is entered again. If entering restarted the timer,
  // the one second that follows would not be enough for CanGrow.
  WallClock::Advance(599);
  Enter();
  EXPECT_EQ(baby->State(), AnimalBabyState::CanInteract);
  WallClock::Advance(1);
  Run(0.1f);
  EXPECT_EQ(baby->State(), AnimalBabyState::CanGrow);
  EXPECT_EQ(baby->LifeType(), AnimalLifeTypes::Egg) << "it jumps until it is cracked";

  // An end 90000 s ahead is more than this egg takes, so the timer is cut back to 600 s.
  Record().EggHatchTime = DateTime::Now().AddSeconds(90000).ToText();      // eggs took longer once
  AnimalDataManager::Instance().SaveAnimalData(GrapeDog);
  Enter();
  EXPECT_EQ((baby->timer->TargetTime() - baby->timer->StartTime()).TotalSeconds(), 600);
  // A text that is no date stays in the record as it is, and the egg can still be cracked by three
  // taps.
  Record().EggHatchTime = "tomorrow";
  AnimalDataManager::Instance().SaveAnimalData(GrapeDog);
  Enter();
  EXPECT_EQ(Record().EggHatchTime, "tomorrow");
  Tap(3, 0.6f);
  EXPECT_EQ(baby->LifeType(), AnimalLifeTypes::Newborn);
}

TEST_F(BabyTest, AnEggFromTheFutureBeginsNowAndOnlyOnce) {
  Enter();
  // The egg was started in December, so in May its start lies ahead. It begins anew at the first
  // Enter() but not at the second: 590 s before it and 10 s after it make up the 600.
  WallClock::Set(*DateTime::From(2026, 5, 1, 10));
  Enter();
  WallClock::Advance(590);
  Enter();
  EXPECT_EQ(baby->State(), AnimalBabyState::CanInteract);
  WallClock::Advance(10);
  Run(0.1f);
  EXPECT_EQ(baby->State(), AnimalBabyState::CanGrow);
}

TEST_F(BabyTest, EatsAndSleepsUntilItCanGrow) {
  EnterHatched();
  EXPECT_EQ(baby->State(), AnimalBabyState::ShowAffection);
  // The loop and the lambdas read the member `baby` afresh, because Enter() in the second meal
  // replaces the creature.
  for (int meal = 1; meal <= baby->feedToGrowCount; ++meal) {
    ASSERT_TRUE(RunUntil(21, [&] { return baby->Status() == AnimalBabyStatus::Hungry; })) << meal;
    EXPECT_TRUE(baby->mindBubble->IsShowing());
    baby->OnTouch(nullptr);                                  // changes nothing
    baby->ChangeStatus(AnimalBabyStatus::Eat);
    Run(5);
    if (meal == 2) Enter();                                  // an interrupted meal goes on, and counts once
    EXPECT_EQ(baby->Status(), AnimalBabyStatus::Eat);
    // Five seconds in, the meal is already counted although it isn't over, so the creature built
    // again in mid-meal must not add another.
    EXPECT_EQ(Record().FeedToGrowCounter, meal);
    EXPECT_TRUE(baby->mindBubble->Object()->FindChild("Icon")->Find<SpriteRenderer>()->sprite);
    ASSERT_TRUE(RunUntil(8.1f, [&] { return baby->Status() == AnimalBabyStatus::Sleep; }));
  }
  ASSERT_TRUE(RunUntil(21, [&] { return baby->State() == AnimalBabyState::CanGrow; }));
  Enter();
  EXPECT_EQ(baby->State(), AnimalBabyState::CanGrow);
  EXPECT_TRUE(baby->mindBubble->CanGrowUp());
  baby->OnTouch(nullptr);
  // No frame has run since the first touch, so growing up is still under way and the second must
  // do no harm.
  baby->OnTouch(nullptr);
  Run(0.1f);
  EXPECT_FALSE(baby);
  EXPECT_EQ(Record().LifeType, AnimalLifeTypes::Adult);
  EXPECT_EQ(Record().BabyLifeType, AnimalLifeTypes::Adult);
}

TEST_F(BabyTest, OneThatWantedNothingIsHungry) {
  AnimalData& record = Record();
  record.LifeType = record.BabyLifeType = AnimalLifeTypes::Newborn;
  record.BabyState = AnimalBabyState::CanInteract;
  record.BabyStatus = AnimalBabyStatus::Idle;
  AnimalDataManager::Instance().SaveAnimalData(GrapeDog);
  Enter();
  EXPECT_EQ(baby->Status(), AnimalBabyStatus::Hungry);
  EXPECT_TRUE(baby->mindBubble->IsShowing());
}

TEST_F(BabyTest, TheFirstOneGrowsAfterOneMeal) {
  EnterHatched();
  TempDataManager::Instance().TutorialMode = true;
  ASSERT_TRUE(RunUntil(4, [&] { return baby->Status() == AnimalBabyStatus::Hungry; }));
  baby->ChangeStatus(AnimalBabyStatus::Eat);
  // The meal ends between 7.9 s and 8.2 s, and in tutorial mode this single one is enough for
  // CanGrow.
  Run(7.9f);
  EXPECT_EQ(baby->State(), AnimalBabyState::CanInteract);
  Run(0.3f);
  EXPECT_EQ(baby->State(), AnimalBabyState::CanGrow);
}

}  // namespace
