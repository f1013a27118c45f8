#pragma once
#include <vector>
#include "engine/audio/mixer.h"
#include "engine/scene/component.h"

/// Plays sounds from a scene object: one clip that it holds, and any number of others once over it. What sounds follows
/// the source's volume and pitch, and ends when the source is switched off.
class AudioSource : public Component {
 public:
  void Enabled() override;
  void LateStep() override;
  void Disabled() override;

  /// The clip that it holds, from its beginning. While it waits for its delay it counts as playing.
  void Play(float delay = 0);
  /// At a time of `Mixer::Time`, and cut at another if `endAt` isn't negative.
  void PlayAt(double startAt, double endAt = -1);
  /// Over whatever sounds; the clip that it holds is left alone. The shares are of the source's own volume and pitch.
  void PlayOnce(const SoundAsset& sound, float volumeShare = 1, float pitchShare = 1);
  void Stop();
  bool IsPlaying() const;

  const SoundAsset& Clip() const { return clip; }
  void SetClip(const SoundAsset& value);          // ends the old one
  float Volume() const { return volume; }
  void SetVolume(float value);
  float Pitch() const { return pitch; }
  void SetPitch(float value);
  bool IsLooping() const { return loop; }
  void SetLooping(bool value);
  float PlayPosition() const { return held.Position(); }   // seconds in the clip that it holds
  void SetPlayPosition(float seconds) { held.SetPosition(seconds); }
  SoundGroup Group() const { return group; }
  void SetSpatial(bool value) { spatial = value; }       // counts from the next start

 private:
  struct Once {
    Voice voice;
    float volumeShare = 1, pitchShare = 1;
  };
  PlayOptions Options() const;

  SoundAsset clip;
  float volume = 1;
  float pitch = 1;
  bool loop = false;
  bool playOnStart = false;        // whenever it becomes active
  SoundGroup group = SoundGroup::Effects;
  bool spatial = false;            // heard from where the object is
  Voice held;
  std::vector<Once> once;

  BOOST_DESCRIBE_CLASS(AudioSource, (Component), (Play, Stop), (), (clip, volume, pitch, loop, playOnStart, group, spatial))
};

void RegisterSounds();             // the component class of this folder
