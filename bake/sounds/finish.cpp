#include "bake/sounds/finish.h"
#include <algorithm>
#include <array>
#include <cmath>
#include <deque>

namespace {
constexpr std::array<int, 8> ECHOES = {887, 1049, 1277, 1493, 1741, 1997, 2243, 2531};   // frames
constexpr float DAMPING_HERTZ = 3800;
constexpr float SMALL_LOUDSPEAKER = 480;   // hertz: it gives little below
constexpr float PHONE = 700;               // hertz: a phone's gives next to nothing below

/// Eight echoes that feed each other: what goes round loses its height first.
class Room {
 public:
  explicit Room(float seconds) {
    float loss = std::exp(-TAU * DAMPING_HERTZ / SOUND_RATE);
    soften = 1 - loss;
    for (size_t i = 0; i < lines.size(); ++i) {
      lines[i].resize(size_t(ECHOES[i]));
      back[i] = std::pow(10.0f, -3.0f * float(ECHOES[i]) / (seconds * SOUND_RATE));
    }
  }

  void Step(float in, float& left, float& right) {
    std::array<float, 8> out;
    float sum = 0;
    for (size_t i = 0; i < lines.size(); ++i) {
      float read = lines[i][at[i]];
      dull[i] += (read - dull[i]) * soften;
      out[i] = dull[i] * back[i];
      sum += out[i];
    }
    // Every echo gets all others, turned so that nothing is gained or lost on the way.
    for (size_t i = 0; i < lines.size(); ++i) {
      lines[i][at[i]] = in * (i % 2 ? -0.5f : 0.5f) + out[i] - sum * 0.25f;
      if (++at[i] == lines[i].size()) at[i] = 0;
    }
    left = out[0] + out[2] - out[4] + out[6];
    right = out[1] - out[3] + out[5] + out[7];
  }

 private:
  std::array<std::vector<float>, 8> lines;
  std::array<float, 8> back{}, dull{};
  float soften = 1;
  std::array<size_t, 8> at{};
};

/// Puts a wave through filters. They come to a loop's beginning from its end, of which a second is enough.
template <class Step>
void Pass(Wave& wave, bool loop, Step step) {
  for (size_t i = loop ? wave.size() - std::min<size_t>(wave.size(), SOUND_RATE) : wave.size(); i < wave.size(); ++i) step(wave[i]);
  for (float& sample : wave) sample = step(sample);
}

/// The mean power of the loudest `window` seconds of what `fresh` hears on each side, in decibels.
template <class Ear>
float LoudestMean(const Wave& left, const Wave& right, float window, const Ear& fresh) {
  Wave power(left.size());
  for (const Wave* side : {&left, &right}) {
    Ear hear = fresh;
    for (size_t i = 0; i < side->size(); ++i) {
      float heard = hear((*side)[i]);
      power[i] += heard * heard * 0.5f;
    }
  }
  size_t length = window > 0 ? std::min(power.size(), size_t(window * SOUND_RATE)) : power.size();
  double sum = 0, loudest = 0;
  for (size_t i = 0; i < power.size(); ++i) {
    sum += power[i];
    if (i >= length) sum -= power[i - length];
    loudest = std::max(loudest, sum);
  }
  size_t over = window > 0 ? size_t(window * SOUND_RATE) : length;    // a short sound counts for less than a long one
  return 10 * std::log10(float(loudest / double(std::max<size_t>(1, over))) + 1e-12f);
}

/// Lets through what a phone's loudspeaker gives.
class AbovePhone {
 public:
  AbovePhone() {
    first.Set(PHONE, 0.54f);
    second.Set(PHONE, 1.3f);
  }
  float operator()(float sample) {
    first.Feed(sample);
    second.Feed(first.High());
    return second.High();
  }

 private:
  Filter first, second;
};
}  // namespace

StereoWave Reverb(const Wave& send, float seconds, bool loop) {
  Room room(seconds);
  size_t length = loop ? send.size() : send.size() + size_t(seconds * SOUND_RATE);
  StereoWave result{Wave(length), Wave(length)};
  float left, right;
  // In a loop the room is full of its end before its beginning is heard.
  for (size_t i = loop ? size_t(seconds * 1.5f * SOUND_RATE) : 0; i > 0; --i) room.Step(send[(length * 8 - i) % length], left, right);
  for (size_t i = 0; i < length; ++i) room.Step(i < send.size() ? send[i] : 0, result.left[i], result.right[i]);
  return result;
}

float Loudness(const Wave& left, const Wave& right, float window) {
  Filter low, presence;
  low.Set(SMALL_LOUDSPEAKER * 0.55f, 0.6f);
  presence.Set(1700, 0.6f);
  return LoudestMean(left, right, window, [=](float sample) mutable {
    low.Feed(sample);
    presence.Feed(low.High());
    return low.High() + 0.5f * presence.High();
  });
}

