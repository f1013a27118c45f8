#include <gtest/gtest.h>
#include "game/toys/portal/collectable_stars_controller.h"

/// A place is drawn among as many as games still hold a star, and always leads to one of them.
TEST(StarHuntTest, HintsLeadToGamesThatStillHoldAStar) {
  using enum GamesList;
  struct Case {
    int place;
    bool inJumper, inBasketball;
    GamesList game;
  };
  for (const Case& c : {Case{0, true, true, Jumper}, {1, true, true, Basketball}, {2, true, true, Drawing}, {0, true, false, Jumper},
                        {1, true, false, Drawing}, {0, false, true, Basketball}, {1, false, true, Basketball}, {0, false, false, Drawing}})
    EXPECT_EQ(CollectableStarsController::GameWithStar(c.place, c.inJumper, c.inBasketball), c.game)
        << c.place << " with jumper " << c.inJumper << ", basketball " << c.inBasketball;
}
