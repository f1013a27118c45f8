#pragma once
#include <optional>
#include <string_view>
#include "bake/sounds/wave.h"

/// One note of an instrument, or one beat of a drum, as it sounds in the room until it has died away.
struct Note {
  float hertz = 440;
  float seconds = 0.5f;            // held; drums and struck instruments ring as long as they do
  float strength = 1;              // 0 to 1: softer is also darker
  uint32_t seed = 1;
};

/// Tuned: pluck guitar harp marimba kalimba musicbox bell piano steel flute clarinet whistle accordion organ tuba
/// strings pad bass. Untuned: kick snare hat shaker clap wood tom sleigh triangle brush.
bool IsInstrument(std::string_view name);
bool IsDrum(std::string_view name);
bool IsStrung(std::string_view name);       // plucked, one string after the other
Wave Play(std::string_view instrument, const Note& note);
