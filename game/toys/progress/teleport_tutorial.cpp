/*
 * Marks the teleporting tutorial as completed once the given delay has passed, unless the player
 * data says so already.
 */
#include "game/toys/progress/teleport_tutorial.h"
#include "engine/scene/authored.h"
#include "game/frame/progress/player_data_manager.h"

void TeleportTutorial::TryStartTeleportingTutorial(float delay) {
  if (PlayerDataManager::Instance().CompletedTeleportingTutorial) return;
  CallLater(delay, [] { PlayerDataManager::Instance().CompletedTeleportingTutorial = true; });
}

REGISTER_COMPONENT(TeleportTutorial)
