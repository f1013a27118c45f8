/*
 * Plays a party sound at an x position with the volume and delay listed for its type in
 * birthdaySounds; a type without an entry stays silent, and a caller's delay above 0 replaces the
 * listed one.
 */
#include "game/toys/party/celebration_sounds_controller.h"
#include "engine/base/find.h"
#include "engine/scene/authored.h"
#include "game/frame/audio/sound_controller.h"

void CelebrationSoundsController::PlaySound(CelebrationSounds type, float positionX, float delay, bool playRandom) const {
  const CelebrationSoundEntry* entry = FindBy(birthdaySounds, &CelebrationSoundEntry::soundType, type);
  if (!entry) return;
  SoundController::Play(type, {.volume = entry->volume, .spatial = true, .x = positionX, .delay = delay > 0 ? delay : entry->delay,
                               .firstClip = !playRandom});
}

REGISTER_COMPONENT(CelebrationSoundsController)
