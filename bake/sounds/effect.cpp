/*
 * Builds a sound effect from its written description and renders it as a finished wave. Read takes
 * the options and has ReadLayer parse each layer. Render has Add place the layers in one wave,
 * scattered, repeated or as a seamless loop, while RenderLayer makes each single sound from a
 * voice, an instrument or a plain wave. The sum then gets its room, overtones, range and loudness,
 * and is refused if it starts late or is too weak on a phone. One Noise, seeded by name and
 * variant, serves all layers in turn, so an added or moved draw changes what comes after it.
 */
#include "bake/sounds/effect.h"
#include <algorithm>
#include <cmath>
#include <functional>
#include <map>
#include <stdexcept>
#include "bake/sounds/creature_voice.h"
#include "bake/sounds/finish.h"
#include "bake/sounds/instrument.h"
#include "engine/base/text.h"

namespace {
constexpr float LOUDNESS = -19;            // decibels, of the loudest fifth of a second
constexpr float LOOP_LOUDNESS = -25;       // what goes on for long is softer
constexpr float LOOP_BURST = -3;           // its loudest moment beside an effect that comes once
constexpr float PHONE_BELOW = 6;           // how far what a phone gives may lie under the whole
constexpr float LOOP_BELOW = 4;            // how much softer a loop may be beside the music
constexpr float LATEST = 0.06f;            // seconds until it is heard
constexpr float HIGHEST = PEAK * 0.7f;     // so that one alone doesn't make the mixer turn the music down
constexpr float LOWEST = 130;              // hertz
constexpr float ROOM_SECONDS = 0.45f;
constexpr float SEAM = 0.3f;               // seconds over which a steady loop blends into its beginning

// Several spaces in a row leave empty parts, which are dropped: Effect::Read looks at the first
// letter of each word without asking whether there is one.
std::vector<std::string> Words(std::string_view text) {
  std::vector<std::string> words;
  for (std::string& part : Split(text, ' '))
    if (!part.empty()) words.push_back(std::move(part));
  return words;
}
float Number(std::string_view text) { return Glide::Read(text).First(); }

bool IsNoise(std::string_view kind) { return kind == "noise"; }
bool IsPlainWave(std::string_view kind) { return kind == "sine" || kind == "tri" || kind == "saw" || kind == "square" || IsNoise(kind); }

// The corners of saw and square are rounded over a sample, so that their overtones don't fold back.
float Corner(float phase, float step) {
  // Just after the jump the bare saw is -1 and so is this; just before it both are 1. The
  // difference is 0 on both sides, so the jump is crossed without a break.
  if (phase < step) { float t = phase / step; return t + t - t * t - 1; }
  if (phase > 1 - step) { float t = (phase - 1) / step; return t * t + t + t + 1; }
  return 0;
}
/// A hand on what rings.
void Damp(Wave& wave, float seconds, float release) {
  size_t from = size_t(seconds * SOUND_RATE), length = std::max<size_t>(1, size_t(release * SOUND_RATE));
  // Cut before fading: then `i - from` stays below `length`, and the factor can't fall below 0.
  if (wave.size() > from + length) wave.resize(from + length);
  for (size_t i = from; i < wave.size(); ++i) wave[i] *= 1 - float(i - from) / float(length);
}
}  // namespace

Effect Effect::Read(std::string_view name, std::string_view options, std::string_view layers) {
  Effect effect;
  effect.name = name;
  for (const std::string& option : Words(options)) {
    if (option[0] == 'x') effect.variants = int(Number(std::string_view(option).substr(1)));
    else if (option.starts_with("loop=")) effect.loop = Number(std::string_view(option).substr(5));
    else if (option.starts_with("apart=")) effect.apart = Number(std::string_view(option).substr(6));
    else if (option.starts_with("gain=")) effect.gain = Number(std::string_view(option).substr(5));
    else if (option.starts_with("room=")) effect.room = Number(std::string_view(option).substr(5));
    else throw std::invalid_argument("no such option: '" + option + "'");
  }
  if (effect.variants < 1 || effect.variants > 9) throw std::invalid_argument("1 to 9 variants");
  for (const std::string& layer : Split(layers, ';')) effect.layers.push_back(ReadLayer(layer));
  return effect;
}

