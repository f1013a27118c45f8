/*
 * Plays a restaurant's sounds, with all creature speech going through the one animalSound so that
 * a new utterance replaces the last. Talk repeats a sound by routine, and isLoopHeard records
 * whether the loop or a single call started what is heard now. Kitchen sounds bypass that slot and
 * overlap freely.
 */
#include "game/minigames/restaurant/food_game_sound_controller.h"
#include "engine/scene/authored.h"
#include "game/frame/audio/animal_sounds.h"
#include "game/frame/audio/interaction_sounds.h"
#include "game/frame/audio/main_room_toys_sounds.h"
#include "game/frame/audio/ui_sounds.h"

namespace {
constexpr float END_VOLUME = 0.6f;
}

// ---- Creatures ----

bool FoodGameSoundController::IsAnimalHeard() const { return animalSound.Get() && animalSound.Get()->IsPlaying(); }

void FoodGameSoundController::Say(const GroupedSound& sound) {
  current = sound.name;
  animalSound.Start(SoundController::Play(sound, {.spatial = true}));
}

void FoodGameSoundController::PlayAnimalSound(const GroupedSound& sound) {
  // The same sound is not restarted while it is heard, and isLoopHeard keeps its value.
  if (IsAnimalHeard() && current == sound.name) return;
  Say(sound);
  isLoopHeard = false;
}

void FoodGameSoundController::PlayLoopAnimalSound(AnimalSounds sound, std::function<bool()> playCheck) {
  // The old loop ends before its sound, and the new one then speaks without waiting for it.
  loop.Stop();
  animalSound.Stop();
  loop = StartRoutine(Talk(sound, std::move(playCheck)));
}

Routine FoodGameSoundController::Talk(AnimalSounds sound, std::function<bool()> playCheck) {
  while (playCheck()) {
    Say(sound);
    isLoopHeard = true;
    // At least one frame passes before the next check, so a sound that never starts can't spin
    // here. An interrupting sound is waited for too, after which the loop resumes.
    do co_await NextFrame();
    while (IsAnimalHeard());
  }
}

void FoodGameSoundController::StopAnimalLoopingSound(bool stopCurrentPlay) {
  loop.Stop();
  // A sound that came from PlayAnimalSound is left to finish.
  if (stopCurrentPlay && isLoopHeard) animalSound.Stop();
}

// ---- The kitchen, whose fanfares begin together ----

void FoodGameSoundController::PlayEndGameSounds(bool isWin) {
  SoundController::Play(isWin ? FoodGameSounds::Win : FoodGameSounds::Lose, {.volume = END_VOLUME, .pitch = 1});
  if (isWin) SoundController::PlayMainRoomToySound(MainRoomToysSounds::CannonShoot);
}

void FoodGameSoundController::PlayTipsSound(int reward) {
  if (reward == 1) SoundController::PlayInteractionSound(InteractionSounds::CoinPickUp, {.pitch = 1});
  else SoundController::PlayUISound(UISounds::EarnCoin, {.pitch = 1});
  SoundController::Play(FoodGameSounds::Tips, {.volume = END_VOLUME, .pitch = 1});
}

// Beside what creatures say: the customer cheers at once.
void FoodGameSoundController::PlayCompleteFood() {
  SoundController::Play(AnimalSounds::EggHatch, {.volume = END_VOLUME, .spatial = true, .pitch = 1});
}

REGISTER_COMPONENT(FoodGameSoundController)
