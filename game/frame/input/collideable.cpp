#include "game/frame/input/collideable.h"
#include "engine/scene/authored.h"
#include "game/frame/input/touchable.h"

REGISTER_COMPONENT(Collideable)
