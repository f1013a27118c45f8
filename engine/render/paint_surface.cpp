/*
 * Holds an image that strokes and fills change in memory, and copies the changed area to a
 * texture. Divide splits the surface into numbered parts made of rectangles, and painting goes
 * through the pieces that PiecesOf gives for a paint. RowOf supplies the paint for a row, as one
 * colour or a repeated pattern; Stroke mixes it in by distance from the line, while Fill copies
 * it. Both end with Show, without which the texture would keep its old content.
 */
#include "engine/render/paint_surface.h"

namespace {

uint32_t Channel(uint32_t pixel, int shift) { return pixel >> shift & 255; }

uint32_t Times(uint32_t a, uint32_t b) {
  uint32_t product = 0;
  // Adding 127 rounds to the nearest value, and 255 leaves the other factor as it is.
  for (int shift = 0; shift < 32; shift += 8) product |= (Channel(a, shift) * Channel(b, shift) + 127) / 255 << shift;
  return product;
}

/// Paint that covers a share of what lies below; both with straight alpha.
uint32_t Over(uint32_t below, uint32_t paint, float cover) {
  if (cover == 1 && paint >> 24 == 255) return paint;
  // Dividing by the summed alpha keeps colours straight: over fully clear ground `rest` is 0, so
  // the paint keeps its own colour and soft edges don't darken.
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
      picture(Picture::FromTexture(texture)),
      parts{{Area{0, 0, pixels.width, pixels.height}}} {
  Show(parts[0][0]);
}

// The ground starts clear, so nothing of the image shows until paint is laid over it; see Show.
PaintSurface::PaintSurface(Image image) : PaintSurface(image.width, image.height, Color::CLEAR) { hidden = std::move(image); }

void PaintSurface::Divide(const Image& map) {
  // Part 0 stays the whole surface, and any earlier division is dropped.
  parts.resize(1);
  const auto inPixels = [](int at, int of, int all) { return at * all / of; };
  for (int y = 0; y < map.height; ++y)
    for (int x = 0; x < map.width;) {
      const int from = x;
      const size_t part = map.At(x, y) & 255;
      while (x < map.width && (map.At(x, y) & 255) == part) ++x;
      if (part >= parts.size()) parts.resize(part + 1);
      // Each run of equal numbers in a map row becomes a rectangle. With a map 100 wide on 400
      // pixels, a run from 10 to 25 covers 40 to 100. Neighbours use the same rounded border, so
      // they leave no gap.
      if (part) parts[part].push_back({inPixels(from, map.width, pixels.width), inPixels(y, map.height, pixels.height),
                                       inPixels(x, map.width, pixels.width), inPixels(y + 1, map.height, pixels.height)});
    }
}

uint8_t PaintSurface::PartAt(Vec2 at) const {
  for (size_t part = 1; part < parts.size(); ++part)
    for (const Area& piece : parts[part])
      if (piece.Contains(at)) return uint8_t(part);
  return 0;
}

std::shared_ptr<const Image> PaintSurface::Tinted(Image pattern, const Color& color) {
  for (uint32_t& pixel : pattern.pixels) pixel = Times(pixel, color.Packed());
  return std::make_shared<Image>(std::move(pattern));
}

/// What the paint lays on a piece of a row, by its x.
const uint32_t* PaintSurface::RowOf(const Paint& paint, int y, int from, int to) {
  // The row is shared by all calls, so the returned pointer holds until the next one. It is
  // indexed by x on the surface, and just `from` to `to` is meant to be read.
  static std::vector<uint32_t> row;
  row.resize(size_t(std::max(to, 1)));
  if (!paint.pattern || paint.pattern->IsEmpty()) {
    std::fill(row.begin() + from, row.begin() + to, paint.color.Packed());
    return row.data();
  }
  const int length = paint.pattern->width;
  const uint32_t* repeated = &paint.pattern->pixels[size_t(y % paint.pattern->height) * size_t(length)];
  // Starts at a multiple of the pattern's width, for `from` 20 and a width of 16 at x 16, so that
  // separate strokes continue the same pattern.
  for (int x = from / length * length; x < to; x += length) std::copy_n(repeated, std::min(length, to - x), &row[size_t(x)]);
  return row.data();
}

void PaintSurface::Stroke(Vec2 from, Vec2 to, float width, const Paint& paint) {
  const float radius = width / 2;
  const Area around{int(std::min(from.x, to.x) - radius) - 1, int(std::min(from.y, to.y) - radius) - 1,
                    int(std::max(from.x, to.x) + radius) + 2, int(std::max(from.y, to.y) + radius) + 2};
  const Vec2 way = to - from;
  // The lower limits avoid dividing by zero. For a dot they cancel out, as sqrt(1e-6) / 1e-3 is 1,
  // and the reach below becomes radius + 1.
  const float length = std::max(way.LengthSquared(), 1e-6f), slope = std::abs(way.y) < 1e-3f ? 1e-3f : way.y;
  const bool isOpaqueDot = from == to && paint.color.a >= 1;
  // Starts inside out. If no piece is touched, the width in Show is negative and nothing is
  // uploaded.
  Area changed{pixels.width, pixels.height, 0, 0};
  for (const Area& piece : PiecesOf(paint)) {
    const Area area = piece.Shared(around);
    if (area.IsEmpty()) continue;              // beside the line
    changed.Add(area);
    for (int y = area.top; y < area.bottom; ++y) {
      // Only a piece of each row lies near the line.
      const float down = float(y) + 0.5f - from.y, middle = from.x + way.x * down / slope, reach = (radius + 1) * std::sqrt(length) / std::abs(slope);
      const int first = int(std::clamp(middle - reach, float(area.left), float(area.right)));
      const int last = int(std::clamp(middle + reach + 1, float(area.left), float(area.right)));
      if (first >= last) continue;
      const uint32_t* row = RowOf(paint, y, first, last);
      uint32_t* below = &pixels.At(0, y);
      const auto mix = [&](int x, int end) {
        for (; x < end; ++x) {
          const Vec2 at{float(x) + 0.5f, float(y) + 0.5f};
          // Clamping to the ends of the line makes them round; with equal ends it is the distance
          // from a dot's centre.
          const float distance = Distance(at, from + way * Clamp01((at - from).Dot(way) / length));
          const float cover = Clamp01(radius - distance + 0.5f);     // the edge is one pixel soft
          if (cover > 0) below[x] = Over(below[x], row[x], cover);
        }
      };
      // The inside of a large dot needs no mixing: a bucket's colour spreads over whole pages.
      const float inside = (radius - 1) * (radius - 1) - down * down, half = isOpaqueDot && inside > 1 ? std::sqrt(inside) - 1 : 0;
      // In the middle row of a dot with radius 10, `inside` is 81 and `half` is 8, so 8 pixels to
      // each side are copied. With `half` 0 the copied span is empty and the two mixes cover the
      // whole row.
      const int full = std::clamp(int(from.x - half), first, last), fullEnd = std::clamp(int(from.x + half), full, last);
      mix(first, full);
      std::copy(row + full, row + fullEnd, below + full);
      mix(fullEnd, last);
    }
  }
  Show(changed);
}

void PaintSurface::Fill(const Paint& paint) {
  Area changed{pixels.width, pixels.height, 0, 0};
  for (const Area& piece : PiecesOf(paint)) {
    changed.Add(piece);
    for (int y = piece.top; y < piece.bottom; ++y) {
      const uint32_t* row = RowOf(paint, y, piece.left, piece.right);
      // Replaces the pixels with their alpha instead of mixing, so clear paint erases.
      std::copy(row + piece.left, row + piece.right, &pixels.At(piece.left, y));
    }
  }
  Show(changed);
}

void PaintSurface::Show(const Area& area) {
  constexpr int ROWS = 64;                     // together: few enough to stay in the processor's cache
  static std::vector<uint32_t> shown;
  const int width = area.right - area.left;
  for (int top = area.top; top < area.bottom && width > 0; top += ROWS) {
    const int bottom = std::min(top + ROWS, area.bottom);
    shown.resize(size_t(width) * size_t(bottom - top));
    uint32_t* to = shown.data();
    for (int y = top; y < bottom; ++y, to += width) {
      std::copy_n(&pixels.At(area.left, y), width, to);
      if (hidden.IsEmpty()) continue;
      // With a hidden image, the paint's colour is turned white and its alpha alone counts: it
      // decides how much of the image shows through.
      for (int x = 0; x < width; ++x) to[x] = Times(hidden.At(area.left + x, y), to[x] | 0xffffff);
    }
    texture->Update(area.left, top, width, bottom - top, shown);
  }
}
