#pragma once
#include <optional>
#include "engine/render/paint_surface.h"
#include "engine/scene/scene_object.h"

/// A part of a coloring page. Paint stays within its shape, below its lines.
class ColoringPart : public Component {
 public:
  bool Contains(Vec2 world) const;
  /// Between two points of the world, so many pixels wide.
  void Stroke(Vec2 from, Vec2 to, float width, const PaintSurface::Paint& paint);
  /// The colour spreads from there over the whole part.
  void Fill(Vec2 from, const PaintSurface::Paint& paint);
  const Image& Painted() const { return surface->Pixels(); }
  void Restore(const Image& earlier);          // what was painted then
  void Created() override;

  PictureAsset shape, lines;

  BOOST_DESCRIBE_CLASS(ColoringPart, (Component), (shape, lines), (), ())

 private:
  Vec2 PixelAt(Vec2 world) const;

  Ref<SceneObject> paper;                      // shows the paint
  std::optional<PaintSurface> surface;
  std::vector<bool> inside;                    // by pixel of the surface
};
