#pragma once
#include <string>
#include <string_view>
#include <vector>
#include "engine/base/math.h"

/// How a stretch of a text looks, by the tags around it.
struct TextRun {
  uint32_t start = 0, end = 0;           // bytes of the text; the tags lie between the runs
  bool bold = false, italic = false;
  float size = 1;                        // share of the text's letter size
  float equalWidth = 0;                  // ems for each letter; 0: their own
  bool hasColor = false;
  Color color;
  int link = -1;                         // in `links`
  int sprite = -1;                       // a picture instead of letters
  bool tinted = false;                   // the picture takes the text's colour
  bool lineBreak = false;                // <br>
};

struct RichText {
  std::vector<TextRun> runs;
  std::vector<std::string> links;

  /// `size` is the text's letter size, for tags that name another one.
  static RichText Parse(std::string_view text, float size, bool bold, bool readTags);
};
