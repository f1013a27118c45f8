#include "game/toys/toys/toy_vacuum.h"
#include "engine/scene/authored.h"
#include "game/creatures/adult/animal_behaviour.h"
#include "game/frame/scenes/room.h"

void ToyVacuum::PlacedIn(Room& room) { path = room.Places("vacuumPath"); }

REGISTER_COMPONENT(ToyVacuum)