float PhoneLoudness(const Wave& left, const Wave& right, float window) {
  return LoudestMean(left, right, window, AbovePhone());
}

void HoldPeaks(StereoWave& wave, float peak, bool loop) {
  constexpr int REACH = SOUND_RATE / 200;      // 5 ms before and after
  size_t length = wave.left.size();
  if (length == 0) return;
  std::vector<float> wanted(length);
  bool any = false;
  for (size_t i = 0; i < length; ++i) {
    float size = std::max(std::abs(wave.left[i]), std::abs(wave.right[i]));
    wanted[i] = size > peak ? peak / size : 1.0f;
    any |= size > peak;
  }
  if (!any) return;
  auto at = [&](int64_t i) {
    if (loop && (i < 0 || i >= int64_t(length))) return wanted[size_t((i % int64_t(length) + int64_t(length)) % int64_t(length))];
    return i < 0 || i >= int64_t(length) ? 1.0f : wanted[size_t(i)];
  };
  // The least gain wanted nearby, then its mean over the same reach: never too loud, and no corner.
  std::vector<float> least(length + 2 * REACH);
  std::deque<int64_t> lowest;
  for (int64_t i = -2 * REACH; i < int64_t(length) + 2 * REACH; ++i) {
    while (!lowest.empty() && at(lowest.back()) >= at(i)) lowest.pop_back();
    lowest.push_back(i);
    if (lowest.front() < i - 2 * REACH) lowest.pop_front();
    int64_t middle = i - REACH;
    if (middle >= -REACH && middle < int64_t(length) + REACH) least[size_t(middle + REACH)] = at(lowest.front());
  }
  double sum = 0;
  for (int i = 0; i < 2 * REACH; ++i) sum += least[size_t(i)];
  for (size_t i = 0; i < length; ++i) {
    float gain = float(sum / (2 * REACH));
    wave.left[i] *= gain;
    wave.right[i] *= gain;
    if (i + 2 * REACH < least.size()) sum += least[i + 2 * REACH] - least[i];
  }
}

void AddOvertones(Wave& wave, bool loop) {
  float peak = 1e-6f;
  for (float sample : wave) peak = std::max(peak, std::abs(sample));
  Filter low, lower, high;                 // twice, or voices would be bent too
  low.Set(SMALL_LOUDSPEAKER * 0.45f);
  lower.Set(SMALL_LOUDSPEAKER * 0.45f);
  high.Set(SMALL_LOUDSPEAKER);
  // Bent more on one side than on the other, so that all overtones come and not only the odd ones.
  constexpr float DRIVE = 6, LEAN = 0.5f, SHARE = 1;
  Pass(wave, loop, [&](float sample) {
    low.Feed(sample / peak);
    lower.Feed(low.Low());
    high.Feed(std::tanh(DRIVE * lower.Low() + LEAN) - std::tanh(LEAN));
    return sample + SHARE * peak * high.High();
  });
}

void ReachPhones(Wave& wave, float below, bool loop) {
  constexpr float WINDOW = 0.2f, DRIVE = 3, LEAN = 0.5f, HIGHEST = 5000;
  const float wanted = Loudness(wave, wave, WINDOW) - below, there = PhoneLoudness(wave, wave, WINDOW);
  if (there >= wanted) return;
  float peak = 1e-6f;
  for (float sample : wave) peak = std::max(peak, std::abs(sample));
  Wave air = wave;
  AbovePhone high;
  Filter soft;
  soft.Set(HIGHEST);
  Pass(air, loop, [&](float sample) {
    soft.Feed(high(std::tanh(DRIVE * sample / peak + LEAN) - std::tanh(LEAN)));
    return soft.Low();
  });
  const float missing = std::sqrt(std::pow(10.0f, wanted / 10) - std::pow(10.0f, there / 10));
  MixIn(wave, air, 0, missing / std::pow(10.0f, PhoneLoudness(air, air, WINDOW) / 20));
}

void Brighten(Wave& wave) {
  constexpr float DEEP = 130, AIRY = 1300, LESS = 0.55f, MORE = 0.8f;   // hertz and shares
  Filter deep, airy;
  deep.Set(DEEP);
  airy.Set(AIRY);
  Pass(wave, true, [&](float sample) {
    deep.Feed(sample);
    airy.Feed(sample);
    return sample + MORE * airy.High() - LESS * deep.Low();
  });
}

void TrimRange(Wave& wave, float lowest, bool loop) {
  Filter low, high;
  low.Set(lowest);
  high.Set(9200);
  Pass(wave, loop, [&](float sample) {
    low.Feed(sample);
    high.Feed(low.High());
    return high.Low();
  });
}
