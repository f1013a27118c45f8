#pragma once
#include "engine/text/text_layout.h"

struct GUIStyles {
  static inline const TextStyle label_bold_24{.size = 24, .bold = true, .align = {0, 1}};
};

/// Labels for a developer's eyes, drawn without an object:
///
///     Renderer::AddOverlay(0, [](Painter& painter) { GUIUtils::OutlinedLabel(painter, {10, 10, 300, 40}, "here", GUIStyles::label_bold_24, Color::BLACK); });
struct GUIUtils {
  /// Readable on any ground: the outline is one unit wide.
  static void OutlinedLabel(Painter& painter, const Rect& area, const std::string& text, TextStyle style, const Color& outline);
};
