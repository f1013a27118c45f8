/*
 * Renders a chain of syllables as a sum of 24 harmonics of one moving pitch, plus filtered noise
 * for the breath. Speak turns the text into timed mouth positions, with Begin adding those of the
 * consonant; MouthAt blends between them, and Loudness turns the result into a level for each
 * harmonic. RenderBabble does this once for each block of 32 frames and slides the levels there
 * frame by frame. StartOf times the mouth and its inverse SyllableAt times the lilt, so the two
 * must change together.
 */
#include "bake/sounds/creature_voice.h"
#include <algorithm>
#include <array>
#include <cmath>
#include <stdexcept>
#include <string>

// The voice is a sum of harmonics. The mouth is three resonances that say how loud each harmonic is at every moment, so
// vowels are places in a table and consonants are ways to get there. Nothing can alias and nothing gets sharp.

namespace {
struct Mouth {
  float first, second, third;      // resonances in hertz
  float open;                      // loudness
  float air;                       // noise in place of the voice
};

struct Key {
  float time;
  Mouth mouth;
};

Mouth Vowel(char letter) {
  switch (letter) {
    case 'a': return {980, 1650, 3200, 1.0f, 0};
    case 'e': return {640, 2050, 3000, 0.95f, 0};
    case 'i': return {430, 2250, 3000, 0.9f, 0};
    case 'o': return {620, 1080, 3000, 0.95f, 0};
    case 'u': return {430, 900, 2800, 0.9f, 0};
  }
  throw std::invalid_argument("no such vowel: " + std::string(1, letter));
}

/// The mouth's way into the vowel, as keys from `start` on. Returns when the vowel is reached.
float Begin(char consonant, const Mouth& vowel, float start, float length, std::vector<Key>& keys) {
  // MouthAt takes the first key later than its time, so keys have to be added in rising order.
  auto add = [&](float after, Mouth mouth) { keys.push_back({start + after, mouth}); };
  // A syllable of 0.08 s gives 0.5 here, so a `b` reaches its vowel after 0.017 s instead of 0.034
  // s.
  float unit = std::min(1.0f, length / 0.16f);       // short syllables have short consonants
  Mouth closed{260, vowel.second * 0.8f, 2600, 0, 0};
  switch (consonant) {
    case 0: add(0, {vowel.first, vowel.second, vowel.third, 0, 0}); return start + 0.022f * unit;
    case 'm':
    case 'n': {
      Mouth hum{270, consonant == 'm' ? 1000.0f : 1500.0f, 2500, 0.4f, 0};
      add(0, {hum.first, hum.second, hum.third, 0, 0});
      add(0.015f * unit, hum);
      add(0.055f * unit, hum);
      return start + 0.075f * unit;
    }
    case 'b':
    case 'd':
    case 'g':
      closed.second = consonant == 'b' ? 800.0f : consonant == 'd' ? 1900.0f : 2200.0f;
      add(0.012f * unit, closed);
      return start + 0.034f * unit;
    case 'p':
    case 't':
    case 'k':
      add(0.02f * unit, closed);
      // The burst: no voice yet, only air, 4 ms after the mouth was closed. The next key lets the
      // voice in while the air fades.
      add(0.024f * unit, {700, consonant == 'p' ? 1000.0f : 2400.0f, 3600, 0, 0.5f});
      add(0.038f * unit, {vowel.first, vowel.second, vowel.third, 0.05f, 0.25f});
      return start + 0.055f * unit;
    case 'w':
    case 'y':
    case 'l': {
      Mouth from = consonant == 'w' ? Mouth{330, 700, 2600, 0.45f, 0} : consonant == 'y' ? Mouth{350, 2250, 3000, 0.45f, 0}
                                                                                        : Mouth{370, 1350, 3000, 0.4f, 0};
      add(0, {from.first, from.second, from.third, 0, 0});
      add(0.02f * unit, from);
      add(0.04f * unit, from);
      return start + 0.085f * unit;
    }
    case 'h':
      add(0, {vowel.first, vowel.second, vowel.third, 0, 0});
      add(0.022f * unit, {vowel.first, vowel.second, vowel.third, 0.05f, 0.4f});
      return start + 0.05f * unit;
  }
  throw std::invalid_argument("no such consonant: " + std::string(1, consonant));
}

/// Nobody speaks in even steps: the first syllables hurry, the last one lingers.
constexpr float LINGER = 1.14f;
float StartOf(size_t syllable, size_t count) { return std::pow(float(syllable) / float(count), LINGER); }
float SyllableAt(float t, size_t count) { return std::pow(std::clamp(t, 0.0f, 1.0f), 1 / LINGER) * float(count); }

constexpr float LAST_BREATH = 0.08f;       // seconds by which the voice dies away later than its last syllable ends

std::vector<Key> Speak(std::string_view say, float seconds) {
  constexpr float TIED = 0.3f;             // loudness between two syllables that no consonant parts
  std::vector<Key> keys;
  size_t count = size_t(std::count(say.begin(), say.end(), '-')) + 1;
  for (size_t i = 0; i < count; ++i) {
    float start = StartOf(i, count) * seconds, length = StartOf(i + 1, count) * seconds - start;
    size_t end = std::min(say.find('-'), say.size());
    std::string_view syllable = say.substr(0, end);
    say.remove_prefix(std::min(end + 1, say.size()));
    // An empty text and a dash at the end both give an empty syllable and are refused here.
    if (syllable.empty() || syllable.size() > 2) throw std::invalid_argument("no such syllable: '" + std::string(syllable) + "'");
    if (syllable != "_") {
      Mouth vowel = Vowel(syllable.back());
      size_t first = keys.size();
      float reached = Begin(syllable.size() == 2 ? syllable[0] : char(0), vowel, start, length, keys);
      // Before a soft consonant the last key so far and the first new one are lifted from 0 to
      // 0.3, so the voice dips between them without stopping.
      if (first > 0 && keys[first - 1].mouth.open == 0 && std::string_view("mnwyl").find(syllable[0]) != std::string_view::npos)
        keys[first - 1].mouth.open = keys[first].mouth.open = TIED;
      keys.push_back({reached, vowel});
      Mouth later = vowel;
      later.open *= 0.75f;
      // The slowest consonants take 0.085 of 0.16 s, 53% of a syllable, so the vowel is reached
      // before this key at 72%. `max` keeps the order if those numbers change.
      keys.push_back({std::max(reached, start + length * 0.72f), later});
      later.open = 0;
      keys.push_back({std::max(reached, start + length * 0.97f) + (i + 1 == count ? LAST_BREATH : 0), later});
    }
  }
  // A chain of rests alone adds no key, but MouthAt needs at least one to return.
  if (keys.empty()) keys.push_back({0, {500, 1500, 3000, 0, 0}});
  return keys;
}

Mouth MouthAt(const std::vector<Key>& keys, float time) {
  auto next = std::ranges::find_if(keys, [&](const Key& key) { return key.time > time; });
  // Before the first key the mouth already has its shape but is silent, so that no resonance has
  // to jump when the sound starts.
  if (next == keys.begin()) return {next->mouth.first, next->mouth.second, next->mouth.third, 0, 0};
  if (next == keys.end()) return keys.back().mouth;
  const Mouth &a = (next - 1)->mouth, &b = next->mouth;
  float t = (time - (next - 1)->time) / std::max(1e-4f, next->time - (next - 1)->time);
  // Slows down near both keys, so the movement has no corner there: a quarter of the way in time
  // is 0.156 of the way in shape.
  t = t * t * (3 - 2 * t);
  auto mix = [t](float from, float to) { return from + (to - from) * t; };
  return {mix(a.first, b.first), mix(a.second, b.second), mix(a.third, b.third), mix(a.open, b.open), mix(a.air, b.air)};
}

float Resonance(float hertz, float middle, float width) {
  // At its middle a resonance gives about middle / width, such as 980 / 260 = 3.8, and far below
  // it about 1. The small addend keeps the root away from 0.
  float x = hertz / middle, side = 1 - x * x, slope = x * width / middle;
  return 1 / std::sqrt(side * side + slope * slope + 1e-4f);
}

/// How loud the mouth makes a harmonic: falling with its height, lifted near the resonances.
float Loudness(const Mouth& mouth, float hertz, float fundamental) {
  // At a pitch of 520 the 16th harmonic, 8320 Hz, still sounds, and those from the 17th on are
  // silent.
  if (hertz > 8500) return 0;
  float level = 1.0f * Resonance(hertz, mouth.first, 260) * 0.5f + 0.30f * Resonance(hertz, mouth.second, 340) * 0.5f +
                0.11f * Resonance(hertz, mouth.third, 500) * 0.5f;
  return level * std::pow(fundamental / hertz, 0.75f) / (1 + std::pow(hertz / 3600, 4.0f));
}
}  // namespace

