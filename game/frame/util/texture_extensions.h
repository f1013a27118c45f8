#pragma once
#include "engine/data/picture_file.h"

enum class FilterMode { Point, Bilinear, Trilinear };

class TextureScaler {
 public:
  /// Resizes a picture in place. `Trilinear` averages: the one for pictures that get much smaller.
  static void Scale(Image& picture, int width, int height, FilterMode mode);
};

/// Resizes pictures in memory, and fills areas of them with a colour from one pixel on. One outside the picture fills nothing.
class TextureExtension {
 public:
  /// A copy in another size; each pixel is the source at the pixel's lower left corner.
  static Image ScaleTexture(const Image& source, int width, int height);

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
