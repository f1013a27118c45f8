/*
 * Changes the saved progress from the console, and holds the helpers that all command files share:
 * reading an argument and reloading a scene. A command reads its argument, changes the data
 * through its manager, and then refreshes the display, reloads the scene or quits. Where old state
 * in memory could be written back over the new, saving is locked before the scene ends.
 */
#include <algorithm>
#include "engine/app/app.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/data/files.h"
#include "engine/scene/scene.h"
#include "game/cheats/commands.h"
#include "game/coins/coins_bar.h"
#include "game/creatures/adult/animal_behaviour.h"
#include "game/frame/progress/christmas_event_data_manager.h"
#include "game/frame/progress/player_data_manager.h"
#include "game/frame/ui/notification_initializer.h"
#include "sdk/save/saved_data.h"

namespace {
constexpr int MOST_COINS = 100000;
constexpr int PICTURE_COUNT = 6;               // that the coloring game saves
}  // namespace

// ---- For all commands ----

std::optional<std::string> Argument(const std::string& entered) {
  const std::vector<std::string> words = Split(entered, ' ');
  // "addcoins 500 7" gives "500"; further words are ignored. Two blanks after the command give an
  // empty argument, not the next word.
  return words.size() < 2 ? std::nullopt : std::optional(words[1]);
}

std::optional<int> NumberArgument(const std::string& entered, int otherwise) {
  const std::optional<std::string> word = Argument(entered);
  // Only a missing word leads to the default. A wrong one gives nothing, so callers must check the
  // result. The range is theirs to check as well: negative numbers pass.
  if (!word) return otherwise;
  const std::optional<int> number = ParseInt(*word);
  if (!number) LogError("Not a whole number: '" + *word + "'");
  return number;
}

void ReloadScene(Scenes only) {
  const std::string name = SceneLoader::ActiveName();
  // The comparison is by text, so the names in Scenes must match those of the scenes exactly.
  if (only == Scenes::None || name == EnumName(only)) SceneLoader::Load(name);
}

void BeginAnew() {
  // Locked before the load, or the ending scene could write the old progress over the new.
  SavedData::SetLocked(true);
  SceneLoader::Load(EnumName(Scenes::IntroScene));
  // A static is initialized once, so the handler is added at the first call and stays for good.
  // That is why it has to ask for the lock: ordinary scene changes also reach it.
  static const int unlock = SceneLoader::onSceneUnloaded.Add([](const std::string&) {
    if (!SavedData::IsLocked() || SceneLoader::All().size() > 1) return;       // that of the kept objects never unloads
    SavedData::SetLocked(false);
    LazySingles::ResetAll();
  });
  (void)unlock;
}

// ---- Coins, and everything ----

void AddCoins(const std::string& entered) {
  PlayerDataManager& player = PlayerDataManager::Instance();
  if (int(player.Coins) < MOST_COINS) {
    const std::optional<int> amount = NumberArgument(entered, 10000);
    if (!amount) return;
    // The inner clamp comes before the sum, so that a huge number can't overflow it: with 99000
    // coins, 2000000000 becomes 100000, the sum is 199000, and 100000 is stored. A negative amount
    // counts as 0.
    player.Coins = std::clamp(int(player.Coins) + std::clamp(*amount, 0, MOST_COINS), 0, MOST_COINS);
  }
  if (CoinsBar::instance) CoinsBar::instance->UpdateText();
}

void DeleteAllSavedData(const std::string&) {
  SavedData::Clear();
  for (int i = 0; i < PICTURE_COUNT; ++i) Files::Remove(Files::DataPath(Text("Picture", i, ".png")));
  for (int type = 0; type <= ANIMAL_TYPE_COUNT; ++type) AnimalBehaviour::ClearMask(AnimalTypes(type));
  SavedData::SetLocked(true);                  // what ends now would save itself again
  App::RequestQuit();
}

void ForceInitNotifications(const std::string&) {
  if (NotificationInitializer::instance) NotificationInitializer::instance->InitNotifications();
  ReloadScene();
}

// ---- The Christmas event ----

void ClearChristmasEventData(const std::string& entered) {
  // The beds' end times are reset as well, before the event's own data.
  WakeUp(entered);
  ChristmasEventDataManager::Instance().DebugClearGiftsData();
  App::RequestQuit();
}

void SkipChristmasDay(const std::string& entered) {
  const std::optional<int> days = NumberArgument(entered, 1);
  if (!days) return;
  ChristmasEventDataManager::Instance().DebugSkipDays(*days);
  ReloadScene(Scenes::MainRoom);
}

void SetInitialChristmasEventDate(const std::string& entered) {
  // The text goes on as it was typed; it isn't checked here. Without one there is a warning, but
  // the main room is reloaded all the same.
  if (const std::optional<std::string> date = Argument(entered)) ChristmasEventDataManager::Instance().DebugSetInitialEventDate(*date);
  else LogWarning(Text("Missing argument for ", entered, ", e.g.: ", entered, " 12-01"));
  ReloadScene(Scenes::MainRoom);
}
