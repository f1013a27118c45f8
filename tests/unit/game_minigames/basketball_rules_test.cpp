/*
 * Checks the rules of a basketball run as plain values: what comes next at a level, how endless
 * mode counts, where the star goes and which creatures line up. The tests fill RunRules by hand,
 * ask or change it, and compare the result.
 */
#include <gtest/gtest.h>
#include <set>
#include "engine/base/find.h"
#include "game/minigames/basketball/run_rules.h"
#include "tests/unit/quiet_log.h"

namespace {

using Next = RunRules::Next;

/// Six baskets, trophies after two and four of them.
TEST(BasketballRules, HowARunGoesOn) {
  const struct {
    const char* what;
    int level;
    size_t creatures;
    std::set<int> owned;
    int star;
    bool isEndless;
    Next next;
  } cases[] = {
      {"a basket is next", 0, 4, {}, 0, false, Next::Play},
      {"the first trophy", 2, 4, {}, 0, false, Next::Trophy},
      {"won with the last creature", 2, 0, {}, 0, false, Next::Trophy},
      {"a trophy is won once", 2, 4, {2}, 0, false, Next::Play},
      {"nobody is left", 3, 0, {2}, 0, false, Next::Lose},
      {"all baskets are hit", 6, 4, {2, 4}, 0, false, Next::Complete},
      {"the star comes before trophies", 2, 4, {}, 3, false, Next::Play},
      {"the star", 3, 4, {}, 3, false, Next::Star},
      {"no trophy in endless mode", 2, 4, {}, 0, true, Next::Play},
  };
  for (const auto& one : cases) {
    const RunRules rules{.levels = 6, .trophieLevels = {2, 4}, .starLevel = one.star, .endlessMode = one.isEndless, .currentLevel = one.level};
    // The order of the answers matters: with no creature left, level 2 still gives Trophy, and
    // level 3, which has none, gives Lose. A star set to 3 holds back the trophy of level 2.
    EXPECT_EQ(rules.WhatComes(one.creatures, [&](int level) { return one.owned.contains(level); }), one.next) << one.what;
  }
}

TEST(BasketballRules, EndlessModeCountsHitsAndNeverComesToTheLastBasket) {
  RunRules rules{.levels = 4, .endlessMode = true};
  std::set<int> seen;
  for (int i = 0; i < 200; ++i) {
    rules.IncreaseLevel();
    seen.insert(rules.currentLevel);
  }
  // Of the levels 0 to 3 the last stays out, while the score still counts all 200 hits.
  EXPECT_EQ(seen, (std::set{0, 1, 2}));
  EXPECT_EQ(rules.Score(), 200);
}

TEST(BasketballRules, TheStarTakesTheNextTrophysPlace) {
  const QuietLog quiet;
  // The star level is kept between 1 and 6, so 0 becomes 1 and 99 becomes 6. It replaces the
  // trophy at position owned, and with both owned the last one: {2, 4} becomes {2, 3}.
  for (auto [level, owned, star, trophies] : {std::tuple{3, 0, 3, std::vector{3, 4}}, {3, 2, 3, {2, 3}}, {0, 0, 1, {1, 4}}, {99, 1, 6, {2, 6}}}) {
    RunRules rules{.levels = 6, .trophieLevels = {2, 4}};
    rules.AimForStar(level, owned);
    EXPECT_EQ(rules.starLevel, star);
    EXPECT_EQ(rules.trophieLevels, trophies);
  }
}

TEST(BasketballRules, FriendsPlayAndOthersFillTheLine) {
  const std::vector<AnimalTypes> one{AnimalTypes::MangoPig};
  const std::vector<AnimalTypes> line = RunRules::PickRandomSkins(one, 4);
  EXPECT_EQ(std::set(line.begin(), line.end()),
            (std::set{AnimalTypes::MangoPig, AnimalTypes::StrawberryCat, AnimalTypes::AppleBear, AnimalTypes::LemonRabbit}));

  std::vector<AnimalTypes> many;
  for (int type = 5; type < 15; ++type) many.push_back(AnimalTypes(type));
  const std::vector<AnimalTypes> chosen = RunRules::PickRandomSkins(many, 4);
  EXPECT_EQ(std::set(chosen.begin(), chosen.end()).size(), 5u) << "and one more";
  for (AnimalTypes type : chosen) EXPECT_TRUE(Contains(many, type));
}

}  // namespace
