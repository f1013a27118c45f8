#pragma once
#include <cstdint>
#include <span>
#include "engine/base/math.h"
#include "engine/render/picture.h"

/// How a picture's colours are changed: multiplied by `light`; `dark` lifts its dark places. `additive` adds to what
/// lies behind.
struct Tint {
  Color light = Color::WHITE;
  Color dark = Color::BLACK;
  bool additive = false;
};

struct Vertex {
  Vec3 position;               // in the world, or in screen pixels on an overlay canvas
  Vec2 uv;                     // in the texture, 0..1, y down
  uint32_t light = ~0u;        // Color::Packed, not premultiplied
  uint32_t dark = 0;           // Color::Packed; alpha 255 makes it additive
};

/// Takes everything that is drawn, in order, and puts it into as few draw calls as can be.
/// Handed to `Drawable::Draw`; valid only there.
class Painter {
 public:
  virtual ~Painter() = default;

  /// Triangles over one texture; null draws plain colours. Indices count from 0 in `vertices`.
  virtual void Mesh(const Texture* texture, std::span<const Vertex> vertices, std::span<const uint16_t> indices) = 0;

  /// The picture around its pivot, placed by `world` (100 pixels are one unit, or as the picture says).
  void Draw(const Picture& picture, const Mat34& world, const Tint& tint = {}, bool flipX = false, bool flipY = false);
  /// Where that lies: from the lower left, counter-clockwise.
  static std::array<Vertex, 4> Corners(const Picture& picture, const Mat34& world, const Tint& tint = {}, bool flipX = false, bool flipY = false);
  /// Stretched over a rectangle of the local space of `world`.
  void Stretch(const Picture& picture, const Rect& area, const Mat34& world, const Tint& tint = {});
  /// Only a part of the drawing, as shares from its lower left, stretched over the area: fill amounts, tiles.
  void Part(const Picture& picture, const Rect& shares, const Rect& area, const Mat34& world, const Tint& tint = {});
  /// The whole drawing with fixed edges, `scale` units for each pixel of the border.
  void NineParts(const Picture& picture, const Rect& area, const Mat34& world, const Tint& tint, float scale);
  void Fill(const Rect& area, const Mat34& world, const Color& bottomLeft, const Color& topRight, bool vertical = true);

  /// Everything until the matching Pop shows only inside. Rectangles without rotation clip exactly and cost no draw call.
  virtual void PushClip(const Rect& area, const Mat34& world) = 0;
  /// Only where the mask's pixels are at least half opaque (or not there, when `outside`).
  virtual void PushMask(const Picture& mask, const Mat34& world, bool outside = false) = 0;
  virtual void Pop() = 0;

  /// What the current camera sees, in the world; to skip what lies outside.
  virtual Rect View() const = 0;
  /// Screen pixels to one unit.
  virtual float PixelsPerUnit() const = 0;
  /// Where a point of the world lies on the screen, in pixels from the bottom left: to put letters on whole pixels.
  virtual Vec2 ToPixels(const Vec3& world) const { return world.XY() * PixelsPerUnit(); }

 protected:
  static constexpr uint16_t QUAD[] = {0, 1, 2, 0, 2, 3};             // the triangles of a rectangle
};
