#pragma once
#include "engine/base/describe.h"

/// Every scene of the game; a scene is loaded by the name of its value.
enum class Scenes {
  None = -1, PelmoraIntro, MainRoom, Jumper, Drawing, Basketball, Masks, JumperPortal, FoodGameMap, FastFood, Diner, Restaurant, DressUp, MakeUp,
  LoadingScene, SecondRoom, MergeMinigame, IntroScene
};
BOOST_DESCRIBE_ENUM(Scenes, None, PelmoraIntro, MainRoom, Jumper, Drawing, Basketball, Masks, JumperPortal, FoodGameMap, FastFood, Diner,
                    Restaurant, DressUp, MakeUp, LoadingScene, SecondRoom, MergeMinigame, IntroScene)

enum class RoomID { Main, Second };
BOOST_DESCRIBE_ENUM(RoomID, Main, Second)

/// The mini-games of the games menu.
enum class GamesList { Jumper, JumperPortal, Drawing, Basketball, Postcard, Food, Merge };
BOOST_DESCRIBE_ENUM(GamesList, Jumper, JumperPortal, Drawing, Basketball, Postcard, Food, Merge)
