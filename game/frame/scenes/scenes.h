#pragma once
#include "engine/base/describe.h"

/// Every scene of the game; a scene is loaded by the name of its value.
enum class Scenes {
  None = -1, PelmoraIntro, MainRoom, Jumper, Drawing, Basketball, Masks, JumperPortal, FoodGameMap, FastFood, Diner, Restaurant, DressUp, MakeUp,
  LoadingScene, SecondRoom, MergeMinigame, IntroScene
};
BOOST_DESCRIBE_ENUM(Scenes, None, PelmoraIntro, MainRoom, Jumper, Drawing, Basketball, Masks, JumperPortal, FoodGameMap, FastFood, Diner,
                    Restaurant, DressUp, MakeUp, LoadingScene, SecondRoom, MergeMinigame, IntroScene)

BOOST_DEFINE_ENUM_CLASS(RoomID, Main, Second)

/// The mini-games of the games menu.
BOOST_DEFINE_ENUM_CLASS(GamesList, Jumper, JumperPortal, Drawing, Basketball, Postcard, Food, Merge)
