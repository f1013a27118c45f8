#include "engine/render/paint_surface.h"

namespace {

uint32_t Channel(uint32_t pixel, int shift) { return pixel >> shift & 255; }

uint32_t Times(uint32_t a, uint32_t b) {
  uint32_t product = 0;
  for (int shift = 0; shift < 32; shift += 8) product |= (Channel(a, shift) * Channel(b, shift) + 127) / 255 << shift;
  return product;
}

/// Paint that covers a share of what lies below; both with straight alpha.
uint32_t Over(uint32_t below, uint32_t paint, float cover) {
  if (cover == 1 && paint >> 24 == 255) return paint;
  const float a = float(paint >> 24) / 255 * cover, rest = float(below >> 24) / 255 * (1 - a), sum = a + rest;
  if (sum <= 0) return 0;
  uint32_t mixed = uint32_t(sum * 255 + 0.5f) << 24;
  for (int shift = 0; shift < 24; shift += 8)
    mixed |= uint32_t((float(Channel(paint, shift)) * a + float(Channel(below, shift)) * rest) / sum + 0.5f) << shift;
  return mixed;
}

}  // namespace

PaintSurface::PaintSurface(int width, int height, const Color& ground)
    : pixels(std::max(width, 1), std::max(height, 1), ground.Packed()),
      texture(Texture::Create(pixels.width, pixels.height)),
      picture(Picture::FromTexture(texture)) {
  Show(0, 0, pixels.width, pixels.height);
}

PaintSurface::PaintSurface(Image image) : PaintSurface(image.width, image.height, Color::CLEAR) { hidden = std::move(image); }

uint32_t PaintSurface::ColorAt(const Paint& paint, uint32_t color, int x, int y) {
  if (!paint.pattern || paint.pattern->IsEmpty()) return color;
  const float scale = std::max(paint.patternScale, 1e-3f);
  return Times(paint.pattern->At(int(float(x) / scale) % paint.pattern->width, int(float(y) / scale) % paint.pattern->height), color);
}

void PaintSurface::Stroke(Vec2 from, Vec2 to, float width, const Paint& paint) {
  const float radius = width / 2;
  const int left = std::max(int(std::min(from.x, to.x) - radius) - 1, 0), right = std::min(int(std::max(from.x, to.x) + radius) + 2, pixels.width);
  const int top = std::max(int(std::min(from.y, to.y) - radius) - 1, 0), bottom = std::min(int(std::max(from.y, to.y) + radius) + 2, pixels.height);
  if (left >= right || top >= bottom) return;            // beside it
  const uint32_t color = paint.color.Packed();
  const Vec2 way = to - from;
  const float length = std::max(way.LengthSquared(), 1e-6f), slope = std::abs(way.y) < 1e-3f ? 1e-3f : way.y;
  const bool isPlainDot = from == to && !paint.pattern && color >> 24 == 255;
  const auto mix = [&](int x, int end, int y) {
    for (; x < end; ++x) {
      const Vec2 at{float(x) + 0.5f, float(y) + 0.5f};
      const float distance = Distance(at, from + way * Clamp01((at - from).Dot(way) / length));
      const float cover = Clamp01(radius - distance + 0.5f);         // the edge is one pixel soft
      if (cover > 0) pixels.At(x, y) = Over(pixels.At(x, y), ColorAt(paint, color, x, y), cover);
    }
  };
  for (int y = top; y < bottom; ++y) {
    // Only a piece of each row lies near the line.
    const float down = float(y) + 0.5f - from.y, middle = from.x + way.x * down / slope, reach = (radius + 1) * std::sqrt(length) / std::abs(slope);
    const int first = int(std::clamp(middle - reach, float(left), float(right))), last = int(std::clamp(middle + reach + 1, float(left), float(right)));
    // The inside of a large dot is all alike: a bucket's colour spreads over whole pages.
    const float inside = (radius - 1) * (radius - 1) - down * down, half = isPlainDot && inside > 1 ? std::sqrt(inside) - 1 : 0;
    const int full = std::clamp(int(from.x - half), first, last), fullEnd = std::clamp(int(from.x + half), full, last);
    mix(first, full, y);
    std::fill_n(pixels.pixels.begin() + y * pixels.width + full, fullEnd - full, color);
    mix(fullEnd, last, y);
  }
  Show(left, top, right, bottom);
}

void PaintSurface::Fill(const Paint& paint) {
  const uint32_t color = paint.color.Packed();
  for (int y = 0; y < pixels.height; ++y)
    for (int x = 0; x < pixels.width; ++x) pixels.At(x, y) = ColorAt(paint, color, x, y);
  Show(0, 0, pixels.width, pixels.height);
}

void PaintSurface::Restore(const Image& earlier) {
  pixels = earlier;
  Show(0, 0, pixels.width, pixels.height);
}

void PaintSurface::Show(int left, int top, int right, int bottom) {
  if (left >= right || top >= bottom) return;
  static std::vector<uint32_t> shown;
  shown.resize(size_t(right - left) * size_t(bottom - top));
  uint32_t* to = shown.data();
  for (int y = top; y < bottom; ++y, to += right - left) {
    std::copy_n(&pixels.At(left, y), right - left, to);
    if (hidden.IsEmpty()) continue;
    for (int x = left; x < right; ++x) to[x - left] = Times(hidden.At(x, y), pixels.At(x, y) | 0xffffff);
  }
  texture->Update(left, top, right - left, bottom - top, shown);
}
