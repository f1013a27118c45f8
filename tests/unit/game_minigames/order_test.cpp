/*
 * Checks the restaurant's orders and the way food is stacked on a dish. Kitchen sets up a level
 * with known prices, and Take makes an order from it that the tests fill, fault or delay to follow
 * its coins. DishLayout is checked by the places it returns. The last tests go through the shipped
 * restaurant tables, so they check that data as well as the code.
 */
#include "game/minigames/restaurant/dish_layout.h"
#include "game/minigames/restaurant/order.h"
#include <gtest/gtest.h>
#include "engine/base/random.h"
#include "engine/scene/authored.h"

namespace {

// Gives the ingredient a data table of its own in which just the type is set. Kitchen keeps one of
// each and uses it both for ordering and for serving.
Ingredient Make(FoodIngredientType type) {
  auto made = std::make_shared<Table<IngredientData>>();
  made->type = type;
  return {made};
}

struct Kitchen {
  Ingredient bun = Make(FoodIngredientType::Bottom), patty = Make(FoodIngredientType::Fill), milk = Make(FoodIngredientType::Drink);
  FoodLevelData level;
  OrderLevelData row{.hungerTimeMultiplier = 10};

  Kitchen() {
    level.coinsPerIngredient = 2;
    level.perfectBonusCoins = 10;
    level.coinsReducePerFail = 3;
  }
  Order Take(bool isRewardReduced = false, int failedLevels = 0) { return {level, {bun, patty, patty, bun}, {milk}, row, isRewardReduced, 1, failedLevels}; }
};

TEST(Order, TheStackHasAnOrderAndDrinksHaveNone) {
  Kitchen kitchen;
  Order order = kitchen.Take();
  EXPECT_FALSE(order.TryFillOrder(kitchen.patty));
  for (const Ingredient& next : {kitchen.bun, kitchen.patty, kitchen.milk, kitchen.patty}) EXPECT_TRUE(order.TryFillOrder(next));
  EXPECT_FALSE(order.TryFillOrder(kitchen.milk)) << "only one was ordered";
  EXPECT_FALSE(order.IsCompleted());
  EXPECT_TRUE(order.TryFillOrder(kitchen.bun));
  EXPECT_TRUE(order.IsCompleted());
}

TEST(Order, FaultsAndWaitingCostCoins) {
  Kitchen kitchen;
  Order order = kitchen.Take();
  // Four things in the stack and one drink at 2 coins each, and the bonus of 10.
  EXPECT_EQ(order.Reward(), 20);
  order.ReduceReward();
  // 20 - 10 - 3; the next fault takes just the 3.
  EXPECT_EQ(order.Reward(), 7) << "the first fault also takes the bonus";
  order.ReduceReward();
  EXPECT_EQ(order.Reward(), 4);
  order.UpdateRewardBasedOnCompleteTime(false, true);
  EXPECT_EQ(order.Reward(), 3);
  Order again = kitchen.Take(true);
  // A reduced order starts at 10 instead of 20, and a single fault empties it.
  EXPECT_EQ(again.Reward(), 10);
  again.ReduceReward();
  EXPECT_EQ(again.Reward(), 0);
  // The 50 seconds equal five things times the multiplier of 10. Three failed levels add 21
  // seconds, and -3 takes 21 away.
  for (auto [failedLevels, seconds] : {std::pair{0, 50.0f}, {3, 71}, {-3, 29}}) EXPECT_NEAR(kitchen.Take(false, failedLevels).WaitTime, seconds, 1e-3f);
}

TEST(Order, ALevelIsWonWithAShareOfItsOrders) {
  FoodLevelData level;
  level.orders.resize(5);
  struct Case { float share; int served; size_t triedAgain; bool isWon; };
  // Half of five orders is rounded down to two. A share of 0.8 asks for four, but when three
  // orders were tried again, three served are enough and two aren't.
  for (const Case& each : {Case{0.5f, 2, 0, true}, {0.5f, 1, 0, false}, {0.5f, 2, 3, true}, {0.8f, 4, 0, true}, {0.8f, 2, 3, false}, {0.8f, 3, 3, true}}) {
    level.successOrdersThreshold = each.share;
    EXPECT_EQ(level.IsWon(each.served, each.triedAgain), each.isWon) << each.share << " " << each.served << " of " << each.triedAgain;
  }
}

TEST(DishLayout, ThingsLieOnOneAnotherOrSideBySide) {
  auto thing = [](FoodIngredientType type, float thickness) { return IngredientData{.type = type, .visualThickness = thickness}; };
  DishLayout stack;
  EXPECT_EQ(stack.Put(thing(FoodIngredientType::Bottom, 1)), Vec2(0, 0));
  // Each thing lies higher than the one below by both their thicknesses: 0 + 1 + 2 = 3, then 3 + 2
  // + 3 = 8.
  EXPECT_EQ(stack.Put(thing(FoodIngredientType::Fill, 2)), Vec2(0, 3));
  EXPECT_EQ(stack.Put(thing(FoodIngredientType::Top, 3)), Vec2(0, 8));

  FoodData recipe;
  // The first layer has two places side by side, the second has one in the middle. So the third
  // fill starts the second layer, and the fourth finds no place.
  recipe.horizontalPlacements = {{{-1, 0}, {1, 0}}, {{0, 0}}};
  DishLayout layers(&recipe);
  EXPECT_EQ(layers.Put(thing(FoodIngredientType::Bottom, 1)), Vec2(0, 0));
  EXPECT_EQ(layers.Put(thing(FoodIngredientType::Fill, 1)), Vec2(-1, 2));
  EXPECT_EQ(layers.Put(thing(FoodIngredientType::Fill, 2)), Vec2(1, 3));
  EXPECT_EQ(layers.Put(thing(FoodIngredientType::Fill, 1)), Vec2(0, 4)) << "on the thickest of the first layer";
  EXPECT_EQ(layers.Put(thing(FoodIngredientType::Fill, 1)), Vec2(0, 5)) << "no layer is left: it lies on top";
  EXPECT_EQ(layers.Put(thing(FoodIngredientType::Top, 1)), Vec2(0, 7));
}

/// Every level that ships can be served, and varies its fills.
TEST(Order, AllLevelsGiveOrdersThatCanBeServed) {
  for (RestaurantType type : EnumValues<RestaurantType>()) {
    const TableAsset<RestaurantData> restaurant("Food/Restaurants/" + EnumName(type));
    for (const FoodLevelsAndPrice& recipe : restaurant->levels)
      for (const FoodLevelData& level : recipe.levels)
        for (int seed = 0; seed < 20; ++seed) {
          // A fixed seed makes a failing order come up again in the next run.
          Random::Seed(uint64_t(seed));
          std::deque<Order> orders = CreateOrders(level, {.maxSameFillsInRow = 1});
          ASSERT_EQ(orders.size(), level.orders.size());
          for (Order& order : orders) {
            const Ingredients stack = order.GetIngredients();
            ASSERT_GE(stack.size(), 2u);
            ASSERT_LE(stack.size() + order.GetDrinks().size(), 10u) << "the bubble has no more room";
            // At most one equal fill in a row was asked for, so no two neighbours in the stack may
            // match.
            for (size_t i = 1; i < stack.size(); ++i) ASSERT_NE(stack[i], stack[i - 1]);
            for (const Ingredient& item : stack) ASSERT_TRUE(order.TryFillOrder(item));
          }
          std::deque<Order> failed = CreateOrders(level, {.onlyThese = {2}});
          // Has to hold before front() is used, which an empty deque doesn't allow.
          ASSERT_EQ(failed.size(), 1u);
          EXPECT_EQ(failed.front().position, 2);
        }
  }
}

TEST(Order, SomeLevelOffersEachIngredient) {
  for (RestaurantType type : EnumValues<RestaurantType>()) {
    const TableAsset<RestaurantData> restaurant("Food/Restaurants/" + EnumName(type));
    for (const FoodLevelsAndPrice& recipe : restaurant->levels) {
      // Takes a list of the recipe and the matching function of a level, and asks that each listed
      // ingredient is available in at least one of the recipe's levels.
      auto offersAll = [&recipe](const Ingredients FoodData::* listed, Ingredients (FoodLevelData::*available)() const) {
        return std::ranges::all_of((*recipe.levels.front().food).*listed, [&](const Ingredient& one) {
          return std::ranges::any_of(recipe.levels, [&](const FoodLevelData& level) { return Contains((level.*available)(), one); });
        });
      };
      // Joined by &&, so a failure names the recipe but not the list that falls short.
      EXPECT_TRUE(offersAll(&FoodData::fills, &FoodLevelData::AvailableFills) && offersAll(&FoodData::drinks, &FoodLevelData::AvailableDrinks) &&
                  offersAll(&FoodData::tops, &FoodLevelData::AvailableTops) && offersAll(&FoodData::bases, &FoodLevelData::AvailableBases) &&
                  offersAll(&FoodData::bottoms, &FoodLevelData::AvailableBottoms)) << EnumName(recipe.foodType);
    }
  }
}

}  // namespace
