/*
 * Runs the three layers of the rooms' music as one: all start together, and one routine moves all
 * their volumes. Each fade stops the routine before it, and isFadingOut keeps other callers from
 * raising a layer on its way to silence.
 */
#include "game/frame/audio/main_game_music.h"
#include "engine/scene/authored.h"
#include "engine/scene/clock.h"

MusicAndVolume& MainGameMusic::Layer(WorldTypeMusic type) {
  switch (type) {
    case WorldTypeMusic::Room: return roomMusic;
    case WorldTypeMusic::Beach: return beachMusic;
    default: return gardenMusic;
  }
}

void MainGameMusic::FadeIn() {
  StopRoutines();
  // A fade-out cut short here never reaches the line that clears this.
  isFadingOut = false;
  for (WorldTypeMusic type : EnumValues<WorldTypeMusic>())
    for (const Ref<AudioSource>& source : Layer(type).sources) {
      // A finished fade-out leaves the sources stopped but at full volume, so they must be
      // silenced before they play.
      source->SetVolume(0);
      source->Play();
    }
  StartRoutine(Fade(1));
}

void MainGameMusic::FadeOut() {
  StopRoutines();
  isFadingOut = true;
  StartRoutine(Fade(-1));
}

Routine MainGameMusic::Fade(float direction) {
  for (float timer = 0; timer < 1;) {
    timer = std::min(timer + Clock::DeltaTime(), 1.0f);
    for (WorldTypeMusic type : EnumValues<WorldTypeMusic>())
      for (const Ref<AudioSource>& source : Layer(type).sources)
        source->SetVolume(std::clamp(source->Volume() + direction * Clock::DeltaTime(), 0.0f, Layer(type).volume));
    co_await EndOfFrame();
  }
  if (direction > 0) co_return;
  // Cleared before the loop, or ResetMusicVolume would do nothing.
  isFadingOut = false;
  for (WorldTypeMusic type : EnumValues<WorldTypeMusic>()) {
    for (const Ref<AudioSource>& source : Layer(type).sources) source->Stop();
    ResetMusicVolume(type);
  }
}

void MainGameMusic::SetMusicVolume(WorldTypeMusic type, float volume) {
  for (const Ref<AudioSource>& source : Layer(type).sources) source->SetVolume(volume);
}

/// What fades away isn't to swell again: it is as loud as ever when it comes back.
void MainGameMusic::ResetMusicVolume(WorldTypeMusic type) {
  if (!isFadingOut) SetMusicVolume(type, Layer(type).volume);
}

REGISTER_COMPONENT(MainGameMusic)
