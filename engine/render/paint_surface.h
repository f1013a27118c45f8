#pragma once
#include <memory>
#include "engine/data/picture_file.h"
#include "engine/render/picture.h"

/// A picture to paint on with a finger. Its pixels lie in memory: so a child's work outlives a lost graphics context and can
/// be saved, and only what has changed goes to the card. Points are pixels from the top left.
///
///     surface.Stroke(surface.PixelAt(last), surface.PixelAt(now), 48, {.color = chosen});
///     sprite->sprite = PictureAsset(surface.GetPicture());      // beneath the line art
class PaintSurface {
 public:
  explicit PaintSurface(int width, int height, const Color& ground = Color::WHITE);
  /// A clear one, to rub `hidden` free: it shows there, as opaque as the paint.
  explicit PaintSurface(Image hidden);

  struct Paint {
    Color color;
    std::shared_ptr<const Image> pattern;        // repeats from the corner, and takes the colour
    float patternScale = 1;
  };
  /// With round ends. From a point to itself it is a dot.
  void Stroke(Vec2 from, Vec2 to, float width, const Paint& paint);
  void Fill(const Paint& paint);                 // all of it, whatever was there

  void Restore(const Image& earlier);            // what `Pixels` were

  /// What was painted.
  const Image& Pixels() const { return pixels; }
  /// What is to be seen; stays the same one.
  const std::shared_ptr<const Picture>& GetPicture() const { return picture; }
  /// A point in units around the middle, as in the space of an object that shows the picture.
  Vec2 PixelAt(Vec2 units) const { return {float(pixels.width) / 2 + units.x * 100, float(pixels.height) / 2 - units.y * 100}; }

 private:
  static uint32_t ColorAt(const Paint& paint, uint32_t color, int x, int y);
  void Show(int left, int top, int right, int bottom);

  Image pixels, hidden;
  std::shared_ptr<Texture> texture;
  std::shared_ptr<const Picture> picture;
};
