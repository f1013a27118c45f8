/*
 * Sets the saved completion mark after the delay, and does nothing when it is set already.
 */
#include "game/toys/teleport_tutorial.h"
#include "game/frame/progress/player_data_manager.h"

void TeleportTutorial::TryStartTeleportingTutorial(float delay) {
  if (PlayerDataManager::Instance().CompletedTeleportingTutorial) return;
  CallLater(delay, [] { PlayerDataManager::Instance().CompletedTeleportingTutorial = true; });
}
