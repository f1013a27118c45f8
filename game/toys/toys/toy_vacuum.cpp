#include "game/toys/toys/toy_vacuum.h"
#include "engine/scene/authored.h"
#include "game/creatures/adult/animal_behaviour.h"

REGISTER_COMPONENT(ToyVacuum)
