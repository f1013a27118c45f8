/*
 * Switches the games, back and shop buttons together through their objects' active state.
 */
#include "game/frame/rooms/room_ui_manager.h"

void RoomUIManager::ToggleAllButtons(bool isShown) {
  for (const Ref<UiButton>& button : {gamesButton, backButton, shopButton}) button->Object()->SetActive(isShown);
}
