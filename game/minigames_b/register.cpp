/*
 * Hands the coin, shop, make-up and painting classes to ClassRegistry in one call, so that a
 * caller needs only RegisterMinigamesB and not the header of each class.
 */
#include "game/minigames_b/register.h"
#include "engine/scene/authored.h"
#include "game/frame/ui/lerp_color.h"
#include "game/frame/ui/lerp_scale.h"
#include "game/frame/ui/popups_manager.h"
#include "game/minigames_b/coins_popups.h"
#include "game/minigames_b/make_up_skins_manager.h"
#include "game/minigames_b/painting.h"
#include "game/minigames_b/shop_controller.h"
#include "game/minigames_b/shop_item_button.h"

void RegisterMinigamesB() {
  ClassRegistry::Add<CoinsBar, Coin, CoinGiftPopup, ShopController, ShopItemButton>();
  ClassRegistry::Add<MakeUpSkinsManager, Painting>();
}
