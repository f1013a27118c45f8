#include "game/creatures/roster/animals_manager.h"
#include "game/frame/progress/gifts_data_manager.h"
#include "game/frame/progress/player_data_manager.h"
#include "game/frame/util/extensions.h"
#include "game/rooms/painting.h"
#include "game/rooms/room_background_loader.h"
#include "game/rooms/room_base.h"
#include "game/toys/items/items_display_base.h"

// How wide the room is: it reaches a bit further than what stands in it, and its walls, its backgrounds and the camera
// follow that.

namespace {

constexpr float WALL_Y = 2.1f, WALL_Z = 5;
constexpr float WALL_INSET = 1;                              // the walls stand so far inside the room's ends

}  // namespace

Vec2 RoomBase::GetRoomWidth(bool includeRoomExtensions) const {
  SerializableVector2 extension;
  if (includeRoomExtensions) extension = PlayerDataManager::Instance().GetRoomExtension(roomID);
  int left = INITIAL_LEFT_BOUND, right = INITIAL_RIGHT_BOUND;
  const Vec2 young = animalsManager ? animalsManager->GetBabyMinMax() : Vec2{};
  const Vec2 items = itemsDisplay ? itemsDisplay->GetMinMax() : Vec2{};
  for (Vec2 range : {young, Vec2{extension.x, extension.y}, items, GiftsDataManager::Instance().GetGiftsMinMax(), GetPaintingsMinMax()}) {
    left = std::min(left, int(range.x));
    right = std::max(right, int(range.y));
  }
  return {float(left), float(right)};
}

/// Walls and scenery follow the widths.
void RoomBase::FitToWidth() {
  if (leftWall) leftWall->SetLocalPosition({WALL_INSET - RoomWidthLeft, WALL_Y, WALL_Z});
  if (rightWall) rightWall->SetLocalPosition({RoomWidthRight - WALL_INSET, WALL_Y, WALL_Z});
  if (backgroundLoader) backgroundLoader->CheckForLoad(false);
}

void RoomBase::ExtendRoom(bool includeRoomExtensions) {
  // Creatures walk as far as things stand, also to one that has just come.
  const Vec2 things = GetRoomWidth(false), bounds = GetRoomWidth(includeRoomExtensions);
  RoomWidthLeftWithoutExt = std::abs(things.x) + ROOM_BOUND_PADDING;
  RoomWidthRightWithoutExt = std::abs(things.y) + ROOM_BOUND_PADDING;
  RoomWidthLeft = std::abs(bounds.x) + ROOM_BOUND_PADDING;
  RoomWidthRight = std::abs(bounds.y) + ROOM_BOUND_PADDING;
  FitToWidth();
}

void RoomBase::ExtendRoomWidth(float x) {
  ExtendRoom(false);
  if (x - ROOM_BOUND_PADDING < -RoomWidthLeft) RoomWidthLeft = ROOM_BOUND_PADDING - x;
  else if (x + ROOM_BOUND_PADDING > RoomWidthRight) RoomWidthRight = x + ROOM_BOUND_PADDING;
  else return;
  FitToWidth();
}

void RoomBase::ShowScenery(float left, float right) {
  if (backgroundLoader) backgroundLoader->LoadView(left, right);
}

void RoomBase::CreatePermanentExtension(float x) {
  PlayerDataManager& player = PlayerDataManager::Instance();
  SerializableVector2 extension = player.GetRoomExtension(roomID);
  if (x > 0) extension.y = std::max(extension.y, x);
  else extension.x = std::min(extension.x, x);
  player.AddRoomExtension(roomID, extension);
}

Vec2 RoomBase::GetPaintingsMinMax() const {
  Vec2 range;
  for (const Ref<Painting>& painting : paintings)
    if (painting && !painting->IsDestroyed) range = Including(range, painting->Position().x);
  return range;
}