Effect::Layer Effect::ReadLayer(std::string_view text) {
  std::vector<std::string> words = Words(text);
  if (words.empty()) throw std::invalid_argument("an empty layer");
  Layer layer;
  layer.kind = words[0];
  if (!IsPlainWave(layer.kind) && layer.kind != "voice" && !IsInstrument(layer.kind)) throw std::invalid_argument("no such wave: '" + layer.kind + "'");
  // Set before the words are read, so that an `f` in the text still replaces it.
  if (layer.kind == "voice") layer.hertz = {520};
  std::string_view value;
  std::vector<std::string> parts;            // of the value, for those that have several
  auto part = [&](size_t i, float otherwise) { return i < parts.size() ? Number(parts[i]) : otherwise; };
  // The entries hold references to `value` and `parts`, so the loop below has to fill both before
  // it calls one. What is left out falls back to the default given to `part`: "rep=3,0.2" means
  // three times, 0.2 s apart, with height and volume unchanged.
  const std::map<std::string_view, std::function<void()>> keys = {
    {"f", [&] {
       layer.hertz.clear();
       for (const std::string& one : Split(value, '|')) layer.hertz.push_back(Glide::Read(one));
     }},
    {"len", [&] { layer.seconds = Number(value); }},
    {"a", [&] { layer.attack = std::max(0.0005f, Number(value)); }},
    {"r", [&] { layer.release = Number(value); layer.held = true; }},
    {"vol", [&] { layer.volume = Number(value); }},
    {"at", [&] { layer.at = Number(value); }},
    {"lp", [&] { layer.low = Glide::Read(value); }},
    {"hp", [&] { layer.high = Glide::Read(value); }},
    {"bp", [&] { layer.band = Glide::Read(parts[0]); layer.sharpness = part(1, 3); }},
    {"fm", [&] { layer.fmRatio = part(0, 1); layer.fmDepth = part(1, 1); }},
    {"vib", [&] {
       if (parts.size() < 2) throw std::invalid_argument("vib needs a rate and a depth");
       layer.vibratoRate = part(0, 6);
       layer.vibrato = Glide::Read(parts[1]);
     }},
    {"trem", [&] { layer.tremoloRate = part(0, 6); layer.tremolo = part(1, 0.5f); }},
    {"rep", [&] { layer.repeats = int(part(0, 1)); layer.gap = part(1, 0.1f); layer.risingBy = part(2, 1); layer.fadingBy = part(3, 1); }},
    {"scatter", [&] { layer.perSecond = part(0, 10); layer.span = part(1, 0); layer.spread = part(2, 0.5f); }},
    {"say", [&] { layer.say = Split(value, '|'); }},
    {"breath", [&] { layer.breath = Number(value); }},
    {"size", [&] { layer.size = Number(value); }},
    {"lilt", [&] { layer.lilt = Number(value); }},
  };
  for (size_t i = 1; i < words.size(); ++i) {
    size_t equals = words[i].find('=');
    auto key = keys.find(std::string_view(words[i]).substr(0, equals));
    // Without an equals sign the whole word was looked up, so a bare "len" is found and must be
    // refused by the first condition.
    if (equals == std::string::npos || key == keys.end()) throw std::invalid_argument("no such value: '" + words[i] + "'");
    value = std::string_view(words[i]).substr(equals + 1);
    parts = Split(value, ',');
    key->second();
  }
  // Of takes the variant modulo the size of the list, so a voice must not be left with an empty
  // one.
  if (layer.kind == "voice" && layer.say.empty()) layer.say = {"a"};
  return layer;
}

/// An instrument at a set height, or a voice that sings.
bool Effect::Layer::IsNote() const {
  const bool isScattered = perSecond > 0 && spread > 0;
  return kind == "voice" ? lilt == 0 : !IsPlainWave(kind) && !IsDrum(kind) && !isScattered;
}

