#pragma once
#include "bake/sounds/wave.h"

/// What a sound goes through at the end: the room it stands in, its loudness, its peaks. Loops are treated as circles,
/// so their seam is like any other place.

struct StereoWave {
  Wave left, right;
};

/// The room's answer to `send`, `seconds` long until it has died away. A loop's is as long as the loop.
StereoWave Reverb(const Wave& send, float seconds, bool loop);

/// As the ear takes it: root mean square with little weight for the lowest tones, of the loudest `window` seconds
/// (0: of the whole), in decibels of full scale.
float Loudness(const Wave& left, const Wave& right, float window);

/// Turns down what rises above `peak`, a little ahead of it and softly.
void HoldPeaks(StereoWave& wave, float peak, bool loop);

/// Gives low tones the overtones by which the ear knows them where a small loudspeaker leaves the tone itself out.
void AddOvertones(Wave& wave, bool loop);

/// Gives a loop less of the deep and more air: many instruments together sound duller than each alone.
void Brighten(Wave& wave);

/// Takes off what is below `lowest` hertz and above the game's range, about 9 kHz.
void TrimRange(Wave& wave, float lowest, bool loop);

constexpr float PEAK = 0.7f;           // -3 dB
