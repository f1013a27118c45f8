/*
 * Turns the settings of a scene object into voices of the mixer. One voice is held and replaced by
 * a new `Play` or `PlayAt`; those of `PlayOnce` lie in a list with their shares of volume and
 * pitch. Later changes of volume and pitch go to both, looping only to the held one.
 */
#include "engine/audio/audio_source.h"
#include <algorithm>
#include "engine/scene/authored.h"

void RegisterSounds() { ClassRegistry::Add<AudioSource>(); }

void AudioSource::Enabled() {
  if (playOnStart) Play();
}

void AudioSource::LateStep() {
  if (!spatial) return;
  float x = Position().x;
  held.SetX(x);
  for (Once& sound : once) sound.voice.SetX(x);
}

void AudioSource::Disabled() { Stop(); }

PlayOptions AudioSource::Options() const {
  return {.volume = volume, .pitch = pitch, .group = group, .spatial = spatial, .x = spatial ? Position().x : 0};
}

void AudioSource::Play(float delay) {
  held.Stop();
  PlayOptions options = Options();
  options.loop = loop;
  options.delay = delay;
  held = Mixer::Play(clip, options);
}

void AudioSource::PlayAt(double startAt, double endAt) {
  held.Stop();
  PlayOptions options = Options();
  options.loop = loop;
  options.startAt = startAt;
  options.endAt = endAt;
  held = Mixer::Play(clip, options);
}

void AudioSource::PlayOnce(const SoundAsset& sound, float volumeShare, float pitchShare) {
  // Voices that have ended are dropped before one is added, or the list would grow with every
  // sound.
  std::erase_if(once, [](const Once& old) { return !old.voice.IsPlaying(); });
  PlayOptions options = Options();
  options.volume *= volumeShare;
  options.pitch *= pitchShare;
  once.push_back({Mixer::Play(sound, options), volumeShare, pitchShare});
}

void AudioSource::Stop() {
  held.Stop();
  for (Once& sound : once) sound.voice.Stop();
  once.clear();
}

bool AudioSource::IsPlaying() const {
  return held.IsPlaying() || std::ranges::any_of(once, [](const Once& sound) { return sound.voice.IsPlaying(); });
}

void AudioSource::SetClip(const SoundAsset& value) {
  // Setting the same clip again lets it sound on; a new one stays silent until it is played.
  if (clip == value) return;
  held.Stop();
  clip = value;
}

void AudioSource::SetVolume(float value) {
  volume = value;
  held.SetVolume(value);
  // With a share of 0.5, a source volume of 0.8 gives 0.4.
  for (Once& sound : once) sound.voice.SetVolume(value * sound.volumeShare);
}

void AudioSource::SetPitch(float value) {
  pitch = value;
  held.SetPitch(value);
  for (Once& sound : once) sound.voice.SetPitch(value * sound.pitchShare);
}

void AudioSource::SetLooping(bool value) {
  loop = value;
  held.SetLoop(value);
}