Wave Effect::RenderLayer(const Layer& layer, float pitch, int variant, Noise& noise) const {
  const Glide& height = Of(layer.hertz, variant);
  float seconds = layer.seconds;
  Wave wave;
  if (layer.kind == "voice") {
    // A higher variant also gets a smaller mouth, by the root only: at twice the pitch the size is
    // divided by 1.41 and the resonances rise by as much.
    Babble babble{.say = Of(layer.say, variant), .hertz = height.Times(pitch), .seconds = seconds,
                  .breath = layer.breath, .lilt = layer.lilt, .size = layer.size / std::sqrt(pitch), .seed = noise.Bits()};
    if (layer.vibratoRate) {
      babble.vibrato = layer.vibrato.First();
      babble.vibratoRate = layer.vibratoRate;
    }
    wave = RenderBabble(babble);
  } else if (!IsPlainWave(layer.kind)) {
    wave = Play(layer.kind, {.hertz = height.First() * pitch, .seconds = seconds, .strength = 0.9f, .seed = noise.Bits()});
    // An instrument is let go after `seconds` and fades during `release` beyond them; a held plain
    // wave below does its fading within `seconds`.
    if (layer.held) Damp(wave, seconds, layer.release);
  } else {
    wave.resize(size_t(seconds * SOUND_RATE));
    float phase = 0, fmPhase = 0;
    for (size_t i = 0; i < wave.size(); ++i) {
      float time = float(i) / SOUND_RATE, t = time / seconds;
      float hertz = height.At(t) * pitch;
      if (layer.vibratoRate) hertz *= std::exp2(layer.vibrato.At(t) / 12 * std::sin(TAU * layer.vibratoRate * time));
      float step = hertz / SOUND_RATE;
      if (layer.fmRatio) {
        fmPhase += step * layer.fmRatio;
        // Multiplied by the ratio too, the phase swings by `fmDepth` radians whatever the ratio
        // is. The step can become negative, which is why the corner width below takes its absolute
        // value.
        step *= 1 + layer.fmDepth * layer.fmRatio * std::cos(TAU * (fmPhase - std::floor(fmPhase)));
      }
      phase += step;
      phase -= std::floor(phase);
      float sample;
      if (layer.kind == "sine") sample = std::sin(TAU * phase);
      else if (layer.kind == "tri") sample = 1 - 4 * std::abs(phase - 0.5f);
      else if (layer.kind == "noise") sample = noise.Sample();
      else {
        // The lower bound keeps Corner from dividing by 0, the upper one keeps the two rounded
        // corners of a period apart.
        float width = std::clamp(std::abs(step), 1e-5f, 0.4f);
        sample = 2 * phase - 1 - Corner(phase, width);
        if (layer.kind == "square") {
          float half = phase + 0.5f - std::floor(phase + 0.5f);
          // A saw minus itself half a period later is a square: at phase 0.25 it is -0.5 - 0.5 =
          // -1, scaled to -0.8.
          sample = 0.8f * (sample - (2 * half - 1 - Corner(half, width)));
        }
      }
      float level = std::min(1.0f, time / layer.attack);
      // What isn't held falls to about e^-5, under 1%, by its end, and the last 5 ms take it down
      // to 0 so that it doesn't click.
      level *= layer.held ? std::clamp((seconds - time) / std::max(0.002f, layer.release), 0.0f, 1.0f)
                          : std::exp(-5 * std::max(0.0f, time - layer.attack) / seconds) * std::min(1.0f, (seconds - time) * 200);
      wave[i] = sample * level;
    }
  }
  if (layer.low.IsSet() || layer.high.IsSet() || layer.band.IsSet()) {
    Filter low, high, band;
    for (size_t i = 0; i < wave.size(); ++i) {
      // Filters follow their glides every 16 frames, beginning with frame 0, so they are set
      // before the first sample is fed.
      if (i % 16 == 0) {
        float t = float(i) / float(wave.size());
        if (layer.low.IsSet()) low.Set(layer.low.At(t));
        if (layer.high.IsSet()) high.Set(layer.high.At(t));
        if (layer.band.IsSet()) band.Set(layer.band.At(t), layer.sharpness);
      }
      float& sample = wave[i];
      if (layer.low.IsSet()) { low.Feed(sample); sample = low.Low(); }
      if (layer.high.IsSet()) { high.Feed(sample); sample = high.High(); }
      if (layer.band.IsSet()) { band.Feed(sample); sample = band.Band(); }
    }
  }
  if (layer.tremoloRate)
    for (size_t i = 0; i < wave.size(); ++i)
      wave[i] *= 1 - layer.tremolo * (0.5f + 0.5f * std::cos(TAU * layer.tremoloRate * float(i) / SOUND_RATE));
  return wave;
}

