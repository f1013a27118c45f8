#include "game/toys/machines/machine.h"
#include "engine/scene/authored.h"
#include "game/creatures/adult/animal_behaviour.h"
#include "game/frame/input/collideable.h"
#include "game/toys/items/hover_feedback.h"

REGISTER_COMPONENT(Machine)
