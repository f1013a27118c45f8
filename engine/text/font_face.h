#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

/// One font file. Lengths are shares of the letter size (an em), y up.
class FontFace {
 public:
  /// Null when the file is missing or damaged; logged.
  static std::shared_ptr<FontFace> Load(const std::string& path);
  ~FontFace();

  bool Has(char32_t character) const;
  float Ascent() const { return ascent; }
  float Descent() const { return descent; }            // below the line, positive

  struct Shaped {
    uint32_t glyph = 0;
    uint32_t byte = 0;                                  // of the text, where its character begins
    float advance = 0, x = 0, y = 0;
  };
  /// Chooses and places the glyphs of a text; ligatures and accents included.
  void Shape(std::string_view text, std::vector<Shaped>& into) const;

  struct Drawn {
    int left = 0, top = 0, width = 0, height = 0;       // pixels from the pen, y up
    std::vector<uint8_t> coverage;                      // rows from the top
  };
  /// `outline`: pixels around the letter, filled within; `shift`: part of a pixel to the right.
  Drawn Draw(uint32_t glyph, float pixels, float outline, float shift, bool slanted) const;

 private:
  FontFace() = default;
  struct Handles;
  std::unique_ptr<Handles> handles;
  float ascent = 1, descent = 0.2f;
};
