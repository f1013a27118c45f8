/*
 * Takes creatures through whole naps on simulated frames: they are released over a bed or walk
 * into it, jump, lie down, sleep for a time and step out again. The wall clock is set to a fixed
 * morning and moved by the helpers, so saved times can be compared as text. Records are planted
 * and read back as JSON, one per bed type; they have to be in place before the bed and its
 * creatures are brought together.
 */
#include "game/creatures/beds/bed_behaviour.h"
#include "game/frame/util/cool_down_timer.h"
#include "game/frame/util/timer.h"
#include "tests/unit/room_fixture.h"

namespace {

using enum AnimalTypes;

class BedTest : public RoomTest {
 protected:
  void SetUp() override {
    RoomTest::SetUp();
    WallClock::Set(*DateTime::From(2026, 12, 24, 10));
  }
  // The real clock comes back last, so the room is still taken down on the test's own time and
  // later tests don't inherit it.
  void TearDown() override {
    RoomTest::TearDown();
    WallClock::UseReal();
  }

  BedBehaviour* AddBed(const char* name, float x = 0) {
    BedBehaviour* bed = Template(std::string("beds/") + name).Instantiate<BedBehaviour>(nullptr, {x, 4 / 2.7475f, 4});
    bed->Init();
    return bed;
  }
  void Live(float seconds) {
    // Run moves the frames and the callback moves the wall clock by a sixtieth of a second, so
    // naps, which are saved as dates, keep pace with the movement.
    Run(seconds, [] { WallClock::Advance(1 / 60.0); });
  }
  bool LiveUntil(float seconds, const std::function<bool()>& condition) {
    // The condition is checked before each tenth of a second, so one that already holds costs no
    // time. The last check below counts what came true in the final step.
    for (; seconds > 0 && !condition(); seconds -= 0.1f) Live(0.1f);
    return condition();
  }
  /// As after a restart: all objects are new, and what was saved is read again.
  void Restart(double secondsAway) {
    Stage::Reset();
    LazySingles::ResetAll();
    // The clock moves last: whatever is created afterwards sees the time after the absence.
    WallClock::Advance(secondsAway);
  }
  static void Save(BedType type, const std::string& json) {
    SavedData::SetJSON(BedDataManager::GetBedDataKey(type), json);
    // Without the reset the manager could go on with records it had read before. It drops all bed
    // types at once, so one call also makes earlier direct writes to SavedData count.
    BedDataManager::Reset();
  }
  static std::string Saved(BedType type) { return SavedData::GetJSON(BedDataManager::GetBedDataKey(type)); }
  // Equipped means lying in the bed. State() is no substitute, since it is InBed from the start of
  // the jump.
  static bool Sleeps(const AnimalBehaviour* animal) { return animal->animalBedState == AnimalBedState::Equipped; }
};

TEST_F(BedTest, SleepGrowsWithTheNumberOfCreatures) {
  // None and three creatures both give 10 seconds. After that it grows faster than the number:
  // from 4 to 10 creatures adds 90 seconds, 15 for each, and from 10 to 22 adds 380, about 32 for
  // each.
  for (auto [animals, seconds] : {std::pair{0, 10}, {3, 10}, {4, 20}, {10, 110}, {22, 490}}) EXPECT_EQ(BedBehaviour::SleepTimeAmong(animals), seconds);
}

TEST_F(BedTest, JumpsInSleepsAndLeavesTheBedAloneForAMinute) {
  BedBehaviour* bed = AddBed("JungleBed");
  AnimalBehaviour* cat = Add(StrawberryCat, 1, 0);
  SceneObject* home = cat->Object()->Parent();
  bed->AnimalReleased(cat, nullptr);
  EXPECT_EQ(cat->State(), AnimalState::InBed);
  EXPECT_FALSE(BedDataManager::Instance().IsAnimalSleepingAnywhere(StrawberryCat)) << "not before it lies down";

  ASSERT_TRUE(LiveUntil(2, [&] { return Sleeps(cat); }));
  EXPECT_LT(Distance(cat->Position(), bed->animalPositions[0]->Position()), 0.01f);
  EXPECT_TRUE(bed->timers[0]->IsShowing());
  // The text stops at the tens of seconds, because the jump may take up to two seconds and any
  // second from 0 to 9 has to fit.
  EXPECT_TRUE(Saved(BedType::JungleBed).starts_with(R"({"Seats":[{"AnimalType":1,"IsActive":true,"IsSelfEquiped":false,"SleepStartTime":"2026-12-24T10:00:0)"))
      << Saved(BedType::JungleBed);

  AnimalBehaviour* bear = Add(AppleBear, -1, 0);
  bed->AnimalReleased(bear, nullptr);
  EXPECT_NE(bear->State(), AnimalState::InBed) << "the bed is full";

  // A nap lasts 10 seconds here, so the cat still sleeps after 9.5. The three seconds that follow
  // cover the rest of it and the way out.
  Live(9.5f);
  EXPECT_TRUE(Sleeps(cat));
  ASSERT_TRUE(LiveUntil(3, [&] { return cat->animalBedState == AnimalBedState::Empty; }));
  EXPECT_EQ(cat->State(), AnimalState::Walking);
  // Getting up has to undo what lying down changed: a creature left under another parent,
  // kinematic or as a trigger would no longer move and collide like the others.
  EXPECT_EQ(cat->Object()->Parent(), home);
  EXPECT_FALSE(cat->rb->isKinematic || cat->sphereCollider->isTrigger);
  EXPECT_NEAR(cat->Position().z, bed->disembarkZPos, 0.1f);
  EXPECT_FALSE(bed->timers[0]->IsShowing());
  EXPECT_FALSE(BedDataManager::Instance().IsAnimalSleepingAnywhere(StrawberryCat));

  // The minute counts from leaving the bed, not from lying down: after 55 seconds it still runs,
  // after 55 + 6 = 61 it is over.
  Live(55);
  EXPECT_FALSE(cat->coolDownTimer->IsCoolDownCompleteForObject(bed->Object()));
  Live(6);
  EXPECT_TRUE(cat->coolDownTimer->IsCoolDownCompleteForObject(bed->Object()));
}

TEST_F(BedTest, TakesWhomThePlayerDropsOnIt) {
  BedBehaviour* bed = AddBed("Pineapple");
  AnimalBehaviour* cat = Add(StrawberryCat, 3, 0);
  cat->coolDownTimer->StartTimer(bed->Object(), 60);       // it has just slept there; picked up, it goes back at once
  const Vec3 held(3, 0.8f, 0), onBed(0.3f, 2.6f, 0);
  Run(0.2f);
  // Frames run between press, move and lift, so that each touch is taken up before the next one
  // replaces it.
  Press(held);
  Run(0.2f);
  ASSERT_EQ(cat->State(), AnimalState::Dragging);
  Move(onBed);
  Run(0.5f);
  Lift(onBed);
  Run(0.1f);
  EXPECT_EQ(cat->State(), AnimalState::InBed);
  ASSERT_TRUE(LiveUntil(2, [&] { return Sleeps(cat); }));

  // A sleeper isn't picked up.
  Press(cat->Position() + Vec3(0, 0.5f, 0));
  Run(0.2f);
  EXPECT_TRUE(Sleeps(cat) && !bed->BedIsEmpty());
}

TEST_F(BedTest, CreaturesWalkIntoItUnlessTheyWereThrown) {
  BedBehaviour* bed = AddBed("Hammock");
  AnimalBehaviour* cat = Add(StrawberryCat, 0, 0);
  // The same trigger call is made twice and only interact_type differs, so the refusal can come
  // from nothing but the throw.
  cat->interact_type = InteractionTypes::StrongSwipe;
  bed->TriggerEntered(cat->sphereCollider.Get());
  EXPECT_NE(cat->State(), AnimalState::InBed);

  cat->interact_type = InteractionTypes::None;
  bed->TriggerEntered(cat->sphereCollider.Get());
  Run(0.2f);
  EXPECT_NEAR(Height(cat), 0, 0.05f) << "it squats first";
  ASSERT_TRUE(LiveUntil(3, [&] { return Sleeps(cat); }));
  // Walking in is saved as IsSelfEquiped; a creature released over the bed gets false, as the
  // JungleBed record above shows.
  EXPECT_TRUE(BedDataManager::Instance().GetSeat(BedType::Hammock, 0)->IsSelfEquiped);
}

TEST_F(BedTest, SleepsOnAfterARestart) {
  // Both naps last from 10:00 to 10:02. The percent sign is replaced by the first sleeper's type:
  // 1 is the cat, 2 the bear, and 3 is a creature that isn't in the room.
  const std::string sleepers = R"({"Seats":[{"AnimalType":%,"IsActive":true,"IsSelfEquiped":false,"SleepStartTime":"2026-12-24T10:00:00.0000000","SleepEndTime":"2026-12-24T10:02:00.0000000"},)"
                               R"({"AnimalType":2,"IsActive":true,"IsSelfEquiped":true,"SleepStartTime":"2026-12-24T10:00:00.0000000","SleepEndTime":"2026-12-24T10:02:00.0000000"}]})";
  // After 30 seconds 120 - 30 = 90 are left. With the clock at 9:00 the saved end is 3720 seconds
  // away, but no more than the nap's full 120 may remain. secondsLeft is looked at only if the
  // second one sleeps.
  struct {
    const char* what;
    const char* firstSleeper;
    double secondsAway;
    bool firstSleeps, secondSleeps;
    double secondsLeft;
  } cases[] = {
      {"both have time left", "1", 30, true, true, 90},
      {"both have slept enough", "1", 130, false, false, 0},
      {"the first one is gone, the second sleeps on", "3", 30, false, true, 90},
      {"the clock was set back by an hour", "1", -3600, true, true, 120},
  };
  for (const auto& now : cases) {
    SCOPED_TRACE(now.what);
    Restart(0);
    // Set from the fixed date and not advanced, because the case before has moved the clock.
    WallClock::Set(DateTime::From(2026, 12, 24, 10)->AddSeconds(now.secondsAway));
    std::string text = sleepers;
    Save(BedType::Hammock, text.replace(text.find('%'), 1, now.firstSleeper));
    BedBehaviour* bed = AddBed("Hammock");
    AnimalBehaviour* cat = Add(StrawberryCat, 1, 0);
    AnimalBehaviour* bear = Add(AppleBear, -1, 0);
    // Called once both creatures are there, since it matches the records with those in the room; a
    // seat whose creature isn't found is freed.
    bed->TryInitBedWithAnimal();

    EXPECT_EQ(Sleeps(cat), now.firstSleeps);
    EXPECT_EQ(Sleeps(bear), now.secondSleeps);
    EXPECT_EQ(BedDataManager::Instance().GetSeat(BedType::Hammock, 0)->IsActive, now.firstSleeps);
    EXPECT_EQ(BedDataManager::Instance().GetSeat(BedType::Hammock, 1)->IsActive, now.secondSleeps);
    if (now.secondSleeps) {
      EXPECT_LT(Distance(bear->Position(), bed->animalPositions[1]->Position()), 0.01f) << "it lies there at once";
      EXPECT_NEAR((bed->timers[1]->TargetTime() - DateTime::Now()).TotalSeconds(), now.secondsLeft, 0.01);
    } else {
      EXPECT_FALSE(bear->coolDownTimer->IsCoolDownCompleteForObject(bed->Object())) << "it has just slept";
      EXPECT_TRUE(bear->selfSleep);
    }
  }
}

TEST_F(BedTest, DamagedRecordsHarmNobodyElse) {
  // One record breaks off in the middle, the next has a date that can't be read and no end. Both
  // are written directly; the Save below resets the manager, so all three are read together.
  SavedData::SetJSON("JungleBedData", "{\"Seats\":[{");
  SavedData::SetJSON("HammockData", R"({"Seats":[{"AnimalType":1,"IsActive":true,"SleepStartTime":"yesterday","SleepEndTime":null}]})");
  Save(BedType::Pineapple, R"({"Seats":[{"AnimalType":2,"IsActive":true}]})");
  EXPECT_TRUE(BedDataManager::Instance().IsAnimalSleepingAnywhere(AppleBear));
  EXPECT_EQ(BedDataManager::Instance().GetBedData(BedType::JungleBed)->Seats.size(), 1u);

  BedBehaviour* hammock = AddBed("Hammock");
  AnimalBehaviour* cat = Add(StrawberryCat, 0, 0);
  AnimalBehaviour* bear = Add(AppleBear, 0, 0);
  hammock->TryInitBedWithAnimal();
  // Without a usable end the cat isn't kept in bed: its seat is free again and it can be released
  // there below.
  EXPECT_FALSE(BedDataManager::Instance().IsAnimalSleepingAnywhere(StrawberryCat));
  // The record knows one seat, the bed has two.
  hammock->AnimalReleased(cat, nullptr);
  hammock->AnimalReleased(bear, nullptr);
  ASSERT_TRUE(LiveUntil(3, [&] { return Sleeps(cat) && Sleeps(bear); }));
  EXPECT_EQ(BedDataManager::Instance().GetBedData(BedType::Hammock)->Seats.size(), 2u);
}

TEST_F(BedTest, ASleeperThatIsTakenAwayFreesItsSeat) {
  BedBehaviour* bed = AddBed("CrownBed");
  AnimalBehaviour* cat = Add(StrawberryCat, 0, 0);
  bed->AnimalReleased(cat, nullptr);
  ASSERT_TRUE(LiveUntil(3, [&] { return Sleeps(cat); }));
  // Nothing tells the bed that the cat is gone, so it has to notice within the next frames and
  // free both the timer and the saved seat.
  cat->Object()->Destroy();
  Live(0.1f);
  EXPECT_TRUE(bed->BedIsEmpty());
  EXPECT_FALSE(bed->timers[0]->IsShowing());
  EXPECT_FALSE(BedDataManager::Instance().IsAnimalSleepingAnywhere(StrawberryCat));
}

TEST_F(BedTest, SleepersCanBeCalledAway) {
  // A missing IsActive reads as false, so the bear is named in a seat but doesn't sleep. No bed
  // stands in the room: the manager wakes creatures on the records alone.
  Save(BedType::ElephantBed, R"({"Seats":[{"AnimalType":2},{"AnimalType":1,"IsActive":true}]})");
  EXPECT_FALSE(BedDataManager::Instance().TryWakeAnimal(AppleBear)) << "it has left its seat";
  EXPECT_TRUE(BedDataManager::Instance().TryWakeAnimal(StrawberryCat));
  EXPECT_FALSE(BedDataManager::Instance().IsAnimalSleepingAnywhere(StrawberryCat));
  // Waking sets the end to the present moment, while the start stays null because the record had
  // none.
  EXPECT_NE(Saved(BedType::ElephantBed).find(R"("IsActive":false,"IsSelfEquiped":false,"SleepStartTime":null,"SleepEndTime":"2026-12-24T10:00:00)"), std::string::npos);
}

}  // namespace
