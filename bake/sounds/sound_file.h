#pragma once
#include <string>
#include "bake/sounds/finish.h"

/// The two kinds of sound files that the game plays: short ones as they are, ready at once; music compressed.
std::string EncodeWave(const std::vector<float>& samples, int channels = 1, int rate = SOUND_RATE);
std::string EncodeMusic(const StereoWave& loop);
