#pragma once
#include <map>
#include <string>
#include <string_view>
#include <vector>
#include "bake/sounds/finish.h"

/// A chord by its name: "C", "F#m7", "Bb/D".
struct Chord {
  static Chord Read(std::string_view name);    // throws std::invalid_argument
  int root = 0;                                // 0 to 11 from C
  int bass = 0;
  std::vector<int> steps;                      // semitones above the root: 0 4 7
  bool Has(int pitch) const;
  bool operator==(const Chord&) const = default;
};

/// A piece of music from content/sounds/music, written as notes on a grid: content/sounds/music/README.txt says how.
class Tune {
 public:
  static Tune Read(std::string_view text);     // throws std::invalid_argument that begins with the line's number

  /// A loop: its end runs into its beginning.
  StereoWave Render() const;
  double Seconds() const;
  int Bars() const { return bars; }

  /// What sounds wrong by the book: melody notes that rub against their chord or leave the key where it is heard.
  std::vector<std::string> Discords() const;

 private:
  struct Part {                                // one line of a section: who plays what
    std::string name, instrument;
    float volume = 0.5f, pan = 0, room = 1, swing = -1;
    int octave = 4, grid = 0;
    std::vector<std::string> tokens;
    int line = 0;
  };
  struct Section {
    std::vector<std::vector<Chord>> chords;    // of each bar
    std::vector<Part> parts;
    int bars = 0;
  };
  struct Sound {
    double start = 0, beats = 0;               // in beats from the beginning
    int pitch = 60;                            // as on a keyboard; 60 is the middle C
    float strength = 1;
    float late = 0;                            // seconds: people play it, string by string
    const Part* part = nullptr;
    int bar = 0;
    bool written = false;                      // as a note, not as a step of the chord
  };

  static Part ReadPart(std::string_view line, int number);
  static void Settle(Section& section, const Section& common, int beats);
  std::vector<Sound> Sounds() const;
  void AddPart(const Part& part, const Section& section, int firstBar, std::vector<Sound>& sounds) const;
  static std::vector<int> Pitches(const std::string& token, const Chord* chord, int octave, bool& written);
  const Chord* ChordAt(const Section& section, int bar, double beat) const;
  float Late(const Part& part, int token) const;

  float bpm = 100, swing = 0, room = 0.16f, roomSeconds = 1.3f, gain = 0;
  int beats = 4, bars = 0;
  std::string key;
  std::map<std::string, Section> sections;
  std::vector<std::string> order;
};
