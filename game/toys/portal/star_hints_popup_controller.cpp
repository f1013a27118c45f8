/*
 * Registers the popup as a component; its behaviour stands inline in the header.
 */
#include "game/toys/portal/star_hints_popup_controller.h"
#include "engine/scene/authored.h"

REGISTER_COMPONENT(StarHintsPopupController)
