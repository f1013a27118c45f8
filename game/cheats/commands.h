#pragma once
#include <optional>
#include <string>
#include "game/frame/scenes/scenes.h"

/// What the game's console commands do. Each gets the whole line that was typed; what a command needs and can't find in the open scene,
/// it leaves alone.
using Command = void(const std::string& entered);

// ---- Progress (progress_commands.cpp) ----
Command AddCoins, DeleteAllSavedData, ForceInitNotifications, ClearChristmasEventData, SkipChristmasDay, SetInitialChristmasEventDate;
/// After the saved progress was replaced: the scene that played the old one ends without a trace, and the title begins anew.
void BeginAnew();

// ---- Rooms and screens (room_commands.cpp) ----
Command CompleteHatching, WakeUp, UnlockAllJumperItems, UnlockAllMergeItems, ToggleUI, ToggleAdLocks, AddBirthdayCake, EnableFPSOverlay;

// ---- Mini-games (minigame_commands.cpp) ----
Command WinJumperLevel, SkipJumperRows, WinBasketballLevel, WinFoodGame, WinMergeLevel, UnlockAllFoodMap, CompleteFoodRecipe, ResetFoodMapProgress;

// ---- Clothes and make-up (dressing_commands.cpp) ----
Command DressUpAll, ApplyMakeupToAll, ClearDressup, ClearMakeUp;

// ---- For all of them (progress_commands.cpp) ----

/// What stands between the first blank and the second. "ui " has an empty one, "ui" none.
std::optional<std::string> Argument(const std::string& entered);
/// The argument as a number, or `otherwise` without one. What is no number is logged and gives nothing.
std::optional<int> NumberArgument(const std::string& entered, int otherwise);
/// Loads the open scene anew, so that it shows what has changed. With a name only if it is that one.
void ReloadScene(Scenes only = Scenes::None);
