#pragma once
#include "engine/data/picture_file.h"

/// Fills areas of pictures in memory with a colour, from one pixel on. One outside the picture fills nothing.
class TextureExtension {
 public:
  /// Both corners belong to the area. Empty: nothing was filled.
  struct Area {
    int left = 10000, top = 10000, right = -10000, bottom = -10000;
    bool IsEmpty() const { return right < left; }
  };

  /// All that is connected and has the colour of that pixel.
  static void FloodFillArea(Image& picture, int x, int y, uint32_t fill);
  /// Everything up to the border's colour.
  static void FloodFillBorder(Image& picture, int x, int y, uint32_t fill, uint32_t border);
  /// All that is connected and at least so light, 0 to 1. The answer is white where it was filled, else transparent.
  static Image FloodFillBorderGrayScale(Image& picture, int x, int y, uint32_t fill, float greyScale, Area& area);
};
