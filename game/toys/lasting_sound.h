#pragma once
#include <utility>
#include <vector>
#include "game/frame/audio/sound_controller.h"

/// A sound that somebody keeps, to end it with what it belongs to. Once it has ended by itself, others play there.
class LastingSound {
 public:
  void Start(AudioSource* newSource) {
    Stop();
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

/// The sounds of a scene that may be cut short. Those that have ended by then are left alone: others play there now.
class SceneSounds {
 public:
  void Add(AudioSource* source) {
    if (source) sounds.emplace_back(source, source->Clip());
  }
  void Stop() {
    for (const auto& [source, clip] : std::exchange(sounds, {}))
      if (source && source->Clip() == clip) SoundController::StopAudioSourceWithFade(source.Get());
  }

 private:
  std::vector<std::pair<Ref<AudioSource>, SoundAsset>> sounds;
};
