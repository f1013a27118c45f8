#pragma once
#include <string>
#include "bake/sounds/finish.h"

/// The two kinds of sound files that the game plays: short ones as they are, ready at once; music compressed.
std::string EncodeWave(const Wave& samples);
std::string EncodeMusic(const StereoWave& loop);
