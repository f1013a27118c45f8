#pragma once
#include <boost/describe.hpp>
#include <cstdint>
#include <span>
#include <string_view>
#include <vector>
#include "engine/audio/sound_clip.h"

BOOST_DEFINE_ENUM_CLASS(SoundGroup, Effects, Music)

/// How a sound starts. Everything has a sensible default:
///
///     Voice voice = Mixer::Play(clip, {.volume = 0.6f, .loop = true, .fadeIn = 0.3f});
struct PlayOptions {
  float volume = 1;
  float pitch = 1;                 // 2 is an octave up and twice as fast
  bool loop = false;
  float delay = 0;                 // seconds until it starts; it counts as playing meanwhile
  double startAt = -1;             // instead of a delay: a time of `Mixer::Time`; what has passed starts at once
  double endAt = -1;               // cut at this time
  float position = 0;              // seconds into the clip
  float fadeIn = 0;                // seconds from silence to `volume`, counted from its start
  SoundGroup group = SoundGroup::Effects;
  bool spatial = false;            // heard from `x` in the world
  float x = 0;
  bool whilePaused = false;        // sounds on while `Mixer::SetPaused` holds all others
};

/// One sound that plays or waits for its start. A small value to keep and copy: once the sound has ended it reads as
/// not playing, and telling it anything does nothing.
class Voice {
 public:
  bool IsPlaying() const;          // also while it waits for its start, and while everything is paused
  void Stop();                     // without a click
  void SetVolume(float volume);    // ends a running fade
  float Volume() const;
  /// Moves the volume there over the time, on the audio clock; `thenStop` ends the sound when it arrives.
  void Fade(float volume, float seconds, bool thenStop = false);
  void SetPitch(float pitch);
  void SetLoop(bool loop);
  void SetPosition(float seconds); // in the clip
  float Position() const;
  void SetX(float x);              // where a spatial sound is heard from
  void SetEnd(double time);        // cut at this time of `Mixer::Time`
  bool operator==(const Voice&) const = default;

 private:
  friend class Mixer;
  uint32_t id = 0;                 // slot and generation; 0 is none
};

/// What the mixer has let be heard since `Mixer::Record`.
struct Recording {
  struct Start {
    float time = 0;                // seconds into the recording
    std::string clip;
    float volume = 1, pitch = 1;
  };
  std::vector<float> stereo;       // left and right in turn, -1 to 1
  std::vector<Start> starts;       // of single sounds
};

/// Mixes every sound of the game. Main thread only; what is asked within one frame starts on the same sample.
///
/// Three controls stand apart: the groups' parameters are the player's switches, the listener's volume belongs to the
/// ad layer alone, and `SetPaused` holds everything where it is, but for what was started to sound on.
class Mixer {
 public:
  /// Opens the sound device. Without one, or if this is never called, the mixer runs by `Step`.
  static bool OpenDevice();
  static void CloseDevice();

  static Voice Play(const SoundAsset& clip, const PlayOptions& options = {});

  /// "SFXVolume" or "MusicVolume" in decibels: 0 as authored, -80 and less silent.
  static void SetParameter(std::string_view name, float decibels);
  static void SetListenerVolume(float volume);
  static float ListenerVolume();
  static void SetPaused(bool paused);
  static bool IsPaused();
  /// Where spatial sounds are heard from: the middle of the picture.
  static void SetListenerX(float x);

  /// The audio clock: seconds of sound since the start. Stands while everything is paused.
  static double Time();

  /// Once at the end of each frame: hands over what was asked for and frees what has ended.
  static void Update();
  /// Moves on by so much time without a device, as fast as it can; does nothing while there is one.
  static void Step(double seconds);
  /// The same, and writes what would be heard: left and right in turn, -1 to 1.
  static void Render(std::span<float> stereo);
  /// From now on `Step` adds what would be heard to this; null: no longer.
  static void Record(Recording* recording);
  static constexpr int RATE = 48000;       // of `Render`

  static int PlayingCount();
  /// Ends everything and sets every control back, for tests.
  static void Reset();
};
