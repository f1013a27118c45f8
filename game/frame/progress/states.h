#pragma once
#include <vector>
#include "engine/data/describe.h"

// States and records of toys and mini-games that are kept with the player's progress. Their numbers are saved.

/// What the portal holds next.
BOOST_DEFINE_ENUM_CLASS(PortalStates, Unavailable, SpawnEgg, SpawnCoins, SpawnStar)

BOOST_DEFINE_ENUM_CLASS(RoomDoorState, Locked, Unlocking, UnlockedClosed, Opening, Open)

BOOST_DEFINE_ENUM_CLASS(SmoothieMakerFill, Empty, Small, Medium, Full)

BOOST_DEFINE_ENUM_CLASS(RestaurantType, FastFood, Diner, Restaurant)

BOOST_DEFINE_ENUM_CLASS(JumperPresetTypes, Normal, Portal)

struct RestaurantLevelPlayerData {
  bool IsUnlocked = false;
  std::vector<int> FoodUnlockedLevels;
};
BOOST_DESCRIBE_STRUCT(RestaurantLevelPlayerData, (), (IsUnlocked, FoodUnlockedLevels))

/// Progress of a creature that is won by stickers.
struct EggRewardsPlayerData {
  bool IsEggUnlocked = false;
  bool IsEggSpawned = false;
  std::vector<bool> CollectedStickers;
};
BOOST_DESCRIBE_STRUCT(EggRewardsPlayerData, (), (IsEggUnlocked, IsEggSpawned, CollectedStickers))

struct SerializableVector2 {
  float x = 0, y = 0;
};
BOOST_DESCRIBE_STRUCT(SerializableVector2, (), (x, y))
