/*
 * Extends the room for good to the studio's left edge when the easel is placed, and initialises
 * the seat along with the easel itself.
 */
#include "game/toys/toys/toy_easel.h"
#include "engine/scene/authored.h"
#include "game/frame/input/collideable.h"
#include "game/frame/input/hover_feedback.h"
#include "game/frame/scenes/room.h"
#include "game/toys/toys/toy_easel_seat.h"

namespace {
constexpr float VISIBLE_ROOM_BOUND_LEFT = -52;       // the studio
}

void ToyEasel::Init() {
  UnlockableItem::Init();
  seat->Init();
}

void ToyEasel::PlacedIn(Room& room) { room.CreatePermanentExtension(VISIBLE_ROOM_BOUND_LEFT); }

REGISTER_COMPONENT(ToyEasel)
