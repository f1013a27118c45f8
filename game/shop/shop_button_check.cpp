/*
 * Registers the component that switches its claim button off when enabled.
 */
#include "game/shop/shop_button_check.h"
#include "engine/scene/authored.h"

REGISTER_COMPONENT(ShopButtonCheck)
