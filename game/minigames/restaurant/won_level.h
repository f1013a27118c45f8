#pragma once
#include "game/frame/food/food_type.h"
#include "game/frame/progress/states.h"

/// What a won level of a restaurant has brought. The kitchen saves it in that moment; the street only shows it.
struct WonLevel {
  FoodType food = FoodType::Burger;
  bool isStarNew = false;                      // this level was won for the first time
  bool isCakeNew = false;                      // the birthday cake has come by it

  static WonLevel Save(RestaurantType restaurant, FoodType food);
};
