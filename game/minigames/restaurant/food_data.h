#pragma once
#include "engine/base/find.h"
#include "game/frame/food/food_type.h"
#include "game/frame/food/ingredient_data.h"
#include "game/frame/progress/animal_types.h"
#include "game/frame/progress/states.h"
#include "game/frame/scenes/scenes.h"

/// A recipe: all that can be in its dishes. At "Food/TYPE".
struct FoodData {
  FoodType type = FoodType::Burger;
  PictureAsset offerImage;                     // its sign
  Ingredients fills, drinks, tops, bottoms, bases;
  bool allowMultipleTops = false;              // any number of toppings
  bool useFirstFillAsBase = false;             // every dish begins with the first fill
  /// The fills lie side by side: the places of each layer, the lowest first, units from the plate's middle. Further ones
  /// lie on top of all. None: everything is stacked.
  std::vector<std::vector<Vec2>> horizontalPlacements;

  bool IsHorizontalPlacement() const { return !horizontalPlacements.empty(); }
};
BOOST_DESCRIBE_STRUCT(FoodData, (),
                      (type, offerImage, fills, drinks, tops, bottoms, bases, allowMultipleTops, useFirstFillAsBase, horizontalPlacements))

struct OrderLevelData {
  int fillIngredientsCount = 1;                // fills, counting a drink, a base and further toppings
  float hintShowTimeMultiplier = 1;            // seconds for which the bubble stays, for each item
  float hungerTimeMultiplier = 8;              // seconds of patience for each item
  float timeBetweenIngredientHints = 0.6f;     // seconds between items while the bubble lists them
};
BOOST_DESCRIBE_STRUCT(OrderLevelData, (), (fillIngredientsCount, hintShowTimeMultiplier, hungerTimeMultiplier, timeBetweenIngredientHints))

/// A level of a recipe.
struct FoodLevelData {
  TableAsset<FoodData> food;
  std::vector<OrderLevelData> orders;
  std::vector<int> availableFills, availableDrinks, availableTops, availableBottoms, availableBases;         // places in the recipe's lists
  float coinsPerIngredient = 1;
  float coinsReducePerFail = 1;
  float perfectBonusCoins = 2;                 // for an order without a fault
  float halfTimeReachedMultiplier = 0.8f, quarterTimeReachedMultiplier = 0.6f;         // of the reward, after so much of the patience
  float successOrdersThreshold = 0.6f;         // share of the orders that wins
  int failedOrdersToLose = 3;                  // indicators that show failures

  /// Those of the list that this level uses, in the list's order.
  static Ingredients ToFilterIngredients(const std::vector<int>& available, const Ingredients& all) {
    Ingredients result;
    for (size_t i = 0; i < all.size(); ++i)
      if (Contains(available, int(i))) result.push_back(all[i]);
    return result;
  }
  Ingredients AvailableFills() const { return ToFilterIngredients(availableFills, food->fills); }
  Ingredients AvailableDrinks() const { return ToFilterIngredients(availableDrinks, food->drinks); }
  Ingredients AvailableTops() const { return ToFilterIngredients(availableTops, food->tops); }
  Ingredients AvailableBottoms() const { return ToFilterIngredients(availableBottoms, food->bottoms); }
  Ingredients AvailableBases() const { return ToFilterIngredients(availableBases, food->bases); }
  int NeededOrderToWin() const { return int(successOrdersThreshold * float(orders.size())); }
  /// Of orders that are tried once more, so many, the same share must be served; 0: the level is new.
  bool IsWon(int served, size_t triedAgain) const {
    return triedAgain == 0 ? served >= NeededOrderToWin() : successOrdersThreshold * float(triedAgain) <= float(served);
  }
};
BOOST_DESCRIBE_STRUCT(FoodLevelData, (),
                      (food, orders, availableFills, availableDrinks, availableTops, availableBottoms, availableBases, coinsPerIngredient, coinsReducePerFail,
                       perfectBonusCoins, halfTimeReachedMultiplier, quarterTimeReachedMultiplier, successOrdersThreshold, failedOrdersToLose))

/// A recipe as it is offered on the food map.
struct FoodLevelsAndPrice {
  FoodType foodType = FoodType::Burger;        // in one recipe of one restaurant only
  PictureAsset image, lockedImage;
  std::vector<FoodLevelData> levels;
  int price = 0;                               // 0: it costs nothing
};
BOOST_DESCRIBE_STRUCT(FoodLevelsAndPrice, (), (foodType, image, lockedImage, levels, price))

/// A restaurant. At "Food/Restaurants/TYPE".
struct RestaurantData {
  RestaurantType type = RestaurantType::FastFood;
  std::vector<FoodLevelsAndPrice> levels;
  int price = 0;                               // 0: it costs nothing
  AnimalTypes lockedAnimalType = AnimalTypes::None;      // whose egg waits in its gift box
};
BOOST_DESCRIBE_STRUCT(RestaurantData, (), (type, levels, price, lockedAnimalType))
