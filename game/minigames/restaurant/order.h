#pragma once
#include <deque>
#include "game/minigames/restaurant/food_data.h"

/// What a customer wants, and what it is worth. The stack has an order, drinks may be served at any time.
class Order {
 public:
  static constexpr float HUNGER_TIMER_REDUCTION = 0.14f;     // of the patience for each level that was lost, or won, before

  Order(const FoodLevelData& level, std::deque<Ingredient> ingredients, Ingredients drinks, const OrderLevelData& orderLevel,
        bool isRewardReduced, float coinsMultiplier, int failedLevelsCount);

  Ingredients GetIngredients() const { return {ingredients.begin(), ingredients.end()}; }      // still to come, from the bottom up
  const Ingredients& GetDrinks() const { return drinks; }
  bool IsCompleted() const { return ingredients.empty() && drinks.empty(); }
  /// A wrong one costs a part of the reward.
  bool TryFillOrder(const Ingredient& ingredient);
  void ReduceReward();
  void UpdateRewardBasedOnCompleteTime(bool isQuarterLeft, bool isHalfLeft);
  int Reward() const;

  float WaitTime = 0;                          // seconds of patience at the start
  float BetweenHintTime = 0;
  float GetWaitTime() const;                   // after some items were served
  float GetHintTime() const { return hintTime * float(OpenItems()); }
  int position = 0;                            // in its level, from 1

 private:
  size_t OpenItems() const { return ingredients.size() + drinks.size(); }

  std::deque<Ingredient> ingredients;
  Ingredients drinks;
  int ingredientsCount = 0;                    // at the start
  float reward = 0, bonusReward = 0, hintTime = 0, reduceAmount = 0, halfTimeMultiplier = 1, quarterTimeMultiplier = 1, coinsMultiplier = 1;
  bool failed = false;                         // it had a fault
};

/// The orders of a level, by chance.
struct OrderRules {
  int maxSameFillsInRow = 2;
  bool isRewardReduced = false;
  float coinsMultiplier = 1;
  int failedLevels = 0;
  std::vector<int> onlyThese;                  // positions from 1; empty: all
};
std::deque<Order> CreateOrders(const FoodLevelData& level, const OrderRules& rules);
