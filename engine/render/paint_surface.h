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

  /// Parts to paint on one by one: the red of a map of any size tells which lies there, from 1 on.
  void Divide(const Image& map);
  uint8_t PartAt(Vec2 at) const;

  struct Paint {
    Color color;
    std::shared_ptr<const Image> pattern;        // opaque; in place of the colour, repeats from the corner
    uint8_t part = 0;                            // the only one that takes it; 0: all
  };
  static std::shared_ptr<const Image> Tinted(Image pattern, const Color& color);
  /// With round ends. From a point to itself it is a dot.
  void Stroke(Vec2 from, Vec2 to, float width, const Paint& paint);
  void Fill(const Paint& paint);                 // all of it, whatever was there

  /// What was painted.
  const Image& Pixels() const { return pixels; }
  /// What is to be seen; stays the same one.
  const std::shared_ptr<const Picture>& GetPicture() const { return picture; }
  /// A point in units around the middle, as in the space of an object that shows the picture.
  Vec2 PixelAt(Vec2 units) const { return {float(pixels.width) / 2 + units.x * 100, float(pixels.height) / 2 - units.y * 100}; }

 private:
  struct Area {
    int left = 0, top = 0, right = 0, bottom = 0;
    bool IsEmpty() const { return left >= right || top >= bottom; }
    bool Contains(Vec2 at) const { return at.x >= float(left) && at.x < float(right) && at.y >= float(top) && at.y < float(bottom); }
    Area Shared(const Area& o) const { return {std::max(left, o.left), std::max(top, o.top), std::min(right, o.right), std::min(bottom, o.bottom)}; }
    void Add(const Area& o) { *this = {std::min(left, o.left), std::min(top, o.top), std::max(right, o.right), std::max(bottom, o.bottom)}; }
  };
  const std::vector<Area>& PiecesOf(const Paint& paint) const { return parts[paint.part < parts.size() ? paint.part : 0]; }
  static const uint32_t* RowOf(const Paint& paint, int y, int from, int to);
  void Show(const Area& area);

  Image pixels, hidden;
  std::shared_ptr<Texture> texture;
  std::shared_ptr<const Picture> picture;
  std::vector<std::vector<Area>> parts;          // their pieces; the first one is all
};
