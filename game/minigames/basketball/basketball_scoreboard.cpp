/*
 * Writes both numbers on the board and lets one jump only if its text changes, so `Show` can be
 * called again with the same values without any stir.
 */
#include "game/minigames/basketball/basketball_scoreboard.h"
#include "engine/scene/authored.h"
#include "engine/scene/tween.h"

namespace {

constexpr float JUMP = 1.7f, JUMP_TIME = 0.25f;        // of a number that has changed

void Count(TextRenderer& number, size_t value) {
  if (number.text == std::to_string(value)) return;
  number.SetText(std::to_string(value));
  Tweens::Pulse(number.Object(), JUMP, JUMP_TIME).SetEase(Ease::OutQuad);
}

}  // namespace

void BasketballScoreboard::Show(int hitCount, size_t friendCount) {
  Count(*hits, size_t(hitCount));
  Count(*friends, friendCount);
}

REGISTER_COMPONENT(BasketballScoreboard)
