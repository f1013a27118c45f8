#pragma once
#include "game/frame/audio/sound_controller.h"

/// A looping sound that somebody keeps, to end it with what it belongs to.
class LastingSound {
 public:
  void Start(AudioSource* newSource) {
    Stop();
    source = newSource;
  }
  void Stop() {
    if (source) SoundController::StopAudioSource(source.Get());
    source = nullptr;
  }
  AudioSource* Get() const { return source.Get(); }

 private:
  Ref<AudioSource> source;
};
