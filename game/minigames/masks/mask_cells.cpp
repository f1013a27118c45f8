#include "game/minigames/masks/mask_cells.h"
#include "engine/scene/authored.h"

REGISTER_COMPONENT(StickerButton)
