/*
 * Shows as many trophies as the player has won and widens the room for them.
 */
#include "game/toys/progress/trophies.h"
#include "engine/scene/authored.h"
#include "engine/scene/scene_object.h"
#include "game/frame/progress/player_data_manager.h"
#include "game/frame/scenes/room.h"
#include "game/frame/util/extensions.h"

void Trophies::InitTrophies() {
  // Read once: a level that is set already is kept.
  if (trophieLevel == -1) trophieLevel = PlayerDataManager::Instance().TrophieLevel;
  // At level 2, trophies 0 and 1 are shown.
  for (size_t i = 0; i < trophies.size(); ++i) trophies[i]->SetActive(int(i) < trophieLevel);
  // Measured to the list's last trophy, even while it is hidden.
  if (trophieLevel > 0 && !trophies.empty()) Room::current->ExtendRoomWidth(trophies.back()->Position().x);
}

Vec2 Trophies::GetMinMax() const {
  Vec2 range;
  for (const Ref<SceneObject>& trophy : trophies)
    if (trophy && trophy->IsActive()) range = Including(range, trophy->Position().x);
  return range;
}

REGISTER_COMPONENT(Trophies)
