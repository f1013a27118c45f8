/*
 * Fakes a coin's turn by swinging its x scale between -1 and 1.
 */
#include "game/minigames/jumper/jumper_coin_v2.h"
#include <cmath>
#include "engine/scene/authored.h"
#include "engine/scene/clock.h"

void JumperCoinV2::FrameStep() { Object()->SetLocalScale({float(std::sin(4 * Clock::Time())), 1, 1}); }

REGISTER_COMPONENT(JumperCoinV2)