Wave RenderBabble(const Babble& babble) {
  constexpr int BLOCK = 32;
  constexpr int HARMONICS = 24;
  std::vector<Key> keys = Speak(babble.say, babble.seconds);
  size_t syllables = size_t(std::count(babble.say.begin(), babble.say.end(), '-')) + 1;
  // The last key lies up to 0.08 s after the last syllable, so the wave is longer than `seconds`;
  // the rest lets the sliding levels reach 0.
  Wave wave(size_t((babble.seconds + LAST_BREATH + 0.03f) * SOUND_RATE));
  Noise noise(babble.seed);
  Filter throat, teeth;
  std::vector<float> lilts;
  // One lilt more than syllables: from t = 1 on SyllableAt returns the count itself, which is used
  // as an index below.
  for (size_t k = 0; k <= syllables; ++k) lilts.push_back(babble.lilt * (syllables > 1 ? noise.Range(0.3f, 1.5f) : 1));
  std::array<float, HARMONICS> levels{};
  float phase = noise.Value(), air = 0, wobble = noise.Value() * TAU;
  for (size_t i = 0; i < wave.size(); i += BLOCK) {
    float time = float(i) / SOUND_RATE, t = time / babble.seconds;
    Mouth mouth = MouthAt(keys, time);
    mouth.first /= babble.size;
    mouth.second /= babble.size;
    mouth.third /= babble.size;
    float syllable = SyllableAt(t, syllables), inSyllable = syllable - std::floor(syllable);
    // The half sine is 0 at both ends of a syllable, so changing to the next lilt makes no jump in
    // pitch.
    float semitones = lilts[size_t(syllable)] * std::sin(inSyllable * TAU / 2) - 0.4f * babble.lilt + babble.vibrato * std::sin(wobble + TAU * babble.vibratoRate * time);
    float hertz = babble.hertz.At(t) * std::exp2(semitones / 12);
    std::array<float, HARMONICS> steps;
    for (int k = 0; k < HARMONICS; ++k)
      steps[k] = (Loudness(mouth, hertz * float(k + 1), hertz) * mouth.open - levels[k]) / BLOCK;
    float airStep = (mouth.air + mouth.open * babble.breath - air) / BLOCK;
    throat.Set(mouth.second, 2.5f);
    teeth.Set(mouth.third, 2.0f);
    for (size_t j = i; j < std::min(wave.size(), i + BLOCK); ++j) {
      phase += hertz / SOUND_RATE;
      phase -= std::floor(phase);
      // sin(k x) by the recurrence of angles: cheap, and exact enough for so few harmonics
      float sine = std::sin(phase * TAU), twice = 2 * std::cos(phase * TAU), before = 0, sum = 0;
      for (int k = 0; k < HARMONICS; ++k) {
        levels[k] += steps[k];
        sum += sine * levels[k];
        float next = twice * sine - before;
        before = sine;
        sine = next;
      }
      air += airStep;
      float breath = noise.Sample();
      throat.Feed(breath);
      teeth.Feed(breath);
      wave[j] = sum + air * (throat.Band() + 0.4f * teeth.Band());
    }
  }
  return wave;
}
