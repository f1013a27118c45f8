/*
 * Checks the rows of platforms that the jumper generates. The first test climbs many random levels
 * row by row and keeps the row below, to see that each platform can be reached from it; the others
 * check when new kinds join and how the chance of coins falls.
 */
#include "game/minigames/jumper/platform_grid.h"
#include <gtest/gtest.h>
#include "engine/base/random.h"

namespace {

int Count(const PlatformGrid::Row& row) {
  return int(std::ranges::count_if(row, [](const PlatformGrid::Cell& cell) { return bool(cell); }));
}

/// Whatever chance does, a level can be climbed to its gift.
TEST(PlatformGrid, EveryLevelCanBeClimbed) {
  for (int seed = 0; seed < 200; ++seed) {
    Random::Seed(uint64_t(seed));
    const int top = seed % 2 ? 61 : 80;                          // odd and even
    PlatformGrid grid({.topRow = top, .coinChance = 1}, seed % 4);
    PlatformGrid::Row below(PlatformGrid::WIDTH);
    int path = PlatformGrid::MIDDLE;
    for (int number = 1; number <= top; ++number) {
      const PlatformGrid::Row* row = grid.GenerateRow();
      ASSERT_TRUE(row);
      // The path starts in the middle and moves exactly one column left or right with each row.
      ASSERT_EQ(std::abs(grid.PathColumn() - path), 1) << "row " << number;
      path = grid.PathColumn();
      ASSERT_TRUE((*row)[size_t(path)].isPath);
      for (int c = 0; c < PlatformGrid::WIDTH; ++c) {
        const PlatformGrid::Cell& cell = (*row)[size_t(c)];
        if (!cell) continue;
        ASSERT_TRUE(number >= PlatformGrid::WIDE_FROM || (c > 0 && c < PlatformGrid::WIDTH - 1)) << "row " << number;
        ASSERT_LE(cell.kind, seed % 4);
        ASSERT_FALSE(cell.isPath && cell.kind == PlatformGrid::FAKE);
        ASSERT_FALSE(cell.hasCoin && (cell.isGift || cell.kind == PlatformGrid::FAKE));
        // A platform is reached diagonally, from a neighbouring column of the row below. Row 1 is
        // exempt, since the row below it starts out empty.
        const bool isReached = (c > 0 && below[size_t(c - 1)]) || (c < PlatformGrid::WIDTH - 1 && below[size_t(c + 1)]);
        ASSERT_TRUE(number == 1 || isReached) << "row " << number << ", column " << c;
      }
      below = *row;
    }
    EXPECT_EQ(Count(below), 1);
    EXPECT_TRUE(below[size_t(path)].isGift);
    EXPECT_FALSE(grid.GenerateRow()) << "nothing above the gift";
  }
}

TEST(PlatformGrid, OtherKindsJoinOneByOne) {
  PlatformGrid grid({}, 0);
  std::vector<int> joined;
  for (int row = 1; row < 100; ++row)
    if (grid.CheckForNewPlatformTypeUnlock(row)) joined.push_back(row);
  // 45 counts here because 20 came before it; on a new grid the same row unlocks nothing.
  EXPECT_EQ(joined, (std::vector{20, 45, 70}));
  PlatformGrid late({}, 0);
  EXPECT_FALSE(late.CheckForNewPlatformTypeUnlock(45)) << "the second kind comes first";
}

TEST(PlatformGrid, CoinsGetFewerInTheEndlessLevels) {
  // Level 18 takes 0.175 off and level 36 twice that: 0.25 - 0.35 = -0.1. The result isn't held at
  // zero.
  for (auto [level, chance] : {std::pair{0, 0.25f}, {17, 0.25f}, {18, 0.075f}, {36, -0.1f}})
    EXPECT_NEAR(PlatformGrid::CoinSpawnChance(0.25f, level, 18), chance, 1e-5f) << level;
}

}  // namespace
