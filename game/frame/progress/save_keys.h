#pragma once

// Save keys that several files use. Those of the player's progress are in player_data_manager.h.

namespace SaveKeys {

constexpr const char* TUTORIAL_MODE = "tutorialMode";          // 1: the first visit is over
constexpr const char* GAMES_UNLOCKED = "GamesUnlocked";        // 1: there has been a grown creature
constexpr const char* COIN_GIFT_ACTIVE = "CoinGiftActive";     // 1: a box of coins waits
constexpr const char* CLOTHES_RACK_CLAIMED = "ClothesRackOwned";         // 1: the demasking machine has come
constexpr const char* KITCHEN_CLAIMED = "KitchenClaimed";      // 1: it has stood in the room
constexpr const char* SCROLL_TO_TROPHIES = "scrollToTrophy";   // 1: one was won, and not yet seen on its shelf

}  // namespace SaveKeys
