#pragma once
#include "engine/base/describe.h"

/// The recipes of the restaurants. Saves know them by their number.
BOOST_DEFINE_ENUM_CLASS(FoodType, Burger, Hotdog, Taco, Pizza, Pancake, Pasta, Salad, Cake, MainCourse)
