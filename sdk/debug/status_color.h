#pragma once
#include "engine/base/math.h"

/// Of what tells how something stands: green for on and done, red for off and failed.
constexpr Color StatusColor(bool isGood) { return isGood ? Color{0, 1, 0, 1} : Color{1, 0, 0, 1}; }
