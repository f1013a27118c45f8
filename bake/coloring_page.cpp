/*
 * Stacks the layers of a coloring page in the order given. One picture notes at each pixel the
 * number of the last part that covers it, the other gathers the lines and loses them where a later
 * layer lies on top. Both start at the full size of the drawing; only the numbers are halved at
 * the end.
 */
#include "bake/coloring_page.h"
#include <cmath>

namespace {

constexpr uint32_t OPAQUE = 0xff000000;
constexpr size_t MOST_PARTS = 255;

/// What shows of a premultiplied pixel below something that is so opaque.
uint32_t Below(uint32_t pixel, uint32_t alpha) {
  uint32_t rest = 0;
  // Each of the four bytes is scaled on its own, and 127 rounds to the nearest: 200 below alpha
  // 128 gives (200 * 127 + 127) / 255 = 100.
  for (int shift = 0; shift < 32; shift += 8) rest |= ((pixel >> shift & 255) * (255 - alpha) + 127) / 255 << shift;
  return rest;
}

/// Each second pixel of each second row: for what has no colours that could be mixed.
std::vector<uint32_t> Half(const std::vector<uint32_t>& pixels, int width, int height) {
  std::vector<uint32_t> half;
  // An odd last row or column is dropped, which matches the halved sizes below: a width of 5 gives
  // 2.
  for (int y = 0; y + 1 < height; y += 2)
    for (int x = 0; x + 1 < width; x += 2) half.push_back(pixels[size_t(y) * size_t(width) + size_t(x)]);
  return half;
}

}  // namespace

std::vector<BakedPicture> JoinColoringPage(const std::string& path, std::vector<BakedPicture> layers) {
  if (layers.empty()) return layers;
  const Vec2 size = layers.front().size;
  BakedPicture parts = layers.front();
  parts.path = path + "#parts";
  parts.width = int(size.x);
  parts.height = int(size.y);
  parts.trim = {0, 0, size.x, size.y};
  parts.pixels.assign(size_t(parts.width) * size_t(parts.height), OPAQUE);
  BakedPicture lines = parts;
  lines.path = path + "#lines";
  lines.pixels.assign(parts.pixels.size(), 0);

  uint32_t part = 0;
  for (const BakedPicture& layer : layers) {
    const bool isLines = layer.path.ends_with("_line");
    // Numbers must fit into the red byte, where 0 means no part. Line layers take no number.
    if (!isLines && ++part > MOST_PARTS) throw ContentFault(": a coloring page has at most 255 parts");
    for (int y = 0; y < layer.height; ++y)
      for (int x = 0; x < layer.width; ++x) {
        const uint32_t pixel = layer.pixels[size_t(y) * size_t(layer.width) + size_t(x)], alpha = pixel >> 24;
        const size_t at = size_t(y + int(layer.trim.y)) * size_t(parts.width) + size_t(x + int(layer.trim.x));
        // The sum can't carry into the next byte: what is left below is at most 255 - alpha, and a
        // premultiplied byte is at most alpha.
        lines.pixels[at] = Below(lines.pixels[at], alpha) + (isLines ? pixel : 0);
        if (!isLines && alpha > 127) parts.pixels[at] = OPAQUE | part;
      }
  }
  parts.pixels = Half(parts.pixels, parts.width, parts.height);
  parts.width /= 2;
  parts.height /= 2;
  return {std::move(parts), std::move(lines)};
}
