#include "game/toys/portal/collectable_stars_controller.h"
#include "engine/scene/authored.h"

REGISTER_COMPONENT(CollectableStarsController)