void Effect::Add(Wave& into, const Layer& layer, float pitch, float pace, int variant, Noise& noise) const {
  auto frames = [](float seconds) { return int64_t(seconds * SOUND_RATE); };
  bool circle = IsLoop();
  if (layer.perSecond > 0) {
    float span = layer.span > 0 ? layer.span : circle ? loop : 1;
    int count = int(layer.perSecond * span);
    for (int i = 0; i < count; ++i) {
      // Each sound falls at random within its own equal slot, so they are spread over the span but
      // not regular. With 5 in 0.5 s, the third comes between 0.2 and 0.3 s.
      float when = (float(i) + noise.Value()) / float(count) * span;
      float other = pitch * std::exp2(noise.Range(-layer.spread, layer.spread));
      MixIn(into, RenderLayer(layer, other, variant, noise), frames((layer.at + when) * pace), layer.volume * noise.Range(0.35f, 1), circle);
    }
    return;
  }
  if (circle && layer.held && layer.seconds >= loop) {
    // Steady for the whole loop: it is made longer, and its rest blends into the beginning. Tones and their swaying get
    // whole numbers of periods, so that both ends are in step and add up straight; noise adds up by its power.
    Layer longer = layer;
    float seam = std::min(SEAM, loop / 3);
    // The nearest rate that fits the loop, with one period at least: 6.2 a second in a loop of 2 s
    // is 12.4 periods, so it becomes 12, or 6 a second.
    auto whole = [&](float rate) { return std::max(1.0f, std::round(rate * loop)) / loop; };
    longer.seconds = loop + seam;
    // The layer's own fades would leave a dip at the seam, so they are made as short as can be.
    longer.attack = longer.release = 0.0005f;
    if (const Glide& height = Of(layer.hertz, variant); height.IsConstant()) longer.hertz = {whole(height.First())};
    if (layer.vibratoRate) longer.vibratoRate = whole(layer.vibratoRate);
    if (layer.tremoloRate) longer.tremoloRate = whole(layer.tremoloRate);
    // The pitch is 1 here, since a factor on the height would undo the whole number of periods.
    Wave wave = RenderLayer(longer, 1, variant, noise);
    size_t length = into.size(), blend = std::min(wave.size() - length, length);
    for (size_t i = 0; i < blend; ++i) {
      float t = float(i) / float(blend);
      float in = IsNoise(layer.kind) ? std::sqrt(t) : t, out = IsNoise(layer.kind) ? std::sqrt(1 - t) : 1 - t;
      // Frame 0 is purely what follows the last frame of the loop, so the end runs on into the
      // beginning. The tail is read here and may be cut off only afterwards.
      wave[i] = wave[i] * in + wave[length + i] * out;
    }
    wave.resize(length);
    MixIn(into, wave, 0, layer.volume, true);
    return;
  }
  float volume = layer.volume, height = pitch;
  for (int i = 0; i < layer.repeats; ++i) {
    // The pace moves the starts apart or together but leaves the length of each sound alone.
    MixIn(into, RenderLayer(layer, height, variant, noise), frames((layer.at + layer.gap * float(i)) * pace), volume, circle);
    volume *= layer.fadingBy;
    height *= layer.risingBy;
  }
}

