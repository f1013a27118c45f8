#include "game/toys/toys/toy_easel.h"
#include "engine/scene/authored.h"
#include "game/creatures/adult/animal_behaviour.h"
#include "game/frame/scenes/room.h"

namespace {
constexpr float VISIBLE_ROOM_BOUND_LEFT = -52;       // the studio
}

void ToyEasel::PlacedIn(Room& room) { room.CreatePermanentExtension(VISIBLE_ROOM_BOUND_LEFT); }

REGISTER_COMPONENT(ToyEasel)
