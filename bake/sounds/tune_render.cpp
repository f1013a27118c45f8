/*
 * Turns a tune's notes into a stereo loop, and checks the same notes against their chords and key.
 * Both begin with the list that Sounds makes. Rendering mixes a wave for each note into left,
 * right and a send, adds the reverb of that send, then filters, scales and holds the peaks. The
 * order counts: loudness is measured on what the filters leave, and scaling may lift peaks that
 * must still be held.
 */
#include <algorithm>
#include <cmath>
#include <map>
#include <tuple>
#include "bake/sounds/instrument.h"
#include "bake/sounds/tune.h"

namespace {
constexpr float LOUDNESS = -27;            // decibels, over the whole tune; effects have -19
constexpr float LOWEST = 45;               // hertz

float Hertz(int pitch) { return 440 * std::exp2(float(pitch - 69) / 12); }
bool IsOfKey(int pitch, int tonic, bool minor) {
  constexpr bool MAJOR[12] = {true, false, true, false, true, true, false, true, false, true, false, true};
  constexpr bool MINOR[12] = {true, false, true, true, false, true, false, true, true, true, true, true};   // with raised 6 and 7
  // The 24 keeps the remainder from going negative for low pitches. In G major (tonic 7) pitch 66
  // gives 83 % 12 = 11, which is of the key; 65 gives 10, which isn't.
  int step = (pitch - tonic + 24) % 12;
  return minor ? MINOR[step] : MAJOR[step];
}
}  // namespace

StereoWave Tune::Render() const {
  size_t length = size_t(std::llround(Seconds() * SOUND_RATE));
  StereoWave mix{Wave(length), Wave(length)};
  Wave send(length);
  std::map<std::tuple<std::string, int, int, int>, Wave> played;      // a note that comes again sounds the same
  for (const Sound& sound : Sounds()) {
    const Part& part = *sound.part;
    std::string instrument = part.instrument == "tri" ? "bass" : part.instrument == "noise" ? "hat" : part.instrument;
    float seconds = float(sound.beats * 60 / double(bpm)) * 0.97f;
    // Rounded to tenths and played as rounded, so 0.84 and 0.8 share one wave in the map.
    int strength = int(sound.strength * 10 + 0.5f);
    Wave& wave = played[{instrument, sound.pitch, int(seconds * 1000), strength}];
    if (wave.empty())
      wave = Play(instrument, {.hertz = Hertz(sound.pitch), .seconds = seconds, .strength = float(strength) / 10,
                               .seed = HashOf(instrument, uint32_t(sound.pitch))});
    int64_t at = std::llround((sound.start * 60 / double(bpm) + double(sound.late)) * SOUND_RATE) % int64_t(length);
    // Pan -1 to 1 becomes a quarter turn, so the squares of both gains always add up to 1: the
    // middle gives 0.71 to each side, -1 all to the left.
    float angle = (1 + std::clamp(part.pan, -1.0f, 1.0f)) * TAU / 8;
    MixIn(mix.left, wave, at, part.volume * std::cos(angle), true);
    MixIn(mix.right, wave, at, part.volume * std::sin(angle), true);
    MixIn(send, wave, at, part.volume * part.room * room, true);
  }
  StereoWave answer = Reverb(send, roomSeconds, true);
  for (size_t i = 0; i < length; ++i) {
    mix.left[i] += answer.left[i];
    mix.right[i] += answer.right[i];
  }
  for (Wave* side : {&mix.left, &mix.right}) {
    Brighten(*side);
    TrimRange(*side, LOWEST, true);
  }
  // The stricter of two limits wins: if one asks for -7 decibels and the other for -9, both sides
  // are scaled by -9, about 0.35. One factor for both keeps the panning.
  float factor = Decibels(std::min(LOUDNESS + gain - Loudness(mix.left, mix.right, 0), MUSIC_ON_PHONE - PhoneLoudness(mix.left, mix.right, 0)));
  for (Wave* side : {&mix.left, &mix.right})
    for (float& sample : *side) sample *= factor;
  HoldPeaks(mix, PEAK, true);
  return mix;
}

std::vector<std::string> Tune::Discords() const {
  std::vector<std::string> found;
  bool minor = !key.empty() && key.back() == 'm';
  int tonic = key.empty() ? 0 : Chord::Read(key).root;
  int firstBar = 0;
  const std::vector<Sound> sounds = Sounds();
  for (const std::string& name : order) {
    const Section& section = sections.at(name);
    for (const Sound& sound : sounds) {
      // Bars count from the beginning of the tune, so a section that comes again in the order is
      // checked at each place.
      if (!sound.written || sound.bar < firstBar || sound.bar >= firstBar + section.bars) continue;
      double inBar = std::fmod(sound.start, beats);
      const Chord* chord = ChordAt(section, sound.bar - firstBar, inBar);
      bool inChord = chord && chord->Has(sound.pitch);
      if (!chord || inChord) continue;
      auto where = [&] { return "bar " + std::to_string(sound.bar + 1) + " (" + name + "), beat " + std::to_string(inBar + 1).substr(0, 4) + ", " + sound.part->name + " "; };
      if (!key.empty() && sound.beats >= 1 && !IsOfKey(sound.pitch, tonic, minor)) found.push_back(where() + "leaves the key");
      // A semitone above a tone of the chord is heard as wrong when it stays, and so is any strange tone that fills the bar.
      bool rubs = chord->Has(sound.pitch + 11);
      // Over C, an F is reported from one beat on, as E lies just below it; a D only from two.
      if ((rubs && sound.beats >= 1) || sound.beats >= 2) found.push_back(where() + "rubs against the chord");
    }
    firstBar += section.bars;
  }
  return found;
}
