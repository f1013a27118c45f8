#include "game/cheats/debug_commands_controller.h"
#include <algorithm>
#include <charconv>
#include <optional>
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/scene/authored.h"
#include "engine/scene/scene.h"
#include "game/coins/coins_bar.h"
#include "game/frame/progress/player_data_manager.h"
#include "game/frame/ui/item_button.h"
#include "game/minigames/basketball/basketball_game_controller.h"
#include "game/minigames/jumper/jumper_controller_v2.h"
#include "game/minigames/merge/merge_game_controller.h"
#include "game/minigames/restaurant/server_game_manager.h"
#include "sdk/debug/debug_console.h"

REGISTER_COMPONENT(DebugCommandsController)

namespace {

constexpr int MOST_COINS = 100000;

/// The number after the word, or `otherwise` without one. What is no number is logged and gives nothing.
std::optional<int> ReadNumber(const std::string& entered, int otherwise) {
  const std::vector<std::string> words = Split(entered, ' ');
  if (words.size() < 2) return otherwise;
  const std::string& word = words[1];
  int number = 0;
  const auto [end, error] = std::from_chars(word.data(), word.data() + word.size(), number);
  if (error == std::errc() && end == word.data() + word.size()) return number;
  LogError("Not a whole number: '" + word + "'");
  return std::nullopt;
}

void AddCoins(const std::string& entered) {
  PlayerDataManager& player = PlayerDataManager::Instance();
  if (int(player.Coins) < MOST_COINS) {
    const std::optional<int> amount = ReadNumber(entered, 10000);
    if (!amount) return;
    player.Coins = std::clamp(int(player.Coins) + std::clamp(*amount, 0, MOST_COINS), 0, MOST_COINS);
  }
  if (CoinsBar::instance) CoinsBar::instance->UpdateText();
}

void SkipJumperRows(const std::string& entered) {
  JumperControllerV2* jumper = FindComponent<JumperControllerV2>();
  if (!jumper) return;
  if (const std::optional<int> rows = ReadNumber(entered, 240)) jumper->AddProgress(*rows);
}

/// Screens without the signs of locks, to be photographed.
void ToggleAdLocks(const std::string& entered) {
  const std::vector<std::string> words = Split(entered, ' ');
  if (words.size() < 2) return LogWarning(Text("No arguments detected for ", entered, " | expected: ", entered, " on/off"));
  const std::string wanted = ToLower(words[1]);
  if (wanted != "on" && wanted != "off") return;
  for (ItemButton* button : FindComponents<ItemButton>(true)) button->SetLockButtonVisibility(wanted == "on");
}

/// Wins the level of the mini-game that is open; in other scenes it does nothing.
template <class Game, void (Game::*Win)()>
void WinLevel(const std::string&) {
  if (Game* game = FindComponent<Game>()) (game->*Win)();
}

}  // namespace

void DebugCommandsController::FirstFrame() {
  const struct {
    const char *word, *description;
    void (*handler)(const std::string&);
  } commands[] = {
    {"addcoins", "Adds coins: addcoins 500; 10000 without a number", AddCoins},
    {"winjumper", "Wins the jumper's level", WinLevel<JumperControllerV2, &JumperControllerV2::DebugEndLevel>},
    {"skiprows", "Goes up in the jumper: skiprows 100; 240 without a number", SkipJumperRows},
    {"winbasketball", "Wins the basketball level", WinLevel<BasketballGameController, &BasketballGameController::DebugEndLevel>},
    {"winfood", "Completes the restaurant's level", WinLevel<ServerGameManager, &ServerGameManager::CompleteLevel>},
    {"itemlocks", "Shows or hides the locks of clothes and other things: itemlocks off", ToggleAdLocks},
    {"winmerge", "Wins the merge level", WinLevel<MergeGameController, &MergeGameController::DebugWinLevel>},
  };
  for (const auto& command : commands) DebugConsole::AddCommand(command.word, command.description, command.handler, !requireConsoleUnlock);
}
