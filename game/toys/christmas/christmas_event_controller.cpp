#include "game/toys/christmas/christmas_event_controller.h"
#include "engine/scene/authored.h"
#include "game/toys/christmas/christmas_party_controller.h"

REGISTER_COMPONENT(ChristmasEventController)
