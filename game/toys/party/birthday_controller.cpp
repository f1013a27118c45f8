#include "game/toys/party/birthday_controller.h"
#include "engine/scene/authored.h"

REGISTER_COMPONENT(BirthdayController)
