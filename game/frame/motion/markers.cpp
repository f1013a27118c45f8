/*
 * Registers the marker components, which have no code of their own here.
 */
#include "game/frame/motion/markers.h"
#include "engine/scene/authored.h"

REGISTER_COMPONENT(TriggerCameraMovement, AnimationGenerator, UnparentOnAwake)
