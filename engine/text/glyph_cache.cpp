#include "engine/text/glyph_cache.h"
#include <unordered_map>
#include "engine/scene/clock.h"
#include "engine/text/font_face.h"

namespace {

constexpr int PAGE_SIZE = 510;           // with its margin a whole number of cells on the card
constexpr int LARGE_PAGE_SIZE = 1022;    // for letters that are larger than a page
constexpr size_t MOST_PAGES = 24;        // 1 MB each; then all begins anew

struct KeyHash {
  size_t operator()(const GlyphCache::Key& key) const {
    uint64_t bits = uint64_t(key.glyph) << 32 | uint64_t(key.size) << 16 | uint64_t(key.outline) << 3 | uint64_t(key.shift) << 1 | key.slanted;
    return size_t((bits ^ reinterpret_cast<uintptr_t>(key.face) >> 4) * 0x9e3779b97f4a7c15ull >> 17);
  }
};

/// Letters side by side in rows as high as their first one.
struct Page {
  explicit Page(int size) : size(size), texture(Texture::Create(size, size)) {}

  int size;
  std::shared_ptr<Texture> texture;
  int x = 0, y = 0, rowHeight = 0;

  bool Take(int width, int height, int& left, int& top) {
    if (x + width > size) {
      x = 0;
      y += rowHeight;
      rowHeight = 0;
    }
    if (y + height > size) return false;
    left = x;
    top = y;
    x += width;
    rowHeight = std::max(rowHeight, height);
    return true;
  }
};

std::unordered_map<GlyphCache::Key, GlyphImage, KeyHash> images;
std::vector<Page> pages;
std::vector<Page> oldPages;              // thrown out, but what the frame has drawn until then still lies on them
uint64_t oldSince = 0;                   // that frame
uint32_t version = 1;

}  // namespace

uint32_t GlyphCache::Version() {
  if (oldSince != Clock::Frame()) oldPages.clear();
  if (pages.size() > MOST_PAGES) {
    images.clear();
    std::ranges::move(pages, std::back_inserter(oldPages));
    pages.clear();
    oldSince = Clock::Frame();
    ++version;
  }
  return version;
}

const GlyphImage& GlyphCache::Find(const Key& key) {
  auto [found, isNew] = images.try_emplace(key);
  GlyphImage& image = found->second;
  if (!isNew) return image;

  const FontFace::Drawn drawn = key.face->Draw(key.glyph, key.size / 4.0f, key.outline / 4.0f, key.shift / 4.0f, key.slanted);
  // One clear pixel around it keeps its edge smooth when it is drawn between pixels.
  const int width = drawn.width + 2, height = drawn.height + 2;
  if (drawn.coverage.empty() || std::max(width, height) > LARGE_PAGE_SIZE) return image;
  int left = 0, top = 0;
  if (pages.empty() || !pages.back().Take(width, height, left, top)) {
    pages.emplace_back(std::max(width, height) > PAGE_SIZE ? LARGE_PAGE_SIZE : PAGE_SIZE);
    pages.back().Take(width, height, left, top);
  }
  std::vector<uint32_t> pixels(size_t(width) * height);
  for (int y = 0; y < drawn.height; ++y)
    for (int x = 0; x < drawn.width; ++x)
      pixels[size_t(y + 1) * width + x + 1] = uint32_t(drawn.coverage[size_t(y) * drawn.width + x]) << 24 | 0xffffff;
  pages.back().texture->Update(left, top, width, height, pixels);

  image.texture = pages.back().texture.get();
  const float side = float(pages.back().size);
  image.uv = {float(left) / side, float(top) / side, float(width) / side, float(height) / side};
  image.corner = {float(drawn.left - 1), float(drawn.top - drawn.height - 1)};
  image.size = {float(width), float(height)};
  return image;
}
