#pragma once
#include <array>
#include <atomic>
#include <cstdint>
#include "engine/audio/mixer.h"

class SoundStream;

/// The half of the mixer that makes the sound. It runs on the device's thread, or inside `Mixer::Step`, and neither
/// waits nor allocates. It learns what to play by `Apply` and answers by the `reports`.
class MixCore {
 public:
  static constexpr int SLOTS = 256;

  struct Command {
    enum Kind : uint8_t { START, STOP, VOLUME, FADE, PITCH, LOOP, POSITION, X, END };
    Kind kind = START;
    uint8_t slot = 0;
    uint32_t id = 0;
    float value = 0;                       // volume, pitch, position in seconds, x
    float seconds = 0;                     // of a fade, or a delay
    double time = -1;                      // start or end on the audio clock
    bool flag = false;                     // looped; ends after the fade; of a start: sounds on while all is paused
    // Of a start only. The main thread keeps both until the slot is reported as ended.
    const SoundClip* clip = nullptr;
    SoundStream* stream = nullptr;
    SoundGroup group = SoundGroup::Effects;
    bool spatial = false;
  };

  struct Report {
    std::atomic<uint32_t> ended = 0;       // the id that last ended in this slot
    std::atomic<float> position = 0;       // seconds in the clip
  };

  struct Controls {                        // written by the main thread at any time
    std::array<std::atomic<float>, 2> groups{1.0f, 1.0f};
    std::atomic<float> listener = 1;
    std::atomic<float> listenerX = 0;
    std::atomic<bool> paused = false;
  };

  explicit MixCore(int rate) : rate(rate) {}
  int Rate() const { return rate; }
  /// What plays goes on as it sounded. Not while the device runs.
  void SetRate(int value);

  void Apply(const Command& command);
  /// Writes left and right in turn.
  void Render(float* stereo, int frames);
  /// The same without the sound: only time passes.
  void Skip(int frames);
  double Time() const { return double(clock.load(std::memory_order_relaxed)) / rate; }

  std::array<Report, SLOTS> reports;
  Controls controls;

 private:
  struct Sounding {
    uint32_t id = 0;                       // 0: the slot is free
    const SoundClip* clip = nullptr;
    SoundStream* stream = nullptr;
    int64_t startAt = 0, endAt = INT64_MAX;  // frames of the clock
    int64_t frame = 0;                     // in the clip
    double share = 0;                      // between this frame and the next
    int64_t laps = 0;
    double step = 0;                       // frames of the clip for one of the output
    float volume = 1;
    float fadeTo = 1, fadeStep = 0;        // volume for each frame of the output; 0: no fade
    float left = 0, right = 0;             // gains at the end of the last piece
    float x = 0;
    SoundGroup group = SoundGroup::Effects;
    bool loop = false, spatial = false, whilePaused = false, begun = false, stopping = false, stopAfterFade = false;
  };

  int Piece(float* stereo, int frames);
  void MixVoice(Sounding& voice, float* stereo, int frames);
  void Gather(Sounding& voice, int count);
  template <int CHANNELS> void Blend(const Sounding& voice, float* stereo, int frames, float left, float right) const;
  void Move(Sounding& voice, int frames);
  void End(Sounding& voice);
  void Limit(float* stereo, int frames);
  float StepOf(const Sounding& voice, float pitch) const;

  int rate;
  std::atomic<int64_t> clock = 0;          // frames
  std::array<Sounding, SLOTS> voices;
  int used = 0;                            // slots below this one may be in use
  float master = 1;                        // falls to 0 when everything is paused
  float limit = 1;
  std::array<float, 2 * 4096 + 8> source{};  // frames of the clip for one piece
};
