/*
 * Turns the text of a tune into a list of timed notes. Read sorts the lines into sections with
 * chords and parts, and Settle then fills each section up with what they share and fixes its
 * length in bars. After that Sounds walks through the order of sections and AddPart unrolls each
 * part's pattern, asking ChordAt and Pitches what a step means at that moment. Starts are in
 * beats, and the small delays of a player's hand are kept apart in seconds.
 */
#include "bake/sounds/tune.h"
#include <algorithm>
#include <cmath>
#include <sstream>
#include <stdexcept>
#include "bake/sounds/instrument.h"

namespace {
// The place of a letter is its distance from C in semitones, with blanks for the black keys: E is
// 4, F is 5, B is 11.
constexpr std::string_view LETTERS = "C D EF G A B";
constexpr float LATEST = 0.009f;           // seconds by which a hand may come late
constexpr float STRUM = 0.013f;            // seconds from string to string
constexpr float RISING = 0.015f;           // by which a melody grows louder with each semitone, up to its heights

// Takes the letter and its signs off the front of `text` and leaves the rest to the caller: "Bb7"
// gives 10 and leaves "7". A blank has to be refused by itself, since LETTERS contains some. Cb
// comes to -1 and is wrapped to 11.
int ReadPitchClass(std::string_view& text) {
  size_t letter = text.empty() || text[0] == ' ' ? std::string_view::npos : LETTERS.find(text[0]);
  if (letter == std::string_view::npos) throw std::invalid_argument("no such note: '" + std::string(text) + "'");
  int pitch = int(letter);
  text.remove_prefix(1);
  for (; !text.empty() && (text[0] == '#' || text[0] == 'b'); text.remove_prefix(1)) pitch += text[0] == '#' ? 1 : -1;
  return (pitch + 12) % 12;
}

// Semitones above the root. Their order counts: Pitches takes the second as the chord's 3, the
// third as its 5 and the fourth as its 7.
struct Quality { std::string_view name; std::vector<int> steps; };
const std::vector<Quality>& Qualities() {
  static const std::vector<Quality> all = {
    {"", {0, 4, 7}}, {"m", {0, 3, 7}}, {"7", {0, 4, 7, 10}}, {"m7", {0, 3, 7, 10}}, {"maj7", {0, 4, 7, 11}}, {"6", {0, 4, 7, 9}},
    {"m6", {0, 3, 7, 9}}, {"sus4", {0, 5, 7}}, {"sus2", {0, 2, 7}}, {"add9", {0, 4, 7, 14}}, {"dim", {0, 3, 6}}, {"aug", {0, 4, 8}},
    {"9", {0, 4, 7, 10, 14}}, {"dim7", {0, 3, 6, 9}}, {"m7b5", {0, 3, 6, 10}}, {"7sus4", {0, 5, 7, 10}}};
  return all;
}

std::vector<std::string> Words(const std::string& line) {
  std::istringstream stream(line);
  std::vector<std::string> words;
  for (std::string word; stream >> word;) words.push_back(word);
  return words;
}

float Number(const std::string& text) { return Glide::Read(text).First(); }
// Tokens whose pitch depends on the chord of the moment, unlike written notes such as "C4".
bool IsOfChord(const std::string& token) { return token[0] == '*' || token[0] == 'v' || std::isdigit(uint8_t(token[0])); }
}  // namespace

// "Am7/G" has the root 9, the bass 7 and the steps of "m7". Without a slash the bass is the root.
Chord Chord::Read(std::string_view name) {
  std::string whole(name);
  Chord chord;
  chord.root = chord.bass = ReadPitchClass(name);
  if (size_t slash = name.find('/'); slash != std::string_view::npos) {
    std::string_view bass = name.substr(slash + 1);
    chord.bass = ReadPitchClass(bass);
    name = name.substr(0, slash);
  }
  for (const Quality& quality : Qualities())
    if (quality.name == name) chord.steps = quality.steps;
  if (chord.steps.empty()) throw std::invalid_argument("no such chord: '" + whole + "'");
  return chord;
}

