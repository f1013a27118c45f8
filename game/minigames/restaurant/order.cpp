#include "game/minigames/restaurant/order.h"
#include <cmath>
#include "engine/base/find.h"
#include "engine/base/random.h"
#include "game/frame/util/extensions.h"

Order::Order(const FoodLevelData& level, std::deque<Ingredient> stack, Ingredients drinkList, const OrderLevelData& orderLevel,
             bool isRewardReduced, float coins, int failedLevelsCount)
    : BetweenHintTime(orderLevel.timeBetweenIngredientHints), ingredients(std::move(stack)), drinks(std::move(drinkList)),
      ingredientsCount(int(OpenItems())), reward(level.perfectBonusCoins + level.coinsPerIngredient * float(ingredientsCount)),
      bonusReward(level.perfectBonusCoins), hintTime(orderLevel.hintShowTimeMultiplier), reduceAmount(level.coinsReducePerFail),
      halfTimeMultiplier(level.halfTimeReachedMultiplier), quarterTimeMultiplier(level.quarterTimeReachedMultiplier), coinsMultiplier(coins) {
  if (isRewardReduced) {
    reward = std::max(reward / 2, 1.0f);
    reduceAmount /= 2;
  }
  const float patience = orderLevel.hungerTimeMultiplier * float(ingredientsCount);
  WaitTime = patience + patience * float(failedLevelsCount) * HUNGER_TIMER_REDUCTION;
}

float Order::GetWaitTime() const { return (WaitTime + WaitTime * float(OpenItems()) / float(std::max(1, ingredientsCount))) / 2; }

bool Order::TryFillOrder(const Ingredient& ingredient) {
  if (ingredient->type == FoodIngredientType::Drink && !drinks.empty()) {
    const auto open = std::find(drinks.begin(), drinks.end(), ingredient);
    if (open == drinks.end()) return ReduceReward(), false;
    drinks.erase(open);
    return true;
  }
  if (ingredients.empty() || ingredients.front() != ingredient) return ReduceReward(), false;
  ingredients.pop_front();
  return true;
}

void Order::ReduceReward() {
  reward = std::max(0.0f, reward - reduceAmount);
  if (!std::exchange(failed, true)) reward = std::max(0.0f, reward - bonusReward);
}

void Order::UpdateRewardBasedOnCompleteTime(bool isQuarterLeft, bool isHalfLeft) {
  if (isQuarterLeft) reward = std::trunc(reward * quarterTimeMultiplier);
  else if (isHalfLeft) reward = std::trunc(reward * halfTimeMultiplier);
}

int Order::Reward() const { return int(std::nearbyint(reward * coinsMultiplier)); }

// ---- A level's orders ----

std::deque<Order> CreateOrders(const FoodLevelData& level, const OrderRules& rules) {
  const Ingredients fills = level.AvailableFills(), drinks = level.AvailableDrinks(), tops = level.AvailableTops(), bases = level.AvailableBases(),
                    bottoms = level.AvailableBottoms();
  const bool canVary = std::any_of(fills.begin(), fills.end(), [&](const Ingredient& fill) { return fill != fills.front(); });
  size_t places = 0;                           // for fills that lie side by side
  for (const std::vector<Vec2>& layer : level.food->horizontalPlacements) places += layer.size();
  std::deque<Order> orders;
  for (size_t i = 0; i < level.orders.size(); ++i) {
    const int position = int(i) + 1;
    if (!rules.onlyThese.empty() && !Contains(rules.onlyThese, position)) continue;
    std::deque<Ingredient> stack;
    auto add = [&](const Ingredient& ingredient) {
      if (ingredient) stack.push_back(ingredient);
    };
    Ingredients ordered;
    // What finds no place on the plate is a drink or the base.
    const bool isTooMuch = level.food->IsHorizontalPlacement() && int(places) < level.orders[i].fillIngredientsCount;
    auto perhaps = [=](const Ingredients& list) { return !list.empty() && (isTooMuch || Random::Range(0, 2) == 1); };
    if (perhaps(drinks)) ordered.push_back(Random::Pick(drinks));
    Ingredient previous = level.food->useFirstFillAsBase && !fills.empty() ? fills.front() : Ingredient();
    add(previous ? previous : GetRandomItemFromList(bottoms));
    int count = level.orders[i].fillIngredientsCount - int(ordered.size());
    if (perhaps(bases)) {
      add(Random::Pick(bases));
      --count;
    }
    const int topCount = level.food->allowMultipleTops ? Random::Range(0, int(tops.size()) + 1) : 1;
    count -= std::max(0, topCount - 1);
    for (int same = 1; count > 0 && !fills.empty(); --count) {
      Ingredient fill = Random::Pick(fills);
      if (canVary && fill == previous) {
        if (same < rules.maxSameFillsInRow) {
          ++same;
        } else {
          while (fill == previous) fill = Random::Pick(fills);
          same = 1;
        }
      }
      add(previous = fill);
    }
    if (level.food->allowMultipleTops) stack.insert(stack.end(), tops.begin(), tops.begin() + topCount);
    else add(GetRandomItemFromList(tops));
    orders.emplace_back(level, std::move(stack), std::move(ordered), level.orders[i], rules.isRewardReduced, rules.coinsMultiplier, rules.failedLevels);
    orders.back().position = position;
  }
  return orders;
}
