/*
 * Shows or hides the four buttons in one go by switching their scene objects, whatever state each
 * had before.
 */
#include "game/rooms/room_ui_manager.h"
#include "engine/scene/authored.h"
#include "game/coins/coins_bar.h"
#include "game/creatures/care/food_items_manager.h"

void RoomUIManager::ToggleAllButtons(bool isShown) {
  for (const Ref<UiButton>& button : {gamesButton, backButton, shopButton, settingsButton}) button->Object()->SetActive(isShown);
}

REGISTER_COMPONENT(RoomUIManager)
