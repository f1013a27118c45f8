/*
 * Makes the mono wave of one note in one of three ways: as a sum of sine partials, as noise
 * running round a delay loop, or as the filtered noise and gliding tones of a drum. Play looks the
 * name up in TUNED, then in STRUNG, and hands whatever is left to PlayDrum, which throws if it
 * doesn't know it either. Chance comes from one Noise seeded with note.seed, so the order of the
 * draws is part of the sound: one more draw early on changes what follows. Strength scales the
 * result in all three, and in the first two it also changes the tone colour.
 */
#include "bake/sounds/instrument.h"
#include <algorithm>
#include <array>
#include <cmath>
#include <stdexcept>
#include <string>
#include "engine/base/find.h"

// Most instruments are a handful of partials. A struck one lets each partial die at its own pace, a held one keeps them
// while the note lasts. Strings are a burst of noise that runs round a loop and loses its height.

namespace {
constexpr float HIGHEST = 9000;            // hertz: nothing above it is made
constexpr float MIDDLE_VOICE = 0.85f, OUTER_VOICES = 0.4f;   // of three: as loud as each other they would cancel out in turn
constexpr float TREMBLE = 0.1f;            // share of its loudness by which a breath sways with its pitch
constexpr float SWELL = 0.35f;             // share of a held note's loudness, at a second and longer

// The tables below give fewer than eight of these to an instrument. The slots left over are zero,
// and a level of 0 makes PlayTuned skip them.
struct Partial {
  float ratio, level, ring;                // of the note; loudness; seconds to a thousandth at 440 Hz
};

struct Tuned {
  std::string_view name;
  std::array<Partial, 8> partials;
  float attack;                            // seconds
  // Piano and bass have one without being held: it damps them once the note is let go.
  float release;                           // seconds; held instruments only
  bool held;
  float vibrato;                           // semitones
  float breath;                            // noise around the note
  float spread;                            // detuning of a second and third voice, in semitones
  float knock;                             // noise of the stroke
};

constexpr Tuned TUNED[] = {
  {"marimba", {{{1, 1, 1.1f}, {3.93f, .22f, .28f}, {9.2f, .06f, .1f}}}, .002f, 0, false, 0, 0, 0, .10f},
  {"kalimba", {{{1, 1, 1.8f}, {2, .10f, .8f}, {5.9f, .10f, .16f}}}, .002f, 0, false, 0, 0, 0, .14f},
  {"musicbox", {{{1, 1, 2.4f}, {2.01f, .18f, 1.2f}, {3.02f, .22f, .8f}, {6.27f, .06f, .25f}}}, .001f, 0, false, 0, 0, .02f, .03f},
  {"bell", {{{1, 1, 2.6f}, {2.0f, .12f, 1.6f}, {2.76f, .32f, 1.1f}, {5.4f, .10f, .45f}}}, .002f, 0, false, 0, 0, 0, .02f},
  {"piano", {{{1, 1, 2.6f}, {2.002f, .48f, 1.7f}, {3.006f, .22f, 1.2f}, {4.012f, .12f, .8f}, {5.02f, .06f, .5f}, {6.03f, .03f, .4f}}},
   .004f, .18f, false, 0, 0, .02f, .05f},
  {"steel", {{{1, 1, 1.2f}, {2.01f, .55f, .75f}, {3.0f, .18f, .4f}, {4.02f, .12f, .3f}}}, .006f, 0, false, 0, 0, .04f, .06f},
  {"flute", {{{1, 1, 0}, {2, .26f, 0}, {3, .09f, 0}, {4, .02f, 0}}}, .055f, .09f, true, .16f, .045f, 0, 0},
  {"clarinet", {{{1, 1, 0}, {2, .05f, 0}, {3, .38f, 0}, {4, .04f, 0}, {5, .16f, 0}, {7, .06f, 0}}}, .04f, .07f, true, .06f, .01f, 0, 0},
  {"whistle", {{{1, 1, 0}, {2, .05f, 0}}}, .04f, .07f, true, .28f, .07f, 0, 0},
  {"accordion", {{{1, .9f, 0}, {2, .55f, 0}, {3, .34f, 0}, {4, .2f, 0}, {5, .13f, 0}, {6, .08f, 0}, {7, .05f, 0}}},
   .035f, .06f, true, 0, .004f, .09f, 0},
  {"organ", {{{1, 1, 0}, {2, .5f, 0}, {3, .2f, 0}, {4, .16f, 0}}}, .015f, .05f, true, .08f, 0, .02f, 0},
  {"tuba", {{{1, 1, 0}, {2, .6f, 0}, {3, .32f, 0}, {4, .15f, 0}, {5, .07f, 0}}}, .045f, .07f, true, .03f, .01f, 0, 0},
  {"strings", {{{1, 1, 0}, {2, .5f, 0}, {3, .3f, 0}, {4, .18f, 0}, {5, .11f, 0}, {6, .07f, 0}, {7, .04f, 0}}},
   .16f, .3f, true, .1f, .006f, .11f, 0},
  {"pad", {{{1, 1, 0}, {2, .34f, 0}, {3, .17f, 0}, {4, .08f, 0}, {5, .04f, 0}}}, .28f, .6f, true, .04f, .004f, .12f, 0},
  {"bass", {{{1, 1, 2.2f}, {2, .7f, 1.4f}, {3, .34f, .9f}, {4, .2f, .6f}, {5, .1f, .4f}, {6, .05f, .3f}}}, .006f, .07f, false, 0, 0, 0, .02f},
};

struct Strung {
  std::string_view name;
  float ring;                              // seconds at 440 Hz
  float bright;                            // 0 to 1
};
constexpr Strung STRUNG[] = {{"pluck", .9f, .42f}, {"guitar", 1.8f, .55f}, {"harp", 2.6f, .34f}};

constexpr std::string_view DRUMS[] = {"kick", "snare", "hat", "shaker", "clap", "wood", "tom", "sleigh", "triangle", "brush"};

// Adds up the partials for each voice, then breath and knock, and lays the envelope over the whole
// at the end, so that noise and tone rise and fall together.
Wave PlayTuned(const Tuned& kind, const Note& note) {
  Noise noise(note.seed);
  // Low notes ring longer than high ones. A struck note that is let go early is damped, if its kind can be.
  float ringing = std::clamp(std::pow(440 / note.hertz, 0.5f), 0.45f, 2.2f);
  // A struck note lasts as long as its first partial, so that one has to ring the longest. A
  // marimba at 110 Hz has a ringing of 2 and lasts 1.1 * 2 = 2.2 s.
  float seconds = kind.held ? note.seconds + kind.release : kind.partials[0].ring * ringing;
  // A piano at 440 Hz would ring for 2.6 s, but a note of 0.5 s ends after 0.5 + 0.18 = 0.68 s.
  if (!kind.held && kind.release > 0) seconds = std::min(seconds, note.seconds + kind.release);
  Wave wave(size_t(seconds * SOUND_RATE) + 1);
  int voices = kind.spread > 0 ? 3 : 1;
  // A factor on the pitch for each sample, shared by all partials and voices, so that they sway as
  // one. 1 is the note as written.
  Wave bend(wave.size(), 1.0f);
  // The draw comes before the test, so kinds without vibrato use it up too.
  if (float sway = noise.Value(); kind.vibrato > 0)
    for (size_t i = 0; i < bend.size(); ++i) {
      float time = float(i) / SOUND_RATE;
      // 0.0578 is about the share by which a semitone raises a frequency. The sway takes 0.4 s to
      // reach its full depth, and a short note hardly has any.
      bend[i] += kind.vibrato * 0.0578f * std::min(1.0f, time * 2.5f) * std::sin(TAU * (sway + 5.3f * time));
    }
  for (int voice = 0; voice < voices; ++voice)
    for (const Partial& partial : kind.partials) {
      // Three voices are detuned by -1, 0 and +1 times the spread, a single one by 0. For strings
      // at 440 Hz that is about 437.2, 440 and 442.8 Hz.
      float hertz = note.hertz * partial.ratio * std::exp2(kind.spread * float(voice - (voices > 1)) / 12);
      if (partial.level == 0 || hertz > HIGHEST) continue;
      // Softness costs the high partials more. At strength 0.5 the base is 0.675: ratio 1 keeps
      // 0.82 of its level, ratio 5 only 0.37.
      float level = partial.level * std::pow(0.35f + 0.65f * note.strength, partial.ratio * 0.5f);
      if (voices > 1) level *= voice == 1 ? MIDDLE_VOICE : OUTER_VOICES;
      level /= 1 + std::pow(hertz / 5500, 4.0f);
      // exp(-6.9) is about a thousandth, so the product of all these factors gets there after ring
      // * ringing seconds.
      float loss = kind.held ? 1 : std::exp(-6.9f / (partial.ring * ringing * SOUND_RATE));
      // The phase counts in turns, not radians. Held voices each start at a phase of their own,
      // while struck partials start together at zero, where the sine is silent.
      float phase = kind.held ? noise.Value() : 0, step = hertz / SOUND_RATE;
      // A struck partial that has faded below hearing ends the loop early, which saves most of the
      // work for the short ones.
      for (size_t i = 0; i < wave.size() && level > 1e-5f; ++i) {
        phase += step * bend[i];
        phase -= float(int(phase));
        wave[i] += level * SineOf(phase);
        level *= loss;
      }
    }
  if (kind.breath > 0) {
    Filter around;
    around.Set(std::min(note.hertz * 2, 5000.0f), 1.2f);
    for (float& sample : wave) {
      around.Feed(noise.Sample());
      sample += kind.breath * around.Band() * 1.6f;
    }
    // The bend is scaled back to between -1 and 1, so loudness sways between 0.9 and 1.1 in step
    // with the pitch. This takes in the partials as well as the breath. Without vibrato the
    // division would be by zero, hence the condition.
    for (size_t i = 0; kind.vibrato > 0 && i < wave.size(); ++i) wave[i] *= 1 + TREMBLE * (bend[i] - 1) / (kind.vibrato * 0.0578f);
  }
  if (kind.knock > 0) {
    Filter wood;
    wood.Set(std::min(note.hertz * 3, 3500.0f), 1.0f);
    // The stroke is over after 20 ms: by then its decay of 4 ms has brought it down to exp(-5),
    // under a hundredth.
    for (size_t i = 0; i < std::min<size_t>(wave.size(), SOUND_RATE / 50); ++i) {
      wood.Feed(noise.Sample());
      wave[i] += kind.knock * note.strength * 2 * wood.Band() * std::exp(-float(i) / (SOUND_RATE * 0.004f));
    }
  }
  for (size_t i = 0; i < wave.size(); ++i) {
    float time = float(i) / SOUND_RATE;
    float rise = std::min(1.0f, time / kind.attack);
    // Without a release the last 20 ms fade out, or the end would click.
    float fall = kind.release > 0 ? std::clamp((seconds - time) / kind.release, 0.0f, 1.0f) : std::min(1.0f, (seconds - time) * 50);
    // Whoever holds a long note lets it grow and fade.
    float swell = kind.held ? SWELL * std::min(1.0f, note.seconds) * (std::sin(TAU / 2 * std::min(1.0f, time / note.seconds)) - 0.5f) : 0;
    // Rise and fall are bent into S-curves that start and end level. For a note of a second or
    // more the swell goes from 0.825 at its start to 1.175 in its middle and back, and stays there
    // through the release.
    wave[i] *= rise * rise * (3 - 2 * rise) * fall * fall * (3 - 2 * fall) * (1 + swell) * note.strength * 0.5f;
  }
  return wave;
}

// The burst of noise fills the loop once. From then on each sample is the one a period earlier,
// smoothed and a little quieter, so the noise turns into a tone whose high partials die first.
Wave PlayStrung(const Strung& kind, const Note& note) {
  Noise noise(note.seed);
  // A string rings for just kind.ring at 330 Hz, longer below and shorter above.
  float ringing = kind.ring * std::clamp(std::pow(330 / note.hertz, 0.45f), 0.4f, 1.8f);
  Wave wave(size_t((ringing + 0.05f) * SOUND_RATE));
  // The loop's filter (a mean of two neighbours, weighted) delays by its share; the rest of the period is read between
  // samples, or high notes would be out of tune.
  float smooth = 0.5f - 0.35f * kind.bright;
  // A period of 100.4 samples gives whole = 100 and share = 0.4: 60% of the sample 100 back and
  // 40% of the one 101 back.
  double period = double(SOUND_RATE) / note.hertz - smooth;
  size_t whole = size_t(period);
  float share = float(period - double(whole));
  // The farthest read is whole + 1 samples back. One slot more keeps it apart from the slot that
  // is being written.
  std::vector<float> loop(whole + 2);
  Filter finger;
  // A harder pluck lets more of the high noise into the string.
  finger.Set(std::min(7000.0f, 600 + 5200 * kind.bright * (0.4f + 0.6f * note.strength) + note.hertz));
  float mean = 0;
  for (float& sample : loop) {
    finger.Feed(noise.Sample());
    sample = finger.Low();
    mean += sample / float(loop.size());
  }
  // The weights of the loop's filter add up to 1, so it wouldn't smooth away a constant offset. It
  // would stay in the wave for as long as the note rings.
  for (float& sample : loop) sample -= mean;
  // The loss is per round, and there are ringing * hertz rounds until a thousandth is left.
  float loss = std::exp(-6.9f / (ringing * note.hertz));
  size_t at = 0;
  float before = 0;
  for (size_t i = 0; i < wave.size(); ++i) {
    size_t size = loop.size();
    float early = loop[(at + size - whole) % size], late = loop[(at + size - whole - 1) % size];
    float read = early + (late - early) * share;
    float out = loss * ((1 - smooth) * read + smooth * before);
    before = read;
    loop[at] = out;
    at = (at + 1) % size;
    float end = float(wave.size() - i) / SOUND_RATE;
    wave[i] = out * note.strength * std::min(1.0f, end * 20) * std::min(1.0f, float(i) / (SOUND_RATE * 0.0015f));
  }
  return wave;
}

// A 0 in low, high or band means that the filter isn't asked for; AddNoise then opens it wide or
// passes it by.
struct Hit {
  float seconds = 0.1f, low = 0, high = 0, band = 0, sharpness = 0.7f, level = 0.5f, attack = 0.001f;
};
// Noise goes through the low-pass, the high-pass and, if asked for, the band. It is added to what
// the wave holds from `start` seconds on; what would run over the end is dropped.
void AddNoise(Wave& wave, const Hit& hit, Noise& noise, float start = 0) {
  Filter low, high, band;
  low.Set(hit.low ? hit.low : 9000);
  high.Set(hit.high ? hit.high : 30);
  band.Set(hit.band ? hit.band : 1000, hit.sharpness);
  for (size_t i = 0; i < size_t(hit.seconds * SOUND_RATE); ++i) {
    float time = float(i) / SOUND_RATE;
    low.Feed(noise.Sample());
    high.Feed(low.Low());
    band.Feed(high.High());
    float sample = hit.band ? band.Band() : high.High();
    size_t to = size_t(start * SOUND_RATE) + i;
    if (to < wave.size()) wave[to] += sample * hit.level * std::min(1.0f, time / hit.attack) * std::exp(-5 * time / hit.seconds) * std::min(1.0f, (hit.seconds - time) * 200);
  }
}
// The phase is summed up step by step, because a glide computed from time alone would jump in
// phase as its pitch changes. t runs from 0 to 1 over the tone's length.
void AddTone(Wave& wave, Glide hertz, float seconds, float level) {
  float phase = 0;
  for (size_t i = 0; i < size_t(seconds * SOUND_RATE) && i < wave.size(); ++i) {
    float t = float(i) / (seconds * SOUND_RATE);
    phase += hertz.At(t) / SOUND_RATE;
    phase -= std::floor(phase);
    wave[i] += level * std::sin(phase * TAU) * std::exp(-4.5f * t) * std::min(1.0f, (1 - t) * 20) * std::min(1.0f, float(i) / 48);
  }
}

// Pitch and length of the note are ignored: each drum has its own, within a wave of 0.9 s.
Wave PlayDrum(std::string_view name, const Note& note) {
  Noise noise(note.seed);
  Wave wave(size_t(0.9f * SOUND_RATE));
  if (name == "kick") {
    AddTone(wave, Glide::Read("120>62>50"), 0.26f, 0.9f);
    AddNoise(wave, {.seconds = 0.015f, .low = 1800, .level = 0.15f}, noise);
  } else if (name == "snare") {
    AddTone(wave, Glide::Read("215>180"), 0.09f, 0.25f);
    AddNoise(wave, {.seconds = 0.16f, .low = 5200, .high = 900, .level = 0.7f}, noise);
  } else if (name == "brush") {
    AddNoise(wave, {.seconds = 0.22f, .low = 4800, .high = 1200, .level = 1.1f, .attack = 0.03f}, noise);
  } else if (name == "hat") {
    AddNoise(wave, {.seconds = 0.05f, .low = 8500, .high = 4800, .level = 0.9f}, noise);
  } else if (name == "shaker") {
    AddNoise(wave, {.seconds = 0.09f, .low = 8000, .high = 3500, .level = 1.3f, .attack = 0.022f}, noise);
  } else if (name == "clap") {
    // Three short bursts and a tail, like hands that don't quite meet. They go on with the same
    // noise, so no two are alike.
    for (float start : {0.0f, 0.011f, 0.021f}) AddNoise(wave, {.seconds = 0.03f, .band = 1250, .sharpness = 1.2f, .level = 1.5f}, noise, start);
    AddNoise(wave, {.seconds = 0.12f, .band = 1300, .sharpness = 1, .level = 1.1f}, noise, 0.03f);
  } else if (name == "wood") {
    AddTone(wave, 880, 0.07f, 0.5f);
    AddTone(wave, 1390, 0.04f, 0.2f);
  } else if (name == "tom") {
    AddTone(wave, Glide::Read("170>115"), 0.3f, 0.7f);
    AddNoise(wave, {.seconds = 0.02f, .low = 1500, .level = 0.15f}, noise);
  } else if (name == "sleigh") {
    for (float start : {0.0f, 0.017f, 0.041f})
      for (float hertz : {3900.0f, 4700.0f, 5600.0f, 6500.0f})
        AddNoise(wave, {.seconds = 0.13f, .band = hertz * noise.Range(0.97f, 1.03f), .sharpness = 30, .level = 1.9f, .attack = 0.003f}, noise, start);
  } else if (name == "triangle") {
    for (float hertz : {3150.0f, 4820.0f, 6400.0f}) AddTone(wave, hertz, 0.8f, 0.13f);
  } else {
    throw std::invalid_argument("no such drum: '" + std::string(name) + "'");
  }
  for (float& sample : wave) sample *= note.strength;
  return wave;
}
}  // namespace

bool IsDrum(std::string_view name) { return Contains(DRUMS, name); }

bool IsStrung(std::string_view name) { return FindBy(STRUNG, &Strung::name, name); }

bool IsInstrument(std::string_view name) {
  return IsDrum(name) || FindBy(TUNED, &Tuned::name, name) || IsStrung(name);
}

Wave Play(std::string_view instrument, const Note& note) {
  if (const Tuned* tuned = FindBy(TUNED, &Tuned::name, instrument)) return PlayTuned(*tuned, note);
  if (const Strung* strung = FindBy(STRUNG, &Strung::name, instrument)) return PlayStrung(*strung, note);
  return PlayDrum(instrument, note);
}
