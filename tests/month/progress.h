#pragma once
#include <set>
#include <string>
#include <vector>
#include "engine/data/table.h"
#include "game/creatures/roster/animal_spawn_data.h"

/// What the player has, and what is longed for next.
struct Progress {
  std::set<std::string> things;      // "friend AppleBear", "toy Trampoline", "game Jumper", "trophy 1", "clothes 1"
  int coins = 0;
  int nextPrice = 0;                 // of the cheapest friend that is still to be had for coins; 0: none is
  int seconds = 0;                   // that the visit took
  int firstFriendAfter = 0;          // seconds until the very first one was grown up

  /// As it stands now, in a room.
  static Progress Read();
};

/// The friends that are still to be had for coins, the cheapest first.
std::vector<TableAsset<AnimalSpawnData>> FriendsForCoins();
