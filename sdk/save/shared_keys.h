#pragma once

// Keys that the game writes and the kit reads or treats apart.

namespace SharedKeys {

// In the preferences alone: they belong to the device, not to the player's progress.
constexpr const char* SFX = "SFX";                             // 0: off
constexpr const char* MUSIC = "Music";                         // 0: off
constexpr const char* GAME_LAUNCHED = "gameLaunched";          // 1: there has been a room

constexpr const char* UNLOCKED_GAMES_COUNT = "UnlockedGamesCount";

}  // namespace SharedKeys
