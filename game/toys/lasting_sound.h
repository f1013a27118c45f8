#pragma once
#include <utility>
#include <vector>
#include "game/frame/audio/sound_controller.h"

/// A looping sound that somebody keeps, to end it with what it belongs to.
class LastingSound {
 public:
  void Start(AudioSource* newSource) {
    Stop();
    source = newSource;
  }
  void Stop(float fade = 0) { SoundController::StopAudioSourceWithFade(std::exchange(source, nullptr).Get(), fade); }
  AudioSource* Get() const { return source.Get(); }

 private:
  Ref<AudioSource> source;
};

/// The sounds of a scene that may be cut short. Those that have ended by then are left alone: others play there now.
class SceneSounds {
 public:
  void Add(AudioSource* source) {
    if (source) sounds.emplace_back(source, source->Clip());
  }
  void Stop() {
    for (const auto& [source, clip] : std::exchange(sounds, {}))
      if (source && source->Clip() == clip) SoundController::StopAudioSource(source.Get());
  }

 private:
  std::vector<std::pair<Ref<AudioSource>, SoundAsset>> sounds;
};
