#pragma once
#include <cstdint>
#include <numbers>
#include <string_view>
#include <vector>

/// What all sounds are made of: samples, glides, noise and filters. One rate for everything that is baked.
constexpr int SOUND_RATE = 32000;
constexpr float TAU = 2 * std::numbers::pi_v<float>;
using Wave = std::vector<float>;

/// A value that moves through its points in equal times, by equal ratios where they are positive: "420>980>600".
class Glide {
 public:
  Glide(float value = 0) : points{value} {}
  static Glide Read(std::string_view text);          // throws std::invalid_argument
  float At(float t) const;                           // 0 to 1
  float First() const { return points.front(); }
  bool IsConstant() const { return points.size() == 1; }
  bool IsSet() const { return points.size() > 1 || points[0] != 0; }
  Glide Times(float factor) const;

 private:
  std::vector<float> points;
};

/// The same numbers for the same seed, on every machine.
class Noise {
 public:
  explicit Noise(uint32_t seed) : state(seed * 2654435761u + 0x9e3779b9u) { Bits(); Bits(); }
  uint32_t Bits() {
    state ^= state << 13;
    state ^= state >> 17;
    state ^= state << 5;
    return state ? state : state = 1;
  }
  float Value() { return float(Bits() >> 8) / 16777216.0f; }                       // 0 to 1
  float Range(float from, float to) { return from + (to - from) * Value(); }
  float Sample() { return Value() * 2 - 1; }

 private:
  uint32_t state;
};

/// Lets through what is below, above or around a frequency that may change from sample to sample.
class Filter {
 public:
  void Set(float hertz, float sharpness = 0.7f);
  void Feed(float sample) {
    high = (sample - (damping + g) * first - second) * scale;
    band = g * high + first;
    first = g * high + band;
    low = g * band + second;
    second = g * band + low;
  }
  float Low() const { return low; }
  float High() const { return high; }
  float Band() const { return band * damping; }      // 1 at its middle

 private:
  float g = 0, damping = 1.4f, scale = 1, first = 0, second = 0;
  float low = 0, band = 0, high = 0;
};

/// The sine of a phase from 0 to 1, out of a table: far finer than can be heard.
inline constexpr int SINE_STEPS = 4096;
extern const Wave SINES;
inline float SineOf(float phase) {
  float at = phase * SINE_STEPS;
  int i = int(at);
  return SINES[size_t(i)] + (SINES[size_t(i) + 1] - SINES[size_t(i)]) * (at - float(i));
}

uint32_t HashOf(std::string_view text, uint32_t seed = 2166136261u);
/// Adds `part` from that sample on; with `wrap`, what runs over the end goes on at the beginning.
void MixIn(Wave& into, const Wave& part, int64_t at, float gain, bool wrap = false);
float Decibels(float decibels);                      // as a factor
