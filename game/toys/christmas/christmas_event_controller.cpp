#include "game/toys/christmas/christmas_event_controller.h"
#include "engine/scene/authored.h"

REGISTER_COMPONENT(ChristmasEventController)
