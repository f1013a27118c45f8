/*
 * Checks the animation list of the creatures against their real skeleton and table from the
 * content folder. The list hands out a controller that starts or queues animations on tracks, and
 * the tests watch the returned track entries. No stage frames are run: time passes only where a
 * test calls Update on the skeleton, so the counts of finished loops and callbacks are exact.
 */
#include <gtest/gtest.h>
#include "engine/data/files.h"
#include "engine/scene/stage.h"
#include "game/creatures/anim/animal_animations_list.h"
#include "tests/unit/quiet_log.h"

/// The creatures' own skeleton, moved on by hand.
class AnimationsTest : public testing::Test {
 protected:
  void SetUp() override {
    Files::SetContentFolder("content");
    SceneObject* object = SceneObject::Create("Creature");
    skeleton = object->Add<SkeletonRenderer>();
    skeleton->skeleton = SkeletonAsset("creature");
    list = object->Add<AnimalAnimationsList>();
    list->animationsData = TableAsset<AnimalAnimationsData>("AnimalAnimationsData");
    list->skeletonAnimation = skeleton;
    // The table and the skeleton are assigned before Init, which hands back the controller that
    // the tests play through.
    actions = list->Init();
  }
  void TearDown() override { Stage::Reset(); }
  const AnimalAnimationsData& All() const { return *list->animationsData; }

  QuietLog quiet;
  SkeletonRenderer* skeleton = nullptr;
  AnimalAnimationsList* list = nullptr;
  SpineControllerPtr actions;
};

TEST_F(AnimationsTest, EveryNameIsAnAnimationOfTheSkeleton) {
  auto check = [](std::string_view name, const SpineAni& ani) { EXPECT_TRUE(ani.refAni.Find()) << name; };
  // Visits the table's fields by reflection, so a new animation is checked without a change here.
  // A field is either one SpineAni or a pair with left and right; a field of another shape
  // wouldn't compile.
  ForEachMember(All(), [&](std::string_view name, const auto& member) {
    if constexpr (std::is_same_v<std::remove_cvref_t<decltype(member)>, SpineAni>) check(name, member);
    else check(name, member.left), check(name, member.right);
  });
}

TEST_F(AnimationsTest, TrackKeepsItsSpeedForWhatIsPlayedButNotForWhatWaits) {
  list->TrackMovement->setTimeScale(0.5f);
  TrackEntry played = actions->PlayAnimation(All().idle, true);
  TrackEntry queued = actions->AddToPlaySequence(All().walk, true);
  EXPECT_FLOAT_EQ(played.TimeScale(), 0.5f);
  // The queued entry keeps its normal speed, as the track's speed goes to what is being played.
  EXPECT_FLOAT_EQ(queued.TimeScale(), 1);
  list->TrackMovement->pause();
  EXPECT_FLOAT_EQ(played.TimeScale(), 0);
  // The pause put the playing entry to 0 but left the track's own 0.5 untouched, so the next
  // animation played runs at 0.5 again.
  EXPECT_FLOAT_EQ(actions->PlayAnimation(All().sit, true).TimeScale(), 0.5f);
}

TEST_F(AnimationsTest, EndTimeRestartsALoopEarly) {
  int loops = 0;
  TrackEntry entry = actions->PlayAnimation(All().idle.refAni, 0, true, 0.5f);
  entry.Completed().Add([&] { ++loops; });
  // 16 steps of 0.1 are 1.6 seconds, and with an end time of 0.5 the loop completes at 0.5, 1.0
  // and 1.5. The sixteenth step leaves room for rounding errors at the third.
  for (int i = 0; i < 16; ++i) skeleton->Update(0.1f);
  EXPECT_EQ(loops, 3);
}

TEST_F(AnimationsTest, ResetStopsOneTrackWithAllThatWaitsThere) {
  int calls = 0;
  TrackEntry walk = actions->PlayAnimation(All().walk, true);
  actions->PlayAnimation(All().happy, false);
  // Callbacks are given to waiting entries, so any call would show that an entry had still been
  // played or had told its end after the reset.
  actions->AddToPlaySequence(All().sad, [&] { ++calls; }, [&] { ++calls; });
  TrackEntry last = actions->AddToPlaySequence(All().talk, nullptr, [&] { ++calls; });
  actions->ResetTrack(list->TrackEmotion);
  // Ten seconds, to give anything left in the queue its chance to start.
  for (int i = 0; i < 100; ++i) skeleton->Update(0.1f);
  EXPECT_EQ(calls, 0);
  EXPECT_FALSE(last.IsCurrent());
  // The walk is on another track and has to go on undisturbed.
  EXPECT_TRUE(walk.IsCurrent());
}

TEST_F(AnimationsTest, TalksBeginAndAnswerTowardsTheOtherOne) {
  // The choice is random, so many draws are made to give every candidate a fair chance to turn up.
  for (int i = 0; i < 50; ++i) {
    const std::string& opening = list->GetAnimByRandom(Direction::Left).refAni.name;
    EXPECT_TRUE(opening.ends_with("Left")) << opening;
    const std::string& answer = list->GetResponseAnimByRandom(Direction::Right).refAni.name;
    EXPECT_TRUE(answer.ends_with("Right") && !answer.starts_with("wave") && !answer.starts_with("fawn")) << answer;
  }
}
