/*
 * Resizes pictures and fills areas in them, each by one shared routine. Scaled walks over the new
 * pixels and asks a sampler for the colour at the matching old place. FillRuns spreads from a
 * start pixel along rows, and its callers decide by small functions which pixels belong and how a
 * pixel is marked as done. That mark is what makes a fill end, so each caller needs one that its
 * own test respects.
 */
#include "game/frame/util/texture_extensions.h"
#include <algorithm>
#include "engine/base/math.h"

namespace {

constexpr uint32_t WHITE = ~0u;

float Grey(uint32_t pixel) {
  auto channel = [pixel](int bit) { return float(pixel >> bit & 255) / 255; };
  // The usual luma weights for red, green and blue, with red in the lowest byte. They add up to 1,
  // so white gives 1.
  return 0.299f * channel(0) + 0.587f * channel(8) + 0.114f * channel(16);
}

/// Blends the four pixels around a place. Lengths are pixels; the first one's middle lies at 0.5.
uint32_t Blended(const Image& picture, float x, float y) {
  // Shifts to a scale on which whole numbers are pixel middles. Clamping lets places near or on
  // the edge take the edge pixel's colour.
  x = std::clamp(x - 0.5f, 0.0f, float(picture.width - 1));
  y = std::clamp(y - 0.5f, 0.0f, float(picture.height - 1));
  const int left = int(x), top = int(y);
  // In the last column and row the neighbour is the pixel itself, so nothing is read beyond the
  // picture.
  const int right = std::min(left + 1, picture.width - 1), bottom = std::min(top + 1, picture.height - 1);
  uint32_t result = 0;
  for (int bit = 0; bit < 32; bit += 8) {
    auto channel = [&](int px, int py) { return float(picture.At(px, py) >> bit & 255); };
    float above = LerpFree(channel(left, top), channel(right, top), x - float(left));
    float below = LerpFree(channel(left, bottom), channel(right, bottom), x - float(left));
    // Adding a half rounds to the nearest value instead of cutting off.
    result |= uint32_t(LerpFree(above, below, y - float(top)) + 0.5f) << bit;
  }
  return result;
}

/// Each pixel of the new size is what `sample` finds at its place in the old one; `at` is that place within the pixel.
template <class Sample>
Image Scaled(const Image& source, int width, int height, Vec2 at, Sample&& sample) {
  if (source.IsEmpty() || width <= 0 || height <= 0) return {};
  Image result(width, height);
  // Halving a width of 4 with `within` 0.5 puts pixel 0 at 1.0, the border between old pixels 0
  // and 1, so Blended mixes both equally.
  auto place = [](int pixel, float within, int before, int now) { return (float(pixel) + within) * float(before) / float(now); };
  for (int y = 0; y < height; ++y)
    for (int x = 0; x < width; ++x)
      result.At(x, y) = sample(source, place(x, at.x, source.width, width), place(y, at.y, source.height, height));
  return result;
}

/// Runs along each row to both sides, and remembers where the rows above and below go on. `fills` tells of each pixel
/// whether a run goes through it, `queues` whether one may begin there; `done` marks it.
template <class Fills, class Queues, class Done>
void FillRuns(const Image& picture, int startX, int startY, Fills&& fills, Queues&& queues, Done&& done) {
  if (startX < 0 || startY < 0 || startX >= picture.width || startY >= picture.height || !fills(startX, startY)) return;
  // A list of its own instead of recursion, so large areas can't exhaust the call stack.
  std::vector<std::pair<int, int>> waiting{{startX, startY}};
  auto run = [&](int from, int y, int step) {
    for (int x = from; x >= 0 && x < picture.width && fills(x, y); x += step) {
      done(x, y);
      // The same pixel may be queued more than once, from both sides or before another run reaches
      // it. That does no harm: `run` tests `fills` again and stops at once if it is done.
      for (int next : {y - 1, y + 1})
        if (next >= 0 && next < picture.height && queues(x, next)) waiting.push_back({x, next});
    }
  };
  while (!waiting.empty()) {
    auto [x, y] = waiting.back();
    waiting.pop_back();
    run(x, y, 1);
    // Starts one to the left, since the first run has already marked x and would stop this one
    // there.
    run(x - 1, y, -1);
  }
}

}  // namespace

