/*
 * Enters the game's own commands into the developers' console, and has the game begin anew
 * whenever the saved data is replaced. Both are set up in this component's first frame. One local
 * table pairs each typed word with its help text and its handler, and a loop passes the rows on.
 * The handlers are free functions from the other command files, so a new command needs a
 * declaration, a definition and a row here.
 */
#include "game/cheats/debug_commands_controller.h"
#include "engine/scene/authored.h"
#include "game/cheats/commands.h"
#include "sdk/debug/debug_console.h"
#include "sdk/debug/game_snapshots.h"

REGISTER_COMPONENT(DebugCommandsController)

void DebugCommandsController::FirstFrame() {
  // The numbers in the help texts repeat the defaults in the handlers: 10000 in AddCoins, 240 in
  // SkipJumperRows, 1 in SkipChristmasDay. Nothing ties them together, so change both.
  const struct {
    const char *word, *description;
    Command* handler;
  } commands[] = {
      {"addcoins", "Adds coins: addcoins 500; 10000 without a number", AddCoins},
      {"hatch", "Ends the wait of all eggs, also of new ones: taps open them", CompleteHatching},
      {"wakeup", "Wakes up all who sleep in beds", WakeUp},
      {"deletesave", "Deletes all progress and pictures, and quits", DeleteAllSavedData},
      {"winjumper", "Wins the jumper's level", WinJumperLevel},
      {"skiprows", "Goes up in the jumper: skiprows 100; 240 without a number", SkipJumperRows},
      {"unlockmain", "Unlocks all toys of the main room", UnlockAllJumperItems},
      {"ui", "Shows or hides the interface, for pictures: ui off", ToggleUI},
      {"locks", "Shows or hides the locks on things to choose: locks off", ToggleAdLocks},
      {"cake", "Asks for the birthday cake, which is never given now", AddBirthdayCake},
      {"winbasketball", "Wins the basketball level", WinBasketballLevel},
      {"winfood", "Completes the restaurant's level", WinFoodGame},
      {"fps", "Shows how smoothly the game runs", EnableFPSOverlay},
      {"unlockfood", "On the food map: unlocks all restaurants and recipes", UnlockAllFoodMap},
      {"completerecipe", "On the food map: completes the next recipe", CompleteFoodRecipe},
      {"resetfood", "Forgets the progress in all restaurants", ResetFoodMapProgress},
      {"dressup", "Dresses everybody by chance: dressup, or dressup full", DressUpAll},
      {"makeup", "Makes everybody up by chance", ApplyMakeupToAll},
      {"cleardress", "Takes off all clothes, and forgets those that were unlocked", ClearDressup},
      {"clearmakeup", "Washes off all make-up", ClearMakeUp},
      {"clearxmas", "Forgets the progress in the Christmas event, and quits", ClearChristmasEventData},
      {"skipday", "Moves the Christmas event on: skipday 3; 1 without a number", SkipChristmasDay},
      {"xmasdate", "Sets the Christmas event's first day: xmasdate 12-01", SetInitialChristmasEventDate},
      {"unlocksecond", "Unlocks all toys of the second room", UnlockAllMergeItems},
      {"winmerge", "Wins the merge level", WinMergeLevel},
      {"badges", "Puts the 'new' badges on again", ForceInitNotifications},
  };
  // The field is turned round here: its default, true, reaches the console as false.
  for (const auto& command : commands) DebugConsole::AddCommand(command.word, command.description, command.handler, !requireConsoleUnlock);
  // The open scene still works with the old progress when this is raised. BeginAnew therefore
  // locks saving first and only then loads the title.
  GameSnapshotController::OnSavedDataReplaced.Add(this, [] { BeginAnew(); });
}
