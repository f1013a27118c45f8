/*
 * Mixes up to 256 voices into stereo and keeps the audio clock, counted in output frames. `Apply`
 * changes the state of a slot; `Render` and `Skip` then advance the voices through `Piece` and
 * `MixVoice`. For a voice that is heard, `Gather` and `Blend` come before `Move`, which shifts the
 * place they read from. `Limit` works last, on the sum. A voice leaves by `End`, which tells the
 * main thread that its clip and stream are no longer read.
 */
#include "engine/audio/mix_core.h"
#include <algorithm>
#include <cmath>
#include "engine/audio/sound_stream.h"
#include "engine/base/math.h"

// Sound is made in pieces of at most PIECE frames. Within a piece every gain moves in a straight line to its new value,
// so nothing that is asked for clicks: a stop, a cut, a new volume or a pause takes one piece (5 ms). Starts are exact to
// the sample. For each voice the piece's part of the clip is gathered into `source` first, with the seam of a loop
// closed, then read between its samples by a cubic curve.

namespace {
constexpr int PIECE = 256;
// A piece at this step needs 15 * 256 + 4 = 3844 frames of the clip, and `source` has room for
// 4096 in stereo. Raise this or PIECE only together with it.
constexpr float MOST_STEP = 15.0f;         // frames of a clip for one of the output; `source` holds a piece of that
constexpr float HEARD_FULLY = 9.0f;        // units to either side of the listener: about what the screen shows
constexpr float HEARD_AT_ALL = 32.0f;
constexpr float MOST_PAN = 0.6f;
constexpr float LOUDEST = 0.66f;           // turned down above it
constexpr float CEILING = 0.7f;            // -3 dB: never above it
constexpr float LIMIT_RELEASE = 0.25f;     // seconds

// Straight ahead the angle is PI / 4 and both gains are 1. At 9 units to the right it is 1.6 * PI
// / 4, about 0.44 left and 1.35 right. Beyond that only `near` changes: 0.25 halfway to 32 units,
// 0 from there on.
void Place(float distance, float& left, float& right) {
  float t = Clamp01((std::abs(distance) - HEARD_FULLY) / (HEARD_AT_ALL - HEARD_FULLY));
  float near = (1 - t) * (1 - t);
  float angle = (1 + std::clamp(distance / HEARD_FULLY, -1.0f, 1.0f) * MOST_PAN) * PI / 4;
  left = near * std::cos(angle) * std::sqrt(2.0f);
  right = near * std::sin(angle) * std::sqrt(2.0f);
}
}  // namespace

// Whatever is counted in output frames is scaled, so that `Time` and the pitch stay as they were.
// At double the rate the clock doubles, while `step` and `fadeStep` halve.
void MixCore::SetRate(int value) {
  const double change = double(value) / rate;
  auto convert = [change](int64_t frames) { return int64_t(double(frames) * change); };
  clock = convert(clock);
  for (Sounding& voice : voices) {
    voice.startAt = convert(voice.startAt);
    if (voice.endAt != INT64_MAX) voice.endAt = convert(voice.endAt);
    voice.step = std::min(voice.step / change, double(MOST_STEP));
    voice.fadeStep /= float(change);
  }
  rate = value;
}

float MixCore::StepOf(const Sounding& voice, float pitch) const {
  return std::clamp(pitch, 0.01f, MOST_STEP) * voice.clip->Rate() / rate;
}

void MixCore::Apply(const Command& command) {
  Sounding& voice = voices[command.slot];
  int64_t now = clock.load(std::memory_order_relaxed);
  if (command.kind == Command::START) {
    voice = {};
    voice.id = command.id;
    voice.clip = command.clip;
    voice.stream = command.stream;
    voice.group = command.group;
    voice.spatial = command.spatial;
    voice.whilePaused = command.flag;
    voice.startAt = command.time >= 0 ? std::llround(command.time * rate) : now + std::llround(command.seconds * rate);
    used = std::max(used, command.slot + 1);
    return;
  }
  // A command for a sound that has ended must not touch the one that took over its slot.
  if (voice.id != command.id) return;
  switch (command.kind) {
    case Command::START: break;
    case Command::STOP:
      if (voice.begun) voice.stopping = true;
      else End(voice);
      break;
    case Command::VOLUME:
      voice.volume = command.value;
      voice.fadeStep = 0;
      voice.stopAfterFade = false;
      break;
    case Command::FADE:
      voice.fadeTo = command.value;
      // Counted as one frame at least, so a fade of 0 seconds arrives in the next piece mixed
      // instead of dividing by zero.
      voice.fadeStep = (command.value - voice.volume) / std::max(1.0f, command.seconds * rate);
      voice.stopAfterFade = command.flag;
      if (voice.fadeStep == 0) voice.fadeStep = 1e-12f;    // nothing to move, yet it has to arrive
      break;
    case Command::PITCH: voice.step = std::min(StepOf(voice, command.value), MOST_STEP); break;
    case Command::LOOP: voice.loop = command.flag; break;
    case Command::POSITION:
      voice.frame = std::clamp<int64_t>(std::llround(double(command.value) * voice.clip->Rate()), 0, voice.clip->Frames());
      voice.share = 0;
      voice.laps = 0;
      // From silence the new place rises within a piece; with the old gains the jump would click.
      voice.left = voice.right = 0;
      break;
    case Command::X: voice.x = command.value; break;
    case Command::END: voice.endAt = command.time < 0 ? INT64_MAX : std::llround(command.time * rate); break;
  }
}

