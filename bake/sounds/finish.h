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

/// The same of what a phone's loudspeaker gives: only what lies above 700 Hz.
float PhoneLoudness(const Wave& left, const Wave& right, float window);

/// Turns down what rises above `peak`, a little ahead of it and softly.
void HoldPeaks(StereoWave& wave, float peak, bool loop);

/// Gives low tones the overtones by which the ear knows them where a small loudspeaker leaves the tone itself out.
void AddOvertones(Wave& wave, bool loop);

/// Where the share that a phone gives lies further than `below` decibels under the whole, adds overtones until it doesn't.
void ReachPhones(Wave& wave, float below, bool loop);

/// Gives a loop less of the deep and more air: many instruments together sound duller than each alone.
void Brighten(Wave& wave);

/// Takes off what is below `lowest` hertz and above the game's range, about 9 kHz.
void TrimRange(Wave& wave, float lowest, bool loop);

constexpr float PEAK = 0.7f;           // -3 dB

// Every answer to a touch is heard over the music, on a phone too. Decibels by PhoneLoudness: the most that music has over
// its whole length, and the least that an effect has in its loudest moment.
constexpr float MUSIC_ON_PHONE = -31, EFFECT_ON_PHONE = MUSIC_ON_PHONE + 3;