bool Chord::Has(int pitch) const {
  // A remainder of 0 holds for negative numbers too, so any octave will do: for C major and pitch
  // 64, 0 + 4 - 64 = -60.
  return std::ranges::any_of(steps, [&](int step) { return (root + step - pitch) % 12 == 0; });
}

Tune Tune::Read(std::string_view text) {
  Tune tune;
  Section common;
  // Until the first "section" line everything goes into `common`, which Settle later shares out.
  Section* section = &common;
  Part* last = nullptr;
  std::istringstream lines{std::string(text)};
  int number = 0;
  try {
    for (std::string line; std::getline(lines, line);) {
      ++number;
      // Two blanks are needed before the sign, so the sharp in "F#4" isn't taken for a comment.
      if (size_t comment = line.find("  #"); comment != std::string::npos) line.resize(comment);
      std::vector<std::string> words = Words(line);
      if (words.empty() || words[0][0] == '#') continue;
      const std::string& first = words[0];
      auto value = [&] {
        if (words.size() < 2) throw std::invalid_argument("'" + first + "' needs a value");
        return words[1];
      };
      if (first == "bpm") tune.bpm = Number(value());
      else if (first == "beats") tune.beats = int(Number(value()));
      else if (first == "swing") tune.swing = Number(value());
      else if (first == "room") {
        tune.room = Number(value());
        if (words.size() > 2) tune.roomSeconds = Number(words[2]);
      } else if (first == "gain") tune.gain = Number(value());
      else if (first == "key") tune.key = value();
      else if (first == "order") tune.order.assign(words.begin() + 1, words.end());
      else if (first == "section") {
        section = &tune.sections[value()];
        if (section->bars) throw std::invalid_argument("a second section '" + value() + "'");
        // Marks the section as begun, so that a second one of the same name is noticed. Settle
        // puts the true number in.
        section->bars = -1;
        // Otherwise a line starting with "|" could go on with a part of the section before.
        last = nullptr;
      } else if (first == "chords") {
        // A word is a bar and commas divide it: "C,G Am" is a bar of two chords and a bar of one.
        // Further lines of chords add more bars.
        for (size_t i = 1; i < words.size(); ++i) {
          if (words[i] == "|") continue;
          std::vector<Chord>& bar = section->chords.emplace_back();
          std::istringstream names(words[i]);
          for (std::string name; std::getline(names, name, ',');) bar.push_back(Chord::Read(name));
        }
      } else if (first == "|") {
        if (!last) throw std::invalid_argument("nothing to go on with");
        // The leading "|" goes along, so that Settle checks the bar before it as well.
        last->tokens.insert(last->tokens.end(), words.begin(), words.end());
      } else {
        // Any other first word is the name of a new part.
        last = &section->parts.emplace_back(ReadPart(line, number));
      }
    }
    if (tune.bpm < 30 || tune.bpm > 300 || tune.beats < 2 || tune.beats > 12) throw std::invalid_argument("no such pace");
  } catch (const std::exception& failure) {
    // Puts the line in front. Settle is called outside this block, because it names the line of
    // the part itself.
    throw std::invalid_argument(std::to_string(number) + ": " + failure.what());
  }
  if (tune.sections.empty()) tune.sections["all"].bars = -1;
  for (auto& [name, each] : tune.sections) Settle(each, common, tune.beats);
  if (tune.order.empty())
    for (const auto& [name, each] : tune.sections) tune.order.push_back(name);
  for (const std::string& name : tune.order) {
    auto found = tune.sections.find(name);
    if (found == tune.sections.end()) throw std::invalid_argument("1: no section '" + name + "'");
    // A section that is played twice counts twice.
    tune.bars += found->second.bars;
  }
  return tune;
}

