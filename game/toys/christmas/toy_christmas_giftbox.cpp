/*
 * Registers the box as a component; its behaviour is in the header.
 */
#include "game/toys/christmas/toy_christmas_giftbox.h"
#include "engine/scene/authored.h"

REGISTER_COMPONENT(ToyChristmasGiftbox)
