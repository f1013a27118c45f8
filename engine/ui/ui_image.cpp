/*
 * Draws a picture, or a plain colour where there is none. Simple cases go straight to the painter
 * as a fill, nine parts or a stretch. A flip, a fill direction or a gradient over a borderless
 * picture takes the longer way: a quad of positions and texture coordinates is cut by half planes
 * and sent as triangle fans.
 */
#include "engine/ui/ui_image.h"
#include "engine/base/polygon.h"

namespace {

struct Corner {
  Vec2 at, uv;
};
using Shape = Polygon<Corner>;

template <class Distance>
Shape Cut(Shape shape, Distance distance) {
  // Texture coordinates are blended along with the position, so a cut hides part of the picture
  // instead of squeezing it.
  shape.Cut([&](const Corner& corner) { return distance(corner.at); },
            [](const Corner& a, const Corner& b, float t) { return Corner{a.at + (b.at - a.at) * t, a.uv + (b.uv - a.uv) * t}; });
  return shape;
}

/// The pie from the top, up to `share` of a whole turn, as two convex pieces; the second may be empty.
std::array<Shape, 2> Pie(const Shape& whole, Vec2 centre, Vec2 size, float share, bool clockwise) {
  float angle = share * 360 * DEG_TO_RAD, side = clockwise ? 1.0f : -1.0f;
  auto half = [=](float at) {                    // the half plane that follows a ray from the centre
    Vec2 ray{side * std::sin(at), std::cos(at)};
    return [=](Vec2 p) {
      // Measured in shares of the size, so an eighth of a turn meets the corner of a wide
      // rectangle too.
      Vec2 d = (p - centre) * Vec2{1 / size.x, 1 / size.y};
      return side * (ray.y * d.x - ray.x * d.y);
    };
  };
  Shape right = Cut(whole, half(0));
  if (share <= 0.5f) return {Cut(right, half(angle - PI)), {}};
  // Beyond half a turn the pie isn't convex and can't be one fan. At 0.75 the first piece is the
  // whole starting half, the second the lower part of the other half.
  return {right, Cut(Cut(whole, half(PI)), half(angle - PI))};
}

}  // namespace

Rect UiImage::PictureArea() const {
  Rect area = Box()->LocalArea();
  if (!preserveAspect || !picture || picture->size.x <= 0 || picture->size.y <= 0) return area;
  // A 50 x 50 picture in an area of 200 x 100 is scaled by 2, the smaller of 4 and 2; the pivot
  // shares out the 100 units left beside it.
  float scale = std::min(area.width / picture->size.x, area.height / picture->size.y);
  Vec2 size = picture->size * scale;
  Vec2 corner = area.Min() + (area.Size() - size) * Box()->Hook();
  return {corner.x, corner.y, size.x, size.y};
}

Vec2 UiImage::NaturalSize(float) const { return picture ? picture->size : Vec2{}; }
void UiImage::SetNativeSize() { if (picture) Box()->SetSize(picture->size); }

void UiImage::Draw(Painter& painter, const Mat34& world, const Color& tint) {
  Rect area = PictureArea();
  Color upper = color * tint, lower = upper * lowerColor;
  bool gradient = lowerColor != Color::WHITE;
  if (fill == UiFill::None && !flipX) {
    if (!picture) return painter.Fill(area, world, lower, upper);
    bool hasBorder = picture->border != std::array<float, 4>{};
    if (hasBorder) return painter.NineParts(*picture, area, world, {upper, Color::BLACK, additive}, borderScale);
    if (!gradient) return painter.Stretch(*picture, area, world, {upper, Color::BLACK, additive});
  }
  if (fillAmount <= 0 && fill != UiFill::None) return;

  // Baked pictures are trimmed: only this part of the area has pixels.
  Rect part = area;
  Rect uv;
  if (picture) {
    const Rect& trim = picture->trim;
    Vec2 unit{area.width / picture->size.x, area.height / picture->size.y};
    // `trim` counts down from the picture's top while the area's y goes up, hence the subtraction
    // from the top edge.
    part = {area.x + trim.x * unit.x, area.Top() - (trim.y + trim.height) * unit.y, trim.width * unit.x, trim.height * unit.y};
    uv = picture->uv;
    if (flipX) part.x = area.x + area.Right() - part.Right();
  }
  float left = flipX ? uv.Right() : uv.x, right = flipX ? uv.x : uv.Right();
  const Shape whole({{part.Min(), {left, uv.Top()}}, {{part.x, part.Top()}, {left, uv.y}}, {part.Max(), {right, uv.y}}, {{part.Right(), part.y}, {right, uv.Top()}}});

  std::array<Shape, 2> shapes{whole};
  float amount = Clamp01(fillAmount);
  // Taken from the whole area, not the trimmed part, so half a fill ends in the middle of the
  // untrimmed picture.
  Vec2 end = area.Min() + area.Size() * amount, start = area.Max() - area.Size() * amount;
  if (amount < 1) {
    switch (fill) {
      case UiFill::Left: shapes[0] = Cut(whole, [&](Vec2 p) { return end.x - p.x; }); break;
      case UiFill::Right: shapes[0] = Cut(whole, [&](Vec2 p) { return p.x - start.x; }); break;
      case UiFill::Bottom: shapes[0] = Cut(whole, [&](Vec2 p) { return end.y - p.y; }); break;
      case UiFill::Top: shapes[0] = Cut(whole, [&](Vec2 p) { return p.y - start.y; }); break;
      case UiFill::Radial: shapes = Pie(whole, area.Center(), area.Size(), amount, clockwise); break;
      case UiFill::None: break;
    }
  }
  for (const Shape& shape : shapes) {
    if (shape.size() < 3) continue;
    // A cut adds at most one corner to a convex shape and none is cut more than twice, so a quad
    // ends with six at most.
    std::array<Vertex, 8> vertices;
    for (size_t i = 0; i < shape.size(); ++i) {
      const Corner& corner = shape[i];
      Color shade = gradient ? Lerp(lower, upper, InverseLerp(area.y, area.Top(), corner.at.y)) : upper;
      vertices[i] = {world.Point(corner.at), corner.uv, shade.Packed(), additive ? 0xff000000u : 0u};
    }
    static constexpr uint16_t FAN[] = {0, 1, 2, 0, 2, 3, 0, 3, 4, 0, 4, 5, 0, 5, 6, 0, 6, 7};
    painter.Mesh(picture ? picture->texture.get() : nullptr, std::span(vertices).first(shape.size()), std::span(FAN).first((shape.size() - 2) * 3));
  }
}
