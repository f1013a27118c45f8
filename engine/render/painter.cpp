/*
 * Turns pictures and colour areas into small triangle meshes and hands each one to the virtual
 * `Mesh`, which the subclass supplies. Each method works out corner positions in local space,
 * sends them through `world`, and pairs them with texture coordinates and packed colours. Local y
 * runs up while texture y runs down, so the upper corners take `uv.y` and the lower ones
 * `uv.Top()`. Nothing is kept between calls.
 */
#include "engine/render/painter.h"

namespace {

// The top byte carries the additive flag in place of an alpha, so the alpha of `tint.dark` has no
// effect.
uint32_t DarkOf(const Tint& tint) { return (tint.dark.Packed() & 0xffffff) | (tint.additive ? 0xff000000 : 0); }

/// Where the drawing's lines lie in an area: along one axis, the drawing's positions and the area's.
struct Course {
  int count = 0;
  float from[4], to[4];

  // Finds the stretch that holds the position and interpolates in it; positions beyond the ends
  // continue the outer stretches. With `from` {0, 20, 80, 100} and `to` {0, 20, 280, 300}, 50
  // falls in the middle one and gives 20 + 260 * 30 / 60 = 150.
  float At(float position) const {
    for (int i = 1; i < count - 1; ++i)
      if (position <= from[i]) return Between(i, position);
    return Between(count - 1, position);
  }
  float Between(int i, float position) const {
    const float length = from[i] - from[i - 1];
    // A border of 0 makes two lines coincide; the check avoids dividing by zero there.
    return length > 0 ? to[i - 1] + (to[i] - to[i - 1]) * (position - from[i - 1]) / length : to[i - 1];
  }
};

/// Fixed ends of `low` and `high` pixels, `scale` units each; where both don't fit, they shrink together.
Course FixedEnds(float size, float low, float high, float start, float length, float scale) {
  const float ends = (low + high) * scale;
  // Ends of 80 units in a length of 60 scale by 0.75, which leaves the middle no length at all.
  if (ends > length && ends > 0) scale *= length / ends;
  return {4, {0, low, size - high, size}, {start, start + low * scale, start + length - high * scale, start + length}};
}

}  // namespace

void Painter::Draw(const Picture& picture, const Mat34& world, const Tint& tint, bool flipX, bool flipY) {
  Mesh(picture.texture.get(), Corners(picture, world, tint, flipX, flipY), QUAD);
}

std::array<Vertex, 4> Painter::Corners(const Picture& picture, const Mat34& world, const Tint& tint, bool flipX, bool flipY) {
  const float unit = 1.0f / picture.pixelsPerUnit;
  // Edges are measured from the pivot, with the trimmed margin counted in. For a drawing 100 high
  // with its pivot in the middle and `trim.y` 10, the top lies 50 - 10 = 40 pixels above the
  // pivot.
  float left = (picture.trim.x - picture.pivot.x * picture.size.x) * unit;
  float right = left + picture.trim.width * unit;
  float top = (picture.size.y * (1 - picture.pivot.y) - picture.trim.y) * unit;
  float bottom = top - picture.trim.height * unit;
  // Both edges change sign while the texture coordinates stay with their corners, so the picture
  // mirrors around its pivot and not around its own middle.
  if (flipX) left = -left, right = -right;
  if (flipY) top = -top, bottom = -bottom;

  // The origin goes into the x terms only, so that each sum of an x and a y term holds it once.
  const Vec3 x0 = world.x * left + world.origin, x1 = world.x * right + world.origin;
  const Vec3 y0 = world.y * bottom, y1 = world.y * top;
  const Rect& uv = picture.uv;
  const uint32_t light = tint.light.Packed(), dark = DarkOf(tint);
  return {{{x0 + y0, {uv.x, uv.Top()}, light, dark}, {x1 + y0, {uv.Right(), uv.Top()}, light, dark},
           {x1 + y1, {uv.Right(), uv.y}, light, dark}, {x0 + y1, {uv.x, uv.y}, light, dark}}};
}

void Painter::Stretch(const Picture& picture, const Rect& area, const Mat34& world, const Tint& tint) {
  Part(picture, {0, 0, 1, 1}, area, world, tint);
}

