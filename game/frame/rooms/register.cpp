#include "game/frame/rooms/register.h"
#include "engine/scene/authored.h"
#include "game/creatures/skins/cloth_skins_manager.h"
#include "game/creatures/trash/trash_manager.h"
#include "game/frame/input/camera_movement.h"
#include "game/frame/rooms/main_room.h"
#include "game/frame/rooms/room_background_loader.h"
#include "game/frame/rooms/room_ui_manager.h"
#include "game/toys/hover_feedback_controller.h"

void RegisterRooms() {
  ClassRegistry::Add<MainRoom, RoomUIManager>();
  ClassRegistry::Add<RoomBackgroundPart, RoomBackgroundLoader>();
}