Wave Effect::Render(int variant) const {
  Noise noise(HashOf(name, 77u + uint32_t(variant)));
  float pitch = 1, pace = 1;
  if (variant > 0) {
    // Odd variants go up and even ones down, by at least 0.45 of `apart`: with 1.6, variant 1 is
    // 0.72 to 1.6 semitones higher. Variant 0 stays as written.
    pitch = std::exp2((variant % 2 ? 1.0f : -1.0f) * noise.Range(0.45f, 1) * apart / 12);
    pace = noise.Range(0.93f, 1.08f);
  }
  Wave wave(IsLoop() ? size_t(loop * SOUND_RATE) : 0);
  // Notes keep their written height in all variants, so that they stay in tune. Loops keep their
  // pace, as their length is fixed above.
  for (const Layer& layer : layers) Add(wave, layer, layer.IsNote() ? 1 : pitch, IsLoop() ? 1 : pace, variant, noise);
  if (room > 0) {
    StereoWave answer = Reverb(wave, ROOM_SECONDS, IsLoop());
    // Outside a loop the answer is longer than the wave by the 0.45 s in which the room dies away;
    // the new frames start at 0 and get only that answer.
    wave.resize(answer.left.size());
    for (size_t i = 0; i < wave.size(); ++i) wave[i] += room * (answer.left[i] + answer.right[i]) * 0.5f;
  }
  AddOvertones(wave, IsLoop());
  ReachPhones(wave, PHONE_BELOW, IsLoop());
  TrimRange(wave, LOWEST, IsLoop());

  // A loop counts as a whole, yet one of few sounds and much silence isn't let to burst out of it.
  float loudness = Loudness(wave, wave, 0.2f) - LOUDNESS;
  // The stricter measure wins. With the loudest moment at -25 dB and the whole at -30, the two
  // give -3 and -5, so the loop is raised by 3 dB and its loudest moment ends at -22.
  if (IsLoop()) loudness = std::max(loudness - LOOP_BURST, Loudness(wave, wave, 0) - LOOP_LOUDNESS);
  float factor = Decibels(gain - loudness);
  // A click can't be as loud as the rest without standing out: its peak may rise 6 dB above the limit, no more.
  float peak = 0;
  for (float sample : wave) peak = std::max(peak, std::abs(sample));
  factor = std::min(factor, 2 * HIGHEST * Decibels(std::min(0.0f, gain)) / std::max(peak, 1e-6f));
  // Silence throughout finds no such sample, so it too is refused if it lasts longer than 0.06 s.
  auto begin = std::ranges::find_if(wave, [&](float sample) { return std::abs(sample) > 0.05f * peak; });
  if (begin - wave.begin() > LATEST * SOUND_RATE) throw std::invalid_argument("it begins with silence: a touch must be answered at once");
  for (float& sample : wave) sample *= factor;
  StereoWave held{wave, wave};
  // Comes after the factor, because the limit is absolute, and before the phone is asked, so that
  // what is measured there is what remains after the peaks are held.
  HoldPeaks(held, HIGHEST, IsLoop());
  wave = std::move(held.left);
  // A gain below 0 lowers what is asked for, one above 0 doesn't raise it.
  const float missing = EFFECT_ON_PHONE + std::min(0.0f, gain) - (IsLoop() ? LOOP_BELOW : 0) - PhoneLoudness(wave, wave, 0.2f);
  if (missing > 0.5f)
    throw std::invalid_argument("on a phone the music covers it: it needs " + std::to_string(int(std::ceil(missing))) + " dB more above 700 Hz, or to be longer");
  if (IsLoop()) {
    // Begun where it is silent for a moment, a steady sound starts without a click.
    auto near = [](float one, float other) { return std::abs(one) < std::abs(other); };
    // Turning the loop around loses nothing, as its end leads into its beginning. Only the first
    // 20 ms are searched, so the start hardly moves.
    std::rotate(wave.begin(), std::min_element(wave.begin(), wave.begin() + std::min<ptrdiff_t>(ptrdiff_t(wave.size()), SOUND_RATE / 50), near), wave.end());
    return wave;
  }

  auto heard = std::find_if(wave.rbegin(), wave.rend(), [](float sample) { return std::abs(sample) > 0.0008f; });
  // `base()` points just behind the last sample that is heard. The cut can leave an edge, so the
  // fade over the last 10 ms has to follow it; it takes the very last sample to 0.
  wave.erase(heard.base(), wave.end());
  size_t end = std::min<size_t>(wave.size(), SOUND_RATE / 100);
  for (size_t i = 0; i < end; ++i) wave[wave.size() - 1 - i] *= float(i) / float(end);
  return wave;
}