void MixCore::End(Sounding& voice) {
  // Once the main thread sees this id it may free the clip and the stream, so neither may be read
  // afterwards.
  reports[&voice - voices.data()].ended.store(voice.id, std::memory_order_release);
  voice.id = 0;
}

void MixCore::Render(float* stereo, int frames) {
  for (int done = 0; done < frames;) done += Piece(stereo + done * 2, std::min(PIECE, frames - done));
}

void MixCore::Skip(int frames) {
  for (int done = 0; done < frames;) done += Piece(nullptr, std::min(PIECE * 4, frames - done));
}

int MixCore::Piece(float* stereo, int frames) {
  if (stereo) std::fill_n(stereo, frames * 2, 0.0f);
  auto mix = [&](bool whilePaused) {
    for (int slot = 0; slot < used; ++slot)
      if (voices[slot].id && voices[slot].whilePaused == whilePaused) MixVoice(voices[slot], stereo, frames);
  };
  const bool paused = controls.paused.load(std::memory_order_relaxed);
  // When a pause is asked for, one more piece runs to bring `master` from 1 to 0; then the clock
  // and these voices stand still.
  const bool clockMoves = !paused || master > 0;
  if (clockMoves) {
    mix(false);
    const float before = master;
    master = paused ? 0.0f : 1.0f;
    for (int i = 0; stereo && before != master && i < frames; ++i) {
      float gain = before + (master - before) * float(i + 1) / float(frames);
      stereo[i * 2] *= gain;
      stereo[i * 2 + 1] *= gain;
    }
  }
  // Added after `master` has been applied, so the pause doesn't turn these down.
  mix(true);
  while (used > 0 && !voices[used - 1].id) --used;
  if (clockMoves) clock.store(clock.load(std::memory_order_relaxed) + frames, std::memory_order_relaxed);
  if (stereo) Limit(stereo, frames);
  return frames;
}

void MixCore::MixVoice(Sounding& voice, float* stereo, int frames) {
  int64_t now = clock.load(std::memory_order_relaxed);
  if (voice.endAt <= std::max(now, voice.startAt)) return End(voice);
  if (voice.startAt >= now + frames) return;
  // A start inside the piece: if it lies 100 frames after `now` and 256 are to be made, the first
  // 100 are left alone and 156 are mixed.
  int late = int(std::max<int64_t>(0, voice.startAt - now));
  frames -= late;

  float left = 1, right = 1;
  if (voice.spatial) Place(voice.x - controls.listenerX.load(std::memory_order_relaxed), left, right);
  float level = controls.groups[int(voice.group)].load(std::memory_order_relaxed) *
                controls.listener.load(std::memory_order_relaxed);
  if (!voice.begun) {
    voice.begun = true;
    // From the middle of a clip it rises within the piece, from its beginning the first sample is whole.
    float first = voice.frame == 0 ? voice.volume * level : 0;
    voice.left = first * left;
    voice.right = first * right;
  }
  if (voice.fadeStep != 0) {
    float moved = voice.volume + voice.fadeStep * frames;
    bool arrived = voice.fadeStep > 0 ? moved >= voice.fadeTo : moved <= voice.fadeTo;
    voice.volume = arrived ? voice.fadeTo : moved;
    if (arrived) {
      voice.fadeStep = 0;
      if (voice.stopAfterFade) voice.stopping = true;
    }
  }
  // In its last piece the gain runs to 0, so an end inside the piece becomes a fade that lasts to
  // the end of the piece.
  bool last = voice.stopping || voice.endAt <= now + late + frames;
  float gain = last ? 0 : voice.volume * level;
  left *= gain;
  right *= gain;
  // Gains of 0 before and after mean silence: the costly reading is skipped, but `Move` still runs
  // to keep the place in the clip.
  if (stereo && (left != 0 || right != 0 || voice.left != 0 || voice.right != 0)) {
    Gather(voice, int(voice.share + voice.step * frames) + 4);
    if (voice.clip->Channels() == 2) Blend<2>(voice, stereo + late * 2, frames, left, right);
    else Blend<1>(voice, stereo + late * 2, frames, left, right);
  }
  voice.left = left;
  voice.right = right;
  Move(voice, frames);
  if (last || (!voice.loop && voice.frame >= voice.clip->Frames())) End(voice);
}