void Painter::Part(const Picture& picture, const Rect& shares, const Rect& area, const Mat34& world, const Tint& tint) {
  // These sizes are divisors further down.
  if (shares.width <= 0 || shares.height <= 0 || picture.trim.width <= 0 || picture.trim.height <= 0) return;
  // What of the trimmed area lies within the part, in drawing pixels from the lower left.
  const Vec2 from = shares.Min() * picture.size, to = shares.Max() * picture.size;
  const float trimBottom = picture.size.y - picture.trim.Top();
  const float left = std::max(from.x, picture.trim.x), right = std::min(to.x, picture.trim.Right());
  const float bottom = std::max(from.y, trimBottom), top = std::min(to.y, trimBottom + picture.trim.height);
  // The part holds nothing but trimmed margin, so there is nothing to draw.
  if (left >= right || bottom >= top) return;

  // The scale comes from the whole part, not from what the trimming left, so transparent margins
  // keep their room. With a drawing 100 wide, trimmed from 20 on, its left half over 200 units has
  // scale 4: the quad starts 80 units in.
  const Vec2 scale = {area.width / (to.x - from.x), area.height / (to.y - from.y)};
  const Vec2 texel = {picture.uv.width / picture.trim.width, picture.uv.height / picture.trim.height};
  const uint32_t light = tint.light.Packed(), dark = DarkOf(tint);
  auto corner = [&](float x, float y) -> Vertex {
    return {world.Point({area.x + (x - from.x) * scale.x, area.y + (y - from.y) * scale.y}),
            {picture.uv.x + (x - picture.trim.x) * texel.x, picture.uv.Top() - (y - trimBottom) * texel.y}, light, dark};
  };
  const Vertex points[] = {corner(left, bottom), corner(right, bottom), corner(right, top), corner(left, top)};
  Mesh(picture.texture.get(), points, QUAD);
}

void Painter::NineParts(const Picture& picture, const Rect& area, const Mat34& world, const Tint& tint, float scale) {
  const auto [left, bottom, right, top] = picture.border;
  if (left + bottom + right + top == 0) return Stretch(picture, area, world, tint);

  const Course across = FixedEnds(picture.size.x, left, right, area.x, area.width, scale);
  const Course up = FixedEnds(picture.size.y, bottom, top, area.y, area.height, scale);
  // The lines that cut the trimmed area: its own edges and the fixed ones within.
  auto cuts = [](float start, float end, float low, float high) {
    // A fixed line that lies in the trimmed margin moves onto the nearest edge. Its cells then
    // have no area, but the grid keeps its 16 points.
    return std::array<float, 4>{start, std::clamp(low, start, end), std::clamp(high, start, end), end};
  };
  const float trimBottom = picture.size.y - picture.trim.y - picture.trim.height;
  const auto xs = cuts(picture.trim.x, picture.trim.Right(), left, picture.size.x - right);
  const auto ys = cuts(trimBottom, trimBottom + picture.trim.height, bottom, picture.size.y - top);

  const uint32_t light = tint.light.Packed(), dark = DarkOf(tint);
  Vertex points[16];
  for (int i = 0; i < 16; ++i) {
    // Points run row by row from the lower left. The cuts stay in drawing pixels: the courses turn
    // them into positions, the shares into texture coordinates.
    const float x = xs[i % 4], y = ys[i / 4];
    const Vec2 share = {(x - xs[0]) / std::max(picture.trim.width, 1e-6f), (y - ys[0]) / std::max(picture.trim.height, 1e-6f)};
    points[i] = {world.Point({across.At(x), up.At(y)}),
                 {picture.uv.x + share.x * picture.uv.width, picture.uv.Top() - share.y * picture.uv.height}, light, dark};
  }
  static constexpr auto NINE = [] {
    std::array<uint16_t, 54> indices{};
    for (int part = 0; part < 9; ++part)
      for (int i = 0; i < 6; ++i) {
        const int corner = QUAD[i];
        // Lower left point of the cell plus one row for corners 2 and 3, plus one column for
        // corners 1 and 2. Cell 4, the middle, gets the points 5, 6, 10 and 9.
        indices[part * 6 + i] = uint16_t((part / 3 + (corner > 1)) * 4 + part % 3 + (corner == 1 || corner == 2));
      }
    return indices;
  }();
  Mesh(picture.texture.get(), points, NINE);
}

void Painter::Fill(const Rect& area, const Mat34& world, const Color& bottomLeft, const Color& topRight, bool vertical) {
  // The two colours sit on opposite edges: bottom and top when `vertical`, otherwise left and
  // right.
  const uint32_t first = bottomLeft.Packed(), last = topRight.Packed();
  const Vertex points[] = {{world.Point({area.x, area.y}), {}, first},
                           {world.Point({area.Right(), area.y}), {}, vertical ? first : last},
                           {world.Point({area.Right(), area.Top()}), {}, last},
                           {world.Point({area.x, area.Top()}), {}, vertical ? last : first}};
  Mesh(nullptr, points, QUAD);
}
