/*
 * Gives creatures their sounds through one header: the real controller where its header is found
 * at build time, otherwise small types whose `PlayAnimalSound` does nothing.
 */
#pragma once
#if __has_include("game/frame/audio/sound_controller.h")
#include "game/frame/audio/sound_controller.h"
#else
// Silence, until the sound controller is there.
enum class AnimalSounds { AnimalPickup, AnimalDrop, AnimalOuch, AnimalChewing, AnimalYaaYY, AnimalConversation };
struct SoundOptions {
  float volume = 1;
  bool spatial = false;
  float x = 0;
};
struct SoundController {
  static void PlayAnimalSound(AnimalSounds, const SoundOptions& = {}) {}
};
#endif
