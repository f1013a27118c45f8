#include "game/toys/machines/machine.h"
#include "engine/scene/authored.h"
#include "game/creatures/adult/animal_behaviour.h"
#include "game/frame/input/collideable.h"
#include "game/frame/input/hover_feedback.h"
#include "game/toys/items/items_display_base.h"

void Machine::PlacedIn(Room&) { ItemsDisplayBase::instance->MatchingMachine = this; }

REGISTER_COMPONENT(Machine)
