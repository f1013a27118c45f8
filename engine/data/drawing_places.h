#pragma once
#include <string_view>
#include "engine/base/math.h"

/// The places that drawings mark, by drawing and name: "toys/trampoline#seat", "toys/trampoline#mat" for the point round
/// which a part turns, "toys/trampoline" for the point that stands at the object's position. See docs/drawing.md.
class DrawingPlaces {
 public:
  static bool Exists(std::string_view place);
  /// In the drawing, pixels, y down. What isn't marked is logged, and 0, 0.
  static Vec2 InDrawing(std::string_view place);
  /// Units to the right and up from another place of the drawing; by default from the point where the drawing stands.
  static Vec2 Find(std::string_view place, std::string_view from = {});
};
