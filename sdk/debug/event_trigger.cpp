/*
 * Registers the component; its behaviour is all inline in the header.
 */
#include "sdk/debug/event_trigger.h"
#include "engine/scene/authored.h"

REGISTER_COMPONENT(EventTrigger)
