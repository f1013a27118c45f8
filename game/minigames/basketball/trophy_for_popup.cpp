/*
 * Chooses the picture each time the popup is enabled: the star, or the trophy for the saved level,
 * counted from 1, so level 3 takes index 2.
 */
#include "game/minigames/basketball/trophy_for_popup.h"
#include "engine/scene/authored.h"
#include "game/frame/progress/player_data_manager.h"
#include "sdk/save/saved_data.h"

void TrophyForPopUp::Enabled() {
  const PlayerDataManager& player = PlayerDataManager::Instance();
  if (isStar) {
    trophy->picture = star;
    return;
  }
  const int level = player.TrophieLevel, count = int(trophies.size());
  if (SavedData::GetInt(ALL_TROPHIES_FLAG) == 1 || level <= 0 || level > count) return Object()->SetActive(false);
  trophy->picture = trophies[size_t(level) - 1];
  // Once the last trophy has been shown, later popups hide this object unless it is for the star.
  if (level == count) SavedData::SetInt(ALL_TROPHIES_FLAG, 1);
}

REGISTER_COMPONENT(TrophyForPopUp)
