/*
 * Holds the arithmetic under the sounds: glides read from text and sampled over time, filter
 * settings, a sine table, a hash and the mixing of one wave into another.
 */
#include "bake/sounds/wave.h"
#include <algorithm>
#include <charconv>
#include <cmath>
#include <stdexcept>
#include <string>

Glide Glide::Read(std::string_view text) {
  Glide glide;
  glide.points.clear();
  while (true) {
    // Without a '>' the rest of the text is the last number. An empty piece throws, as in "420>",
    // so a glide that was read has at least one point.
    size_t end = std::min(text.find('>'), text.size());
    std::string_view number = text.substr(0, end);
    float value = 0;
    auto [rest, error] = std::from_chars(number.data(), number.data() + number.size(), value);
    if (error != std::errc() || rest != number.data() + number.size())
      throw std::invalid_argument("'" + std::string(number) + "' is no number");
    glide.points.push_back(value);
    if (end == text.size()) return glide;
    text.remove_prefix(end + 1);
  }
}

float Glide::At(float t) const {
  if (points.size() == 1) return points[0];
  float at = std::clamp(t, 0.0f, 1.0f) * float(points.size() - 1);
  // At the very end the last pair is still used, with a share of 1. For 420>980>600, t = 0.25 lies
  // halfway through the first pair: 420 * (980 / 420)^0.5, about 642.
  size_t i = std::min(size_t(at), points.size() - 2);
  float a = points[i], b = points[i + 1], share = at - float(i);
  return a > 0 && b > 0 ? a * std::pow(b / a, share) : a + (b - a) * share;
}

Glide Glide::Times(float factor) const {
  Glide result = *this;
  for (float& point : result.points) point *= factor;
  return result;
}

void Filter::Set(float hertz, float sharpness) {
  // The clamp keeps the tangent finite and positive. What the filter remembers is left alone, so
  // its frequency may change in the middle of a sound.
  g = std::tan(std::numbers::pi_v<float> * std::clamp(hertz, 10.0f, SOUND_RATE * 0.45f) / SOUND_RATE);
  damping = 1 / sharpness;
  scale = 1 / (1 + g * (g + damping));
}

const Wave SINES = [] {
  // Two more than the steps: SineOf at phase 1 reads entries 4096 and 4097.
  Wave wave(SINE_STEPS + 2);
  for (size_t i = 0; i < wave.size(); ++i) wave[i] = std::sin(TAU * float(i) / SINE_STEPS);
  return wave;
}();

uint32_t HashOf(std::string_view text, uint32_t seed) {
  for (char c : text) seed = (seed ^ uint8_t(c)) * 16777619u;
  return seed;
}

void MixIn(Wave& into, const Wave& part, int64_t at, float gain, bool wrap) {
  if (at < 0) throw std::invalid_argument("a layer begins before the sound does");
  int64_t length = int64_t(into.size());
  if (!wrap && int64_t(part.size()) + at > length) into.resize(size_t(at) + part.size());
  size_t to = size_t(wrap ? at % length : at);
  for (float sample : part) {
    into[to] += sample * gain;
    // With 8 samples, a part of 4 that begins at 6 lands on 6, 7, 0 and 1.
    if (++to == into.size()) to = 0;
  }
}

float Decibels(float decibels) { return std::pow(10.0f, decibels / 20); }