Tune::Part Tune::ReadPart(std::string_view line, int number) {
  std::vector<std::string> words = Words(std::string(line));
  Part part;
  part.line = number;
  part.name = words[0];
  // Has no instrument. In Settle it keeps the shared part of that name out of this section and is
  // then removed.
  if (words.size() == 2 && words[1] == "off") return part;
  if (words.size() < 4) throw std::invalid_argument("a part is written: name instrument volume notes");
  part.instrument = words[1];
  if (!IsInstrument(part.instrument) && part.instrument != "tri" && part.instrument != "noise")
    throw std::invalid_argument("no such instrument: '" + part.instrument + "'");
  part.volume = Number(words[2]);
  size_t at = 3;
  // Settings end at the first word without "="; from there on everything is notes.
  for (size_t equals; at < words.size() && (equals = words[at].find('=')) != std::string::npos; ++at) {
    std::string name = words[at].substr(0, equals);
    float value = Number(words[at].substr(equals + 1));
    if (name == "pan") part.pan = value;
    else if (name == "room") part.room = value;
    else if (name == "oct") part.octave = int(value);
    else if (name == "grid") part.grid = int(value);
    else if (name == "swing") part.swing = value;
    else throw std::invalid_argument("no such value: '" + words[at] + "'");
  }
  part.tokens.assign(words.begin() + ptrdiff_t(at), words.end());
  return part;
}

// Adds the parts that all sections share, checks the bar lines, and finds how long the section is.
void Tune::Settle(Section& section, const Section& common, int beats) {
  // A section with chords of its own takes none of the shared ones.
  if (section.chords.empty()) section.chords = common.chords;
  for (const Part& part : common.parts)
    if (std::ranges::none_of(section.parts, [&](const Part& own) { return own.name == part.name; }))
      section.parts.push_back(part);
  // Only now, since an "off" has to be there while the shared parts are looked through.
  std::erase_if(section.parts, [](const Part& part) { return part.instrument.empty(); });
  size_t longest = 1;
  for (Part& part : section.parts) {
    // Without a grid a step is half a beat.
    if (!part.grid) part.grid = beats * 2;
    std::vector<std::string> notes;
    bool barred = false;
    for (const std::string& token : part.tokens) {
      if (token != "|") {
        notes.push_back(token);
        continue;
      }
      barred = true;
      // Counts from the start of the part. With a grid of 8 and a bar line after 15 steps, bar 2
      // has 7.
      if (notes.size() % size_t(part.grid))
        throw std::invalid_argument(std::to_string(part.line) + ": bar " + std::to_string(notes.size() / size_t(part.grid) + 1) + " of '" +
                                    part.name + "' has " + std::to_string(notes.size() % size_t(part.grid)) + " steps instead of " + std::to_string(part.grid));
    }
    // A pattern without bar lines may have any length and repeats across the bars.
    if (notes.empty() || (barred && notes.size() % size_t(part.grid)))
      throw std::invalid_argument(std::to_string(part.line) + ": the last bar of '" + part.name + "' isn't full");
    part.tokens = std::move(notes);
    // Rounded up: 12 steps on a grid of 8 take 2 bars.
    longest = std::max(longest, (part.tokens.size() + size_t(part.grid) - 1) / size_t(part.grid));
  }
  // Chords decide the length if there are any. Shorter patterns are then repeated and longer ones
  // cut off.
  section.bars = int(section.chords.empty() ? longest : section.chords.size());
}

const Chord* Tune::ChordAt(const Section& section, int bar, double beat) const {
  if (section.chords.empty()) return nullptr;
  const std::vector<Chord>& chords = section.chords[size_t(bar)];
  // With two chords in a bar of 4 beats, beat 1.5 gives 0.75 and so the first, beat 2 gives 1 and
  // so the second. The small addition keeps a beat that was rounded down from falling to the chord
  // before.
  return &chords[std::min(chords.size() - 1, size_t(beat / beats * double(chords.size()) + 1e-6))];
}

