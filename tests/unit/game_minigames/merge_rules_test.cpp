/*
 * Checks the numbers behind the merge game, how many steps a target takes and which egg comes
 * next, and that quick taps don't change an egg's size for good.
 */
#include "game/minigames/merge/merge_rules.h"
#include "game/minigames/merge/merge_objects.h"
#include "tests/unit/room_fixture.h"

namespace {

TEST(MergeRules, AsManyStepsWinAsBuildTheTarget) {
  // Steps double up to target 4: 1 + 2 + 4 + 8 + 16 = 31. Target 5 adds 16 again, not 32, and
  // gives 47.
  for (auto [target, total] : {std::pair{-1, 1.0f}, {0, 1}, {3, 15}, {4, 31}, {5, 47}}) EXPECT_EQ(MergeRules(22, target, 2).TotalStepsCount(), total) << target;
  MergeRules rules(22, 5, 2);
  EXPECT_EQ(rules.ProgressStepsCount(3), 8);
  EXPECT_EQ(rules.ProgressStepsCount(5), 16) << "its eggs are larger by then";
  EXPECT_EQ(rules.ProgressStepsCount(6), 0);
}

TEST(MergeRules, EggsGrowWithTheBoardButStayBelowItsLowest) {
  MergeRules rules(22, 5, 2);
  // A highest of 8 gives 3 with a lowest of -1, which sets no limit, but a lowest of 2 holds it
  // down to 2.
  for (auto [highest, lowest, next] : {std::array{1, 1, 0}, {3, 0, 0}, {4, 4, 1}, {4, 0, 0}, {8, 2, 2}, {8, -1, 3}})
    EXPECT_EQ(rules.GetNextAnimalIndex(highest, lowest), next) << highest << " " << lowest;
  EXPECT_EQ(MergeRules(22, 5, 0).GetNextAnimalIndex(9, 9), 0) << "always the first one";
}

using MergeBoard = RoomTest;

TEST_F(MergeBoard, AnEggKeepsItsSizeUnderQuickTaps) {
  MergeEgg* egg = Template("merge/platform").Instantiate()->FindInChildren<MergeEgg>();
  egg->Spawn(AnimalTypes::OrangeFox, 0);
  const SceneObject* shell = egg->skeletonAnimation->Object();
  const float size = shell->LocalScale().x;
  for (int tap = 0; tap < 4; ++tap) {
    egg->OnPointerClick({});
    Run(0.05f);
  }
  Run(1);
  EXPECT_FLOAT_EQ(shell->LocalScale().x, size);
}

}  // namespace
