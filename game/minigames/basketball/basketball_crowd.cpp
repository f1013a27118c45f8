/*
 * Answers a tap on the stands with a sound and an effect at the finger.
 */
#include "game/minigames/basketball/basketball_crowd.h"
#include "engine/scene/authored.h"
#include "game/frame/audio/minigame_sounds.h"
#include "game/frame/audio/sound_controller.h"

void BasketballCrowd::OnTouch(const PelTouchPtr& touch) {
  SoundController::PlayMinigameSound(MinigameSounds::BasketballCrowdGreets);
  greeting.Instantiate(nullptr, {touch->pos.x, touch->pos.y, Position().z});
  // Waves back only from "watch", so a tap doesn't cut short a hit or a miss.
  if (Find<Animator>()->IsState("watch")) Watch("greet");
}

REGISTER_COMPONENT(BasketballCrowd)
