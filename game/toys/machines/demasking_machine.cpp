#include "game/toys/machines/demasking_machine.h"
#include "engine/scene/authored.h"
#include "game/creatures/adult/animal_behaviour.h"
#include "game/frame/input/collideable.h"
#include "game/frame/input/hover_feedback.h"
#include "game/toys/items/items_display_base.h"

void DemaskingMachine::PlacedIn(Room&) { ItemsDisplayBase::instance->DemaskingMachine = this; }
void DemaskingMachine::PutAnimalInPod(AnimalBehaviour*) {}
void DemaskingMachine::TryForceRemove(AnimalBehaviour*) {}

REGISTER_COMPONENT(DemaskingMachine)