// Gives MIDI numbers, where C4 is 60. `written` is set to whether the token names its notes
// itself; if so, it needs no chord and ignores the part's octave.
std::vector<int> Tune::Pitches(const std::string& token, const Chord* chord, int octave, bool& written) {
  int base = 12 * (octave + 1);
  written = !token.empty() && token[0] >= 'A' && token[0] <= 'G';
  if (written) {
    std::vector<int> pitches;
    std::istringstream notes(token);
    for (std::string note; std::getline(notes, note, '+');) {
      std::string_view rest = note;
      int pitch = ReadPitchClass(rest);
      if (rest.size() != 1 || rest[0] < '0' || rest[0] > '8') throw std::invalid_argument("no such note: '" + note + "'");
      // B# and Cb belong to the octave of their letter
      if (note[0] == 'C' && pitch == 11) pitch -= 12;
      if (note[0] == 'B' && pitch == 0) pitch += 12;
      // Cb4 is 60 - 1 = 59, and B#3 is 48 + 12 = 60.
      pitches.push_back(12 * (rest[0] - '0' + 1) + pitch);
    }
    return pitches;
  }
  if (!chord) throw std::invalid_argument("'" + token + "' needs chords");
  // Every tone of the chord within one octave: the nearest way from any chord to the next.
  std::vector<int> close;
  // For G major above 60 these are 67, 71 and 62, sorted to 62, 67, 71.
  for (int step : chord->steps) close.push_back(base + (chord->root + step) % 12);
  std::sort(close.begin(), close.end());
  if (token == "*") return close;
  if (token[0] == 'v') {
    int voice = int(Number(token.substr(1))) - 1, size = int(close.size());
    if (voice < 0) throw std::invalid_argument("no such voice: '" + token + "'");
    // Voices count from the lowest and go on an octave higher when the tones run out: with three
    // tones "v4" is the first of them plus 12.
    return {close[size_t(voice % size)] + 12 * (voice / size)};
  }
  int step = int(Number(token));
  // 8 is 1 an octave up, 10 is 3 an octave up, 15 is 1 two octaves up.
  int up = step >= 8 ? (step - 1) / 7 : 0, within = step - 7 * up;
  // A chord without that tone gives the octave of its root instead, so a 7 over a plain triad
  // still fits.
  auto tone = [&](size_t i) { return i < chord->steps.size() ? chord->steps[i] : 12; };
  switch (within) {
    // Only the lowest 1 follows the bass of a slash chord; 8 and 15 stay with the root.
    case 1: return {base + (up ? chord->root : chord->bass) + 12 * up};
    case 3: return {base + chord->root + tone(1) + 12 * up};
    case 5: return {base + chord->root + tone(2) + 12 * up};
    case 7: return {base + chord->root + tone(3) + 12 * up};
  }
  throw std::invalid_argument("no such step of a chord: '" + token + "'");
}

// The delay is a share of a step and falls on every second one, counted from the start of the
// section. A negative swing in the part means that the tune's own applies.
float Tune::Late(const Part& part, int token) const {
  bool off = token % 2 == 1;
  return off ? (part.swing >= 0 ? part.swing : swing) : 0;
}

