#include "game/toys/toys/toy_easel.h"
#include "engine/scene/authored.h"
#include "game/creatures/adult/animal_behaviour.h"

REGISTER_COMPONENT(ToyEasel)