void TextureScaler::Scale(Image& picture, int width, int height, FilterMode mode) {
  constexpr Vec2 MIDDLE{0.5f, 0.5f};
  // Cutting off the fraction stays within the picture only because the place is taken at the
  // pixel's middle.
  auto nearest = [](const Image& old, float x, float y) { return old.At(int(x), int(y)); };
  switch (mode) {
    case FilterMode::Point: picture = Scaled(picture, width, height, MIDDLE, nearest); break;
    case FilterMode::Bilinear: picture = Scaled(picture, width, height, MIDDLE, Blended); break;
    case FilterMode::Trilinear: picture = Resize(picture, width, height); break;
  }
}

Image TextureExtension::ScaleTexture(const Image& source, int width, int height) {
  // With 1 for y the last row's place is the full source height, which Blended clamps. A sampler
  // that doesn't clamp would read outside.
  return Scaled(source, width, height, {0, 1}, Blended);     // rows go down
}

void TextureExtension::FloodFillArea(Image& picture, int x, int y, uint32_t fill) {
  if (x < 0 || y < 0 || x >= picture.width || y >= picture.height) return;
  const uint32_t from = picture.At(x, y);
  // If both colours were the same, filled pixels would still count as old, and the fill would
  // queue them forever.
  if (from == fill) return;
  auto isOld = [&](int px, int py) { return picture.At(px, py) == from; };
  FillRuns(picture, x, y, isOld, isOld, [&](int px, int py) { picture.At(px, py) = fill; });
}

void TextureExtension::FloodFillBorder(Image& picture, int x, int y, uint32_t fill, uint32_t border) {
  // The new colour alone can't show where the fill has been, as it usually differs from the
  // border's and so would count as free again.
  std::vector<bool> visited(picture.pixels.size());
  auto index = [&](int px, int py) { return size_t(py) * size_t(picture.width) + size_t(px); };
  auto isFree = [&](int px, int py) { return !visited[index(px, py)] && picture.At(px, py) != border; };
  FillRuns(picture, x, y, isFree, isFree, [&](int px, int py) {
    visited[index(px, py)] = true;
    picture.At(px, py) = fill;
  });
}

Image TextureExtension::FloodFillBorderGrayScale(Image& picture, int x, int y, uint32_t fill, float greyScale, Area& area) {
  // Serves as the answer and as the record of pixels that are done; a pixel counts as new while
  // its mask is 0.
  Image mask(picture.width, picture.height);
  // Drops what the caller passed in. It stays empty when the start lies outside or is too dark.
  area = {};
  auto isLight = [&](int px, int py) { return !mask.At(px, py) && Grey(picture.At(px, py)) >= greyScale; };
  // Going up or down needs a pixel lighter than the limit, while a run along a row also takes one
  // exactly at it. With a limit of 0.5, a pixel of exactly 0.5 is filled from the side or as the
  // start, but never queued from above or below.
  auto isLighter = [&](int px, int py) { return !mask.At(px, py) && Grey(picture.At(px, py)) > greyScale; };
  FillRuns(picture, x, y, isLight, isLighter, [&](int px, int py) {
    mask.At(px, py) = WHITE;
    picture.At(px, py) = fill;
    // The empty area starts with its bounds reversed, 10000 and -10000, so the first pixel sets
    // all four, as long as coordinates stay below 10000.
    area = {std::min(area.left, px), std::min(area.top, py), std::max(area.right, px), std::max(area.bottom, py)};
  });
  return mask;
}
