/*
 * Enters the room classes into ClassRegistry, grouped by job: the rooms with their door and
 * buttons, the background pieces, the backdrops with the tracker, the list of games, and its
 * popup. RegisterFrame calls this after touch and motion and before it adds its own classes for
 * sound and scenes.
 */
#include "game/frame/rooms/register.h"
#include "game/creatures/care/food_items_manager.h"
#include "game/creatures/eggs/egg_rewards_controller.h"
#include "game/creatures/roster/animals_manager.h"
#include "game/creatures/skins/cloth_skins_manager.h"
#include "game/creatures/talk/mind_bubble.h"
#include "game/creatures/trash/dirt_spawner.h"
#include "game/creatures/trash/trash_manager.h"
#include "game/frame/input/camera_movement.h"
#include "game/frame/rooms/backdrops.h"
#include "game/frame/rooms/games_manager.h"
#include "game/frame/rooms/main_room.h"
#include "game/frame/rooms/room_background_loader.h"
#include "game/frame/rooms/room_door.h"
#include "game/frame/rooms/room_ui_manager.h"
#include "game/frame/rooms/second_room.h"
#include "game/frame/rooms/temp_tracker.h"
#include "game/frame/toys/register_toys.h"
#include "game/frame/ui/lerp_color.h"
#include "game/frame/ui/lerp_scale.h"
#include "game/frame/ui/new_item_notification.h"
#include "game/frame/ui/notification_controller.h"
#include "game/frame/ui/popups_manager.h"
#include "game/minigames_b/coins_bar.h"
#include "game/minigames_b/make_up_skins_manager.h"
#include "game/minigames_b/painting.h"
#include "game/minigames_b/shop_controller.h"
#include "game/toys/birthday_controller.h"
#include "game/toys/christmas_event_controller.h"
#include "game/toys/gifts_manager.h"
#include "game/toys/hover_feedback_controller.h"
#include "game/toys/items_display_base.h"
#include "game/toys/teleport_tutorial.h"
#include "game/toys/trophies.h"

void RegisterRooms() {
  // The concrete rooms are listed, not RoomBase, which they share as a base for their common start
  // and timing.
  ClassRegistry::Add<MainRoom, SecondRoom, RoomDoor, RoomUIManager>();
  ClassRegistry::Add<RoomBackgroundPart, RoomBackgroundLoader>();
  ClassRegistry::Add<BackgroundUI, GradientBackground, TempTracker>();
  // A new kind of entry for the games list belongs in this call, and its header among the
  // includes, since the type is named here.
  ClassRegistry::Add<GamesManager, GameListGame, GameListFoodGame>();
  ClassRegistry::Add<GamesPopup>();
}
