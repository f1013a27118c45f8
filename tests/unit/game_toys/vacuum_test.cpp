/*
 * Feeds ToyVacuum::ClosingInOnTarget with courses of 24 distances and expects true only where they
 * shrink right to the end.
 */
#include "game/toys/toys/toy_vacuum.h"
#include <gtest/gtest.h>

TEST(VacuumTest, NoticesThatSomethingIsInItsWay) {
  const auto closesIn = [](auto&& distanceAt) {
    std::vector<float> distances;
    for (int step = 0; step < 24; ++step) distances.push_back(distanceAt(float(step)));
    return ToyVacuum::ClosingInOnTarget(distances);
  };
  EXPECT_TRUE(closesIn([](float step) { return 10 - step * 0.1f; }));
  EXPECT_TRUE(closesIn([](float step) { return 10 - step * step * 0.01f; }));
  // Reaches 9 at step 10, so 13 steps of standing must outweigh the approach before them.
  EXPECT_FALSE(closesIn([](float step) { return std::max(10 - step * 0.1f, 9.0f); }));       // it stands before an egg
  EXPECT_FALSE(closesIn([](float) { return 10.0f; }));
  EXPECT_FALSE(closesIn([](float step) { return 10 + step * 0.1f; }));                       // pushed away
}
