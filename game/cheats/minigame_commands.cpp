/*
 * Passes console commands on to the mini-game that is open. Most are one call of a method on the
 * game's controller, looked up in the scene by its type; where there is none, nothing happens.
 * Only the reset of the restaurants works on the stored progress itself.
 */
#include "engine/scene/scene.h"
#include "game/cheats/commands.h"
#include "game/frame/progress/player_data_manager.h"
#include "game/minigames/basketball/basketball_game_controller.h"
#include "game/minigames/jumper/jumper_controller_v2.h"
#include "game/minigames/merge/merge_game_controller.h"
#include "game/minigames/restaurant/food_map_controller.h"
#include "game/minigames/restaurant/server_game_manager.h"

namespace {

/// Calls an operation of the mini-game that is open.
template <class Game, class... Args>
void Call(void (Game::*operation)(Args...), Args... args) {
  // The class to look for comes from the method pointer. Args is deduced from the method's
  // parameters and from the values passed, and both must agree exactly: an int fits only a
  // parameter of type int.
  if (Game* game = FindComponent<Game>()) (game->*operation)(args...);
}

}  // namespace

void WinJumperLevel(const std::string&) { Call(&JumperControllerV2::DebugEndLevel); }
void WinBasketballLevel(const std::string&) { Call(&BasketballGameController::DebugEndLevel); }
void WinFoodGame(const std::string&) { Call(&ServerGameManager::CompleteLevel); }
void WinMergeLevel(const std::string&) { Call(&MergeGameController::DebugWinLevel); }
void UnlockAllFoodMap(const std::string&) { Call(&FoodMapController::DebugUnlockAll); }
void CompleteFoodRecipe(const std::string&) { Call(&FoodMapController::DebugCompleteRecipe); }

void SkipJumperRows(const std::string& entered) {
  if (const std::optional<int> rows = NumberArgument(entered, 240)) Call(&JumperControllerV2::AddProgress, *rows);
}

void ResetFoodMapProgress(const std::string&) {
  // This needs no open map. The reload comes after it, so that an open map is built from the
  // cleared data.
  PlayerDataManager::Instance().ClearRestaurantsData();
  ReloadScene(Scenes::FoodGameMap);
}