void MixCore::Move(Sounding& voice, int frames) {
  double moved = voice.share + voice.step * frames;
  int64_t whole = int64_t(moved);
  voice.share = moved - double(whole);
  voice.frame += whole;
  int64_t length = voice.clip->Frames();
  if (voice.loop && voice.frame >= length) {
    // With 1000 frames in the clip, 990 + 256 = 1246 makes one more lap and frame 246. The laps
    // let a stream be read by a frame number that keeps rising over the seam.
    voice.laps += voice.frame / length;
    voice.frame %= length;
  }
  reports[&voice - voices.data()].position.store(float(double(voice.frame) / voice.clip->Rate()), std::memory_order_relaxed);
}

// From the frame before the current one, which the curve needs too.
void MixCore::Gather(Sounding& voice, int count) {
  int channels = voice.clip->Channels();
  int64_t length = voice.clip->Frames();
  int64_t at = voice.frame - 1;
  float* out = source.data();
  // Before the very first frame there is silence. After a lap, the frame before 0 is the clip's
  // last one, which closes the seam.
  if (at < 0 && voice.laps == 0) {
    std::fill_n(out, channels, 0.0f);
    out += channels;
    ++at;
    --count;
  }
  int there = voice.loop ? count : int(std::clamp<int64_t>(length - at, 0, count));
  std::fill(out + there * channels, out + count * channels, 0.0f);
  if (voice.stream) {
    voice.stream->Read(voice.laps * length + at, there, out);
    return;
  }
  const int16_t* samples = voice.clip->Samples().data();
  for (int done = 0; done < there;) {
    int64_t from = (at + done + length) % length;
    // A run stops at the clip's end: from frame 990 of 1000, 20 frames are copied as 10, then 10
    // from the beginning.
    int run = int(std::min<int64_t>(there - done, length - from));
    const int16_t* in = samples + from * channels;
    float* to = out + done * channels;
    for (int i = 0; i < run * channels; ++i) to[i] = float(in[i]) * (1.0f / 32768.0f);
    done += run;
  }
}

template <int CHANNELS>
void MixCore::Blend(const Sounding& voice, float* stereo, int frames, float left, float right) const {
  // Fixed point, with 32 bits for the frame and 32 for the share, so `at >> 32` is the frame to
  // read from.
  uint64_t at = uint64_t(voice.share * 4294967296.0);
  uint64_t step = uint64_t(voice.step * 4294967296.0);
  float gainLeft = voice.left, gainRight = voice.right;
  float stepLeft = (left - voice.left) / float(frames), stepRight = (right - voice.right) / float(frames);
  for (int i = 0; i < frames; ++i, at += step) {
    const float* in = source.data() + (at >> 32) * CHANNELS;
    float t = float(uint32_t(at) >> 8) * (1.0f / 16777216.0f);
    auto curve = [=](int channel) {
      float a = in[channel], b = in[channel + CHANNELS], c = in[channel + 2 * CHANNELS], d = in[channel + 3 * CHANNELS];
      return b + 0.5f * t * (c - a + t * (2 * a - 5 * b + 4 * c - d + t * (3 * (b - c) + d - a)));
    };
    gainLeft += stepLeft;
    gainRight += stepRight;
    float first = curve(0);
    stereo[i * 2] += first * gainLeft;
    stereo[i * 2 + 1] += (CHANNELS == 2 ? curve(CHANNELS - 1) : first) * gainRight;
  }
}

// Many sounds at once are turned down together. What rises faster than that is bent, not cut off.
void MixCore::Limit(float* stereo, int frames) {
  float peak = 0;
  for (int i = 0; i < frames * 2; ++i) peak = std::max(peak, std::abs(stereo[i]));
  float wanted = peak > LOUDEST ? LOUDEST / peak : 1.0f;
  float before = limit;
  // Down at once, up slowly: a full piece closes about 2% of the gap to 1 at 48000 frames a
  // second. The small constant makes it arrive, which a share of the gap alone wouldn't.
  limit = wanted < limit ? wanted : std::min(wanted, limit + (1 - limit) * float(frames) / (LIMIT_RELEASE * rate) + 1e-5f);
  if (before == 1 && limit == 1) return;
  int reach = std::max(1, frames / 4);
  for (int i = 0; i < frames; ++i) {
    float gain = i < reach ? before + (limit - before) * float(i) / float(reach) : limit;
    for (int channel = 0; channel < 2; ++channel) {
      float& sample = stereo[i * 2 + channel];
      sample *= gain;
      float size = std::abs(sample);
      // The bend begins at LOUDEST with the same value and slope and nears CEILING without passing
      // it: a size of 1 becomes about 0.696.
      if (size > LOUDEST) sample = std::copysign(CEILING - (CEILING - LOUDEST) * (CEILING - LOUDEST) / (size + CEILING - 2 * LOUDEST), sample);
    }
  }
}
