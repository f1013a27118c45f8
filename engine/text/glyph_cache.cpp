#include "engine/text/glyph_cache.h"
#include <unordered_map>
#include "engine/text/font_face.h"

namespace {

constexpr int PAGE_SIZE = 1022;          // with its margin a whole number of cells on the card
constexpr size_t MOST_PAGES = 6;         // 4 MB each; then all begins anew

struct KeyHash {
  size_t operator()(const GlyphCache::Key& key) const {
    uint64_t bits = uint64_t(key.glyph) << 32 | uint64_t(key.size) << 16 | uint64_t(key.outline) << 3 | uint64_t(key.shift) << 1 | key.slanted;
    return size_t((bits ^ reinterpret_cast<uintptr_t>(key.face) >> 4) * 0x9e3779b97f4a7c15ull >> 17);
  }
};

/// Letters side by side in rows as high as their first one.
struct Page {
  std::shared_ptr<Texture> texture = Texture::Create(PAGE_SIZE, PAGE_SIZE);
  int x = 0, y = 0, rowHeight = 0;

  bool Take(int width, int height, int& left, int& top) {
    if (x + width > PAGE_SIZE) {
      x = 0;
      y += rowHeight;
      rowHeight = 0;
    }
    if (y + height > PAGE_SIZE) return false;
    left = x;
    top = y;
    x += width;
    rowHeight = std::max(rowHeight, height);
    return true;
  }
};

std::unordered_map<GlyphCache::Key, GlyphImage, KeyHash> images;
std::vector<Page> pages;
uint32_t version = 1;

}  // namespace

uint32_t GlyphCache::Version() {
  if (pages.size() > MOST_PAGES) {
    images.clear();
    pages.clear();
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
  if (drawn.coverage.empty() || width > PAGE_SIZE || height > PAGE_SIZE) return image;
  int left = 0, top = 0;
  if (pages.empty() || !pages.back().Take(width, height, left, top)) {
    pages.emplace_back();
    pages.back().Take(width, height, left, top);
  }
  std::vector<uint32_t> pixels(size_t(width) * height);
  for (int y = 0; y < drawn.height; ++y)
    for (int x = 0; x < drawn.width; ++x)
      pixels[size_t(y + 1) * width + x + 1] = uint32_t(drawn.coverage[size_t(y) * drawn.width + x]) << 24 | 0xffffff;
  pages.back().texture->Update(left, top, width, height, pixels);

  image.texture = pages.back().texture.get();
  image.uv = {float(left) / PAGE_SIZE, float(top) / PAGE_SIZE, float(width) / PAGE_SIZE, float(height) / PAGE_SIZE};
  image.corner = {float(drawn.left - 1), float(drawn.top - drawn.height - 1)};
  image.size = {float(width), float(height)};
  return image;
}
