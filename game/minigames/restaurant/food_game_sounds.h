#pragma once
#include "game/frame/audio/sound_group.h"

/// The restaurants: what a customer says to a dish, the kitchen's hands, the order cards and the end of a day.
SOUND_GROUP(FoodGameSounds, food_game,
  Approve, Disapprove, Sad, IngredientPlaced, Sauce, OrderMove, OrderComplete, Tips, OrderFailed, Lose, Win, IngredientDropped)
