#pragma once

// Save keys that several files use. Those of the player's progress are in player_data_manager.h.

namespace SaveKeys {

constexpr const char* TUTORIAL_MODE = "tutorialMode";          // 1: the first visit is over
constexpr const char* GAMES_UNLOCKED = "GamesUnlocked";        // 1: there has been a grown creature
constexpr const char* COIN_GIFT_ACTIVE = "CoinGiftActive";     // 1: a box of coins waits

}  // namespace SaveKeys
