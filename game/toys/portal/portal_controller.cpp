#include "game/toys/portal/portal_controller.h"
#include "engine/scene/authored.h"
#include "game/frame/input/collideable.h"
#include "game/frame/input/hover_feedback.h"
#include "game/toys/items/items_display_base.h"

void PortalController::PlacedIn(Room&) { ItemsDisplayBase::instance->PortalController = this; }

REGISTER_COMPONENT(PortalController)
