#include "game/toys/portal/portal_controller.h"
#include "engine/scene/authored.h"
#include "game/frame/input/collideable.h"
#include "game/toys/items/hover_feedback.h"

REGISTER_COMPONENT(PortalController)