// Goes through the section step by step. A token starts a sound, "." holds it and "-" is silence.
// A sound lasts until the next token, a change of chord that it depends on, or the end of the
// section.
void Tune::AddPart(const Part& part, const Section& section, int firstBar, std::vector<Sound>& sounds) const {
  double step = double(beats) / part.grid;
  size_t count = size_t(section.bars) * size_t(part.grid);
  // Seeded with the name and the bar, so the same tune comes out the same each time, but a
  // repeated section isn't played exactly as before.
  Noise chance(HashOf(part.name, uint32_t(firstBar)));
  auto chordAt = [&](size_t i) { return ChordAt(section, int(i / size_t(part.grid)), double(i % size_t(part.grid)) * step); };
  auto isHeld = [&](size_t i) { return part.tokens[i % part.tokens.size()] == "."; };
  // Silence at first, so a pattern that begins with "." has nothing to hold. This also means that
  // `changes` is never asked about step 0, which has none before it.
  std::string token = "-";
  for (size_t i = 0; i < count; ++i) {
    if (!isHeld(i)) token = part.tokens[i % part.tokens.size()];
    if (token == "-") continue;
    // A chord's tones end with it. Held for a beat longer, they go on with the next chord's.
    auto changes = [&](size_t at) { return IsOfChord(token) && !section.chords.empty() && *chordAt(at) != *chordAt(at - 1); };
    if (isHeld(i) && !changes(i)) continue;
    size_t held = 1;
    while (i + held < count && isHeld(i + held) && !changes(i + held)) ++held;
    // What is left after a change of chord is dropped if it is shorter than a beat: one step of
    // 0.5 isn't played again.
    if (isHeld(i) && double(held) * step < 1) continue;
    Sound sound;
    // Points into the tune's sections, so the sounds mustn't outlive the tune.
    sound.part = &part;
    sound.bar = firstBar + int(i / size_t(part.grid));
    double inBar = double(i % size_t(part.grid)) * step;
    sound.start = sound.bar * beats + inBar + Late(part, int(i)) * step;
    sound.beats = double(held) * step;
    // Steps such as a third of a beat don't add up exactly, hence the tolerance.
    bool onBeat = std::abs(inBar - std::round(inBar)) < 1e-6;
    sound.strength = (inBar == 0 ? 1.0f : onBeat ? 0.88f : 0.76f) * chance.Range(0.94f, 1);
    if (IsDrum(part.instrument) || part.instrument == "noise") {
      if (token != "x" && token != "X" && token != "o") throw std::invalid_argument(std::to_string(part.line) + ": a drum plays x, X or o, not '" + token + "'");
      // For drums the letter sets the strength and replaces the accent by beat.
      sound.strength = (token == "X" ? 1.0f : token == "x" ? 0.72f : 0.4f) * chance.Range(0.9f, 1);
      sounds.push_back(sound);
      continue;
    }
    try {
      const std::vector<int> pitches = Pitches(token, chordAt(i), part.octave, sound.written);
      // Drawn once for the whole token, so the tones of a chord come late together.
      const float hand = chance.Range(0, LATEST), onItsBeat = sound.strength;
      for (size_t k = 0; k < pitches.size(); ++k) {
        // Three tones on the beat start 0, 13 and 26 ms after the hand, lowest first; between
        // beats the lowest comes last.
        const size_t string = onBeat ? k : pitches.size() - 1 - k;       // down on the beat, up between
        sound.pitch = pitches[k];
        // Full strength from 76 (E5) up, 0.94 at 72, and no less than 0.85. It starts from the
        // stored value each time, or the tones of a chord would grow quieter one after the other.
        if (sound.written) sound.strength = onItsBeat * std::clamp(1 + RISING * float(sound.pitch - 76), 0.85f, 1.0f);
        sound.late = hand + (IsStrung(part.instrument) ? STRUM * float(string) : 0);
        sounds.push_back(sound);
      }
    } catch (const std::invalid_argument& failure) {
      throw std::invalid_argument(std::to_string(part.line) + ": " + failure.what());
    }
  }
}

// The list goes by section and then by part, so it isn't sorted by time.
std::vector<Tune::Sound> Tune::Sounds() const {
  std::vector<Sound> sounds;
  int bar = 0;
  for (const std::string& name : order) {
    const Section& section = sections.at(name);
    for (const Part& part : section.parts) AddPart(part, section, bar, sounds);
    bar += section.bars;
  }
  return sounds;
}

// 16 bars of 4 beats at 120 bpm make 32 s.
double Tune::Seconds() const { return double(bars) * beats * 60 / double(bpm); }
