#pragma once
#include "engine/text/font.h"
#include "engine/text/font_face.h"

/// The faces behind a `Font`.
class FontFamily : public Font {
 public:
  std::shared_ptr<FontFace> regular, bold;

  static const FontFamily& Of(const std::shared_ptr<const Font>& font);     // none: the game's own
  /// The one that has the character: the family's, else a fall-back; the family's when none has it.
  const FontFace* FaceFor(char32_t character, bool wantsBold) const;
};
