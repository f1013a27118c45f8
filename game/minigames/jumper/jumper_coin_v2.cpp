#include "game/minigames/jumper/jumper_coin_v2.h"
#include <cmath>
#include "engine/scene/authored.h"
#include "engine/scene/clock.h"

namespace {
constexpr float TURNS = 4;                     // radians a second
constexpr float EDGE = 0.18f;                  // of its width, seen from the side
}  // namespace

void JumperCoinV2::FrameStep() {
  const float front = float(std::abs(std::sin(TURNS * Clock::Time())));
  Object()->SetLocalScale({Lerp(EDGE, 1, front), 1, 1});
}

REGISTER_COMPONENT(JumperCoinV2)
