/*
 * Answers a tap, or a creature's knock on the rim, with a sound and a wiggle; a tap also calls up
 * the cannon's hint.
 */
#include "game/minigames/basketball/basketball_hoop.h"
#include "engine/scene/authored.h"
#include "engine/scene/tween.h"
#include "game/frame/audio/minigame_sounds.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/motion/squash.h"
#include "game/minigames/basketball/basketball_cannon.h"

void BasketballHoop::Rattle() {
  SoundController::PlayMinigameSound(MinigameSounds::BasketballHitRim);
  // Knocks can follow quickly, so a wiggle under way is dropped first.
  Tweens::Cancel(ring.Get());
  Wiggle(ring.Get());
}

void BasketballHoop::OnTouch(const PelTouchPtr&) {
  Rattle();
  cannon->ShowHint();
}

REGISTER_COMPONENT(BasketballHoop)
