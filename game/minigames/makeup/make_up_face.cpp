#include "game/minigames/makeup/make_up_face.h"
#include "engine/scene/authored.h"

REGISTER_COMPONENT(MakeUpFace)
