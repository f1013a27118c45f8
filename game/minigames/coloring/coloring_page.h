#pragma once
#include <optional>
#include "engine/render/drawable.h"
#include "engine/render/paint_surface.h"

/// The page on the easel: paper that takes paint, one part at a time, below the page's lines. Points are the world's.
class ColoringPage : public Component {
 public:
  void Open(const PictureAsset& drawing);
  /// 0 beside the page.
  uint8_t PartAt(Vec2 at) const { return surface->PartAt(PixelAt(at)); }
  /// So many pixels wide.
  void Stroke(Vec2 from, Vec2 to, float width, const PaintSurface::Paint& paint) { surface->Stroke(PixelAt(from), PixelAt(to), width, paint); }
  /// The paint spreads from there over its whole part.
  void Fill(Vec2 from, const PaintSurface::Paint& paint);
  /// What still spreads is there at once.
  void FinishFill();
  void Created() override;

  Ref<SpriteRenderer> paper, lines;

  BOOST_DESCRIBE_CLASS(ColoringPage, (Component), (paper, lines), (), ())

 private:
  Vec2 PixelAt(Vec2 world) const { return surface->PixelAt(paper->Object()->World().Inverse().Point(Vec3(world)).XY()); }

  std::optional<PaintSurface> surface;
  std::optional<PaintSurface::Paint> spreading;
};
