/*
 * Registers the three components with the engine, for scenes to use.
 */
#include "game/frame/progress/persistence_parts.h"
#include "engine/scene/authored.h"

REGISTER_COMPONENT(DontDestroy, GlobalVariables, Saveable)
