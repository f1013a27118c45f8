/*
 * Holds what one customer still wants with its shrinking reward, and makes up the random orders of
 * a level. CreateOrders lets ThinkOfWish draw a stack and drinks from one Larder, then wraps each
 * wish in an Order. From there TryFillOrder takes out matching items, the stack strictly from its
 * front, and a wrong item goes through ReduceReward. Waiting and hint times depend on the items
 * still open, so they shrink as serving goes on.
 */
#include "game/minigames/restaurant/order.h"
#include <cmath>
#include "engine/base/find.h"
#include "engine/base/random.h"
#include "game/frame/util/extensions.h"

// ingredientsCount is counted from the members, not from the parameters, which are moved from by
// then; the two lists must stay declared before it.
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
  // Lost levels add patience: 4 items at 5 seconds give 20, and two such levels add 20 * 2 * 0.14,
  // which makes 25.6.
  WaitTime = patience + patience * float(failedLevelsCount) * HUNGER_TIMER_REDUCTION;
}

// Half of the patience is fixed, the other half shrinks with the open items: of 20 seconds with 1
// of 4 items open, (20 + 5) / 2 = 12.5 remain. The max avoids a division by zero for an order
// without items.
float Order::GetWaitTime() const { return (WaitTime + WaitTime * float(OpenItems()) / float(std::max(1, ingredientsCount))) / 2; }

bool Order::TryFillOrder(const Ingredient& ingredient) {
  // Once no drink is open, a drink is compared with the front of the stack like anything else, and
  // so normally counts as wrong.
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
  // The first fault also costs the bonus: with a reward of 10, a bonus of 3 and a reduction of 1
  // it leaves 6, the second fault 5.
  if (!std::exchange(failed, true)) reward = std::max(0.0f, reward - bonusReward);
}

void Order::UpdateRewardBasedOnCompleteTime(bool isQuarterLeft, bool isHalfLeft) {
  // The quarter is asked first, as both flags may be set and only one multiplier may apply.
  if (isQuarterLeft) reward = std::trunc(reward * quarterTimeMultiplier);
  else if (isHalfLeft) reward = std::trunc(reward * halfTimeMultiplier);
}

// In the default rounding mode a half goes to the even number, so 2.5 coins become 2.
int Order::Reward() const { return int(std::nearbyint(reward * coinsMultiplier)); }

// ---- A level's orders ----

namespace {

/// What there is to choose from.
struct Larder {
  // Keeps a reference to the level's food, which must outlive it.
  explicit Larder(const FoodLevelData& level)
      : food(*level.food), fills(level.AvailableFills()), drinks(level.AvailableDrinks()), tops(level.AvailableTops()), bases(level.AvailableBases()),
        bottoms(level.AvailableBottoms()) {
    for (const std::vector<Vec2>& layer : food.horizontalPlacements) places += int(layer.size());
  }

  const FoodData& food;
  const Ingredients fills, drinks, tops, bases, bottoms;
  int places = 0;                              // for fills that lie side by side
};

/// Fills by chance, but not too often the one before, where there are others.
struct FillPicker {
  Ingredient Next() {
    Ingredient fill = Random::Pick(fills);
    if (canVary && fill == previous && ++repeats > mostRepeats) {
      while (fill == previous) fill = Random::Pick(fills);
      repeats = 1;
    }
    return previous = fill;
  }

  const Ingredients& fills;
  const int mostRepeats;
  Ingredient previous;
  int repeats = 1;
  // Without a second kind of fill the loop in Next would never end. An empty list gives false
  // before front() is touched.
  const bool canVary = std::ranges::any_of(fills, [this](const Ingredient& fill) { return fill != fills.front(); });
};

struct Wish {
  std::deque<Ingredient> stack;                // from the bottom up
  Ingredients drinks;
};

Wish ThinkOfWish(const Larder& larder, int count, int maxSameFillsInRow) {
  // What finds no place on the plate is a drink or the base.
  const bool isTooMuch = larder.food.IsHorizontalPlacement() && larder.places < count;
  const auto perhaps = [=](const Ingredients& list) { return !list.empty() && (isTooMuch || Random::Range(0, 2) == 1); };
  Wish wish;
  const auto add = [&](const Ingredient& ingredient) {
    if (ingredient) wish.stack.push_back(ingredient);
  };
  if (perhaps(larder.drinks)) {
    wish.drinks.push_back(Random::Pick(larder.drinks));
    --count;
  }
  // A first fill that serves as the base is also the picker's previous one, so it counts as a
  // repeat if the next fill is the same.
  FillPicker fills{larder.fills, maxSameFillsInRow, larder.food.useFirstFillAsBase && !larder.fills.empty() ? larder.fills.front() : Ingredient()};
  add(fills.previous ? fills.previous : GetRandomItemFromList(larder.bottoms));
  if (perhaps(larder.bases)) {
    add(Random::Pick(larder.bases));
    --count;
  }
  const int topCount = larder.food.allowMultipleTops ? Random::Range(0, int(larder.tops.size()) + 1) : 1;
  // The first top is free, each further one takes the place of a fill: a count of 5 with 3 tops
  // leaves 3 fills.
  for (count -= std::max(0, topCount - 1); count > 0 && !larder.fills.empty(); --count) add(fills.Next());
  if (larder.food.allowMultipleTops) wish.stack.insert(wish.stack.end(), larder.tops.begin(), larder.tops.begin() + topCount);
  else add(GetRandomItemFromList(larder.tops));
  return wish;
}

}  // namespace

std::deque<Order> CreateOrders(const FoodLevelData& level, const OrderRules& rules) {
  const Larder larder(level);
  std::deque<Order> orders;
  for (size_t i = 0; i < level.orders.size(); ++i) {
    const int position = int(i) + 1;
    // Orders that are left out still use up their number: with onlyThese of 2 and 5 the two orders
    // keep positions 2 and 5.
    if (!rules.onlyThese.empty() && !Contains(rules.onlyThese, position)) continue;
    Wish wish = ThinkOfWish(larder, level.orders[i].fillIngredientsCount, rules.maxSameFillsInRow);
    orders.emplace_back(level, std::move(wish.stack), std::move(wish.drinks), level.orders[i], rules.isRewardReduced, rules.coinsMultiplier, rules.failedLevels);
    orders.back().position = position;
  }
  return orders;
}
