#pragma once
#include "engine/base/describe.h"

/// The recipes of the restaurants. Saves know them by their number.
enum class FoodType { Burger, Hotdog, Taco, Pizza, Pancake, Pasta, Salad, Cake, MainCourse };
BOOST_DESCRIBE_ENUM(FoodType, Burger, Hotdog, Taco, Pizza, Pancake, Pasta, Salad, Cake, MainCourse)
