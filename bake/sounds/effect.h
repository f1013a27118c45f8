#pragma once
#include <string>
#include <string_view>
#include <vector>
#include "bake/sounds/wave.h"

/// One line of content/sounds/effects/GROUP.txt; README.txt there explains how it is written. Throws std::invalid_argument.
class Effect {
 public:
  static Effect Read(std::string_view name, std::string_view options, std::string_view layers);

  const std::string& Name() const { return name; }
  int Variants() const { return variants; }
  bool IsLoop() const { return loop > 0; }
  /// Variants count from 0 and differ in pitch, pace and chance. Throws std::invalid_argument when nothing is heard at first.
  Wave Render(int variant) const;

 private:
  struct Layer {
    std::string kind;                  // a wave or an instrument
    std::vector<Glide> hertz = {440};  // one for each variant, as with `say`
    float seconds = 0.2f, attack = 0.003f, release = 0.04f, volume = 0.7f, at = 0;
    bool held = false;                 // keeps its level until the end instead of fading from the start
    Glide low = 0, high = 0, band = 0; // filters in hertz
    float sharpness = 3;
    float fmRatio = 0, fmDepth = 0;
    float vibratoRate = 0;
    Glide vibrato = 0;                 // semitones
    float tremoloRate = 0, tremolo = 0;
    int repeats = 1;
    float gap = 0.1f, risingBy = 1, fadingBy = 1;
    float perSecond = 0, span = 0, spread = 0;   // scattered: how many, for how long, how far in octaves
    std::vector<std::string> say;
    float breath = 0.06f, size = 1, lilt = 1.5f;

    bool IsNote() const;
  };

  static Layer ReadLayer(std::string_view text);
  template <class List> static const auto& Of(const List& list, int variant) { return list[size_t(variant) % list.size()]; }
  Wave RenderLayer(const Layer& layer, float pitch, int variant, Noise& noise) const;
  void Add(Wave& into, const Layer& layer, float pitch, float pace, int variant, Noise& noise) const;

  std::string name;
  std::vector<Layer> layers;
  int variants = 1;
  float loop = 0;                      // seconds, 0: no loop
  float apart = 1.6f;                  // semitones between variants at most
  float gain = 0;                      // decibels above or below the others
  float room = 0;                      // share of the room's answer
};
