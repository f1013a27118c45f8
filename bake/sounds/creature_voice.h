#pragma once
#include <string_view>
#include "bake/sounds/wave.h"

/// A small creature that babbles. `say` is a chain of syllables, "wa-bi-lu": each an optional consonant
/// (m n b d g p t k w y l h) and a vowel (a e i o u); "_" is a short silence. The pitch moves by `hertz` over the
/// whole chain, with a lilt on each syllable.
struct Babble {
  std::string_view say;            // throws std::invalid_argument on other letters
  Glide hertz = 520;
  float seconds = 0.3f;
  float breath = 0.06f;            // how much air is in the voice
  float lilt = 1.5f;               // semitones that each syllable rises and falls
  float vibrato = 0.15f;           // semitones
  float vibratoRate = 6.2f;        // a second
  float size = 1;                  // of the mouth: smaller is a smaller creature
  uint32_t seed = 1;
};
Wave RenderBabble(const Babble& babble);
