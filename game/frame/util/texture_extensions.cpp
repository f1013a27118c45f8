#include "game/frame/util/texture_extensions.h"
#include <algorithm>

namespace {

constexpr uint32_t WHITE = ~0u;

float Grey(uint32_t pixel) {
  auto channel = [pixel](int bit) { return float(pixel >> bit & 255) / 255; };
  return 0.299f * channel(0) + 0.587f * channel(8) + 0.114f * channel(16);
}

/// Runs along each row to both sides, and remembers where the rows above and below go on. `fills` tells of each pixel
/// whether a run goes through it, `queues` whether one may begin there; `done` marks it.
template <class Fills, class Queues, class Done>
void FillRuns(const Image& picture, int startX, int startY, Fills&& fills, Queues&& queues, Done&& done) {
  if (startX < 0 || startY < 0 || startX >= picture.width || startY >= picture.height) return;
  std::vector<std::pair<int, int>> waiting{{startX, startY}};
  auto run = [&](int from, int y, int step) {
    for (int x = from; x >= 0 && x < picture.width && fills(x, y); x += step) {
      done(x, y);
      for (int next : {y - 1, y + 1})
        if (next >= 0 && next < picture.height && queues(x, next)) waiting.push_back({x, next});
    }
  };
  while (!waiting.empty()) {
    auto [x, y] = waiting.back();
    waiting.pop_back();
    run(x, y, 1);
    run(x - 1, y, -1);
  }
}

}  // namespace

void TextureExtension::FloodFillArea(Image& picture, int x, int y, uint32_t fill) {
  if (x < 0 || y < 0 || x >= picture.width || y >= picture.height) return;
  const uint32_t from = picture.At(x, y);
  if (from == fill) return;
  auto isOld = [&](int px, int py) { return picture.At(px, py) == from; };
  FillRuns(picture, x, y, isOld, isOld, [&](int px, int py) { picture.At(px, py) = fill; });
}

void TextureExtension::FloodFillBorder(Image& picture, int x, int y, uint32_t fill, uint32_t border) {
  std::vector<bool> visited(picture.pixels.size());
  auto index = [&](int px, int py) { return size_t(py) * size_t(picture.width) + size_t(px); };
  auto isFree = [&](int px, int py) { return !visited[index(px, py)] && picture.At(px, py) != border; };
  FillRuns(picture, x, y, isFree, isFree, [&](int px, int py) {
    visited[index(px, py)] = true;
    picture.At(px, py) = fill;
  });
}

Image TextureExtension::FloodFillBorderGrayScale(Image& picture, int x, int y, uint32_t fill, float greyScale, Area& area) {
  Image mask(picture.width, picture.height);
  area = {};
  auto isLight = [&](int px, int py) { return !mask.At(px, py) && Grey(picture.At(px, py)) >= greyScale; };
  auto isLighter = [&](int px, int py) { return !mask.At(px, py) && Grey(picture.At(px, py)) > greyScale; };
  FillRuns(picture, x, y, isLight, isLighter, [&](int px, int py) {
    mask.At(px, py) = WHITE;
    picture.At(px, py) = fill;
    area = {std::min(area.left, px), std::min(area.top, py), std::max(area.right, px), std::max(area.bottom, py)};
  });
  return mask;
}
