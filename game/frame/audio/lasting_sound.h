#pragma once
#include <utility>
#include <vector>
#include "game/frame/audio/sound_controller.h"

/// A sound that somebody keeps, to end it with what it belongs to. Once it has ended by itself, others play there.
class LastingSound {
 public:
  void Start(AudioSource* newSource) {
    if (newSource != Get()) Stop();          // the same clip may play there anew
    source = newSource;
    clip = newSource ? newSource->Clip() : SoundAsset();
  }
  void Stop(float fade = SOFT_END) {
    SoundController::StopAudioSourceWithFade(Get(), fade);
    source = nullptr;
  }
  AudioSource* Get() const { return source && source->Clip() == clip ? source.Get() : nullptr; }

 private:
  Ref<AudioSource> source;
  SoundAsset clip;
};

/// The sounds of a scene that may be cut short.
class SceneSounds {
 public:
  void Add(AudioSource* source) { sounds.emplace_back().Start(source); }
  void Stop() {
    for (LastingSound& sound : std::exchange(sounds, {})) sound.Stop();
  }

 private:
  std::vector<LastingSound> sounds;
};
