/*
 * Lays pictures out on shared pages and packs them into one file for the game. The constructor
 * lets Pack choose the places, makes empty pages of the sizes that it returns, and copies in each
 * picture that has a place. ToFile writes the packed pages one behind another with a table at the
 * end, and WritePngs turns the same pages into ordinary images. Pictures and places are matched by
 * index, so neither list may be reordered alone.
 */
#include "bake/atlas.h"
#include <algorithm>
#include "engine/data/picture_file.h"
#include "engine/render/atlas_file.h"

AtlasPages::AtlasPages(std::vector<BakedPicture> all) : pictures(std::move(all)) {
  std::vector<PixelSize> sizes;
  for (const BakedPicture& picture : pictures) sizes.push_back({picture.width, picture.height});
  packing = Pack(sizes);
  for (PixelSize size : packing.pages)
    pages.push_back({size.width, size.height, std::vector<uint32_t>(size_t(size.width) * size_t(size.height))});
  for (size_t i = 0; i < pictures.size(); ++i)
    if (packing.places[i].page >= 0) Draw(pictures[i], packing.places[i]);
}

void AtlasPages::Draw(const BakedPicture& picture, const Packing::Place& place) {
  Page& page = pages[size_t(place.page)];
  // Rows above and below repeat the first and last row, and the two fills do the same at the
  // sides. Smoothing at an edge then mixes in the picture's own colour, not a neighbour's. The
  // packing has to leave MARGIN pixels free around each place.
  for (int y = -MARGIN; y < picture.height + MARGIN; ++y) {
    const uint32_t* from = &picture.pixels[size_t(std::clamp(y, 0, picture.height - 1)) * size_t(picture.width)];
    uint32_t* to = &page.pixels[size_t(place.y + y) * size_t(page.width) + size_t(place.x)];
    std::copy_n(from, picture.width, to);
    std::fill_n(to - MARGIN, MARGIN, from[0]);
    std::fill_n(to + picture.width, MARGIN, from[picture.width - 1]);
  }
}

/// With the pixels around it; beyond the page's edge, that is repeated.
static AtlasPages::Page PieceOf(const AtlasPages::Page& page, int left, int top) {
  // What is left of the page, at most INNER, with a border on both sides, rounded up to a multiple
  // of 64: 104 becomes (104 + 63) / 64 * 64 = 128. So each piece also passes the test for halving.
  auto side = [](int rest) { return (std::min(rest, AtlasPage::INNER) + 2 * AtlasPage::BORDER + 63) / 64 * 64; };
  AtlasPages::Page piece{side(page.width - left), side(page.height - top), {}};
  for (int y = 0; y < piece.height; ++y)
    for (int x = 0; x < piece.width; ++x)
      piece.pixels.push_back(page.pixels[size_t(std::clamp(top + y - AtlasPage::BORDER, 0, page.height - 1)) * size_t(page.width) +
                                         size_t(std::clamp(left + x - AtlasPage::BORDER, 0, page.width - 1))]);
  return piece;
}

std::string AtlasPages::ToFile(const std::string& name) const {
  std::string file;
  AtlasTable table;
  auto add = [&](const Page& page) {
    const std::string packed = PackPixels(page.pixels.data(), page.pixels.size());
    std::string half;                       // most screens need no more
    if (page.width % 8 == 0 && page.height % 8 == 0) {
      const std::vector<uint32_t> pixels = Halved(page.pixels.data(), page.width, page.height, page.width);
      half = PackPixels(pixels.data(), pixels.size());
    }
    // file.size() is taken before the pixels are added, and so is where they begin. The half
    // follows directly behind them; its size is 0 if there is none.
    table.pages.push_back({name, uint16_t(page.width), uint16_t(page.height), file.size(), packed.size(), half.size()});
    file += packed + half;
  };
  std::vector<uint32_t> firstPieces;       // of each page
  for (const Page& page : pages) {
    const uint32_t first = uint32_t(table.pages.size());
    firstPieces.push_back(first);
    if (page.width * page.height <= AtlasPage::LARGE) {
      add(page);
      continue;
    }
    for (int y = 0; y < page.height; y += AtlasPage::INNER)
      for (int x = 0; x < page.width; x += AtlasPage::INNER) add(PieceOf(page, x, y));
    // Only the first piece carries the size of the whole page. It is reached by index, as add may
    // have moved the table's entries.
    table.pages[first].wholeWidth = uint16_t(page.width);
    table.pages[first].wholeHeight = uint16_t(page.height);
  }
  for (size_t i = 0; i < pictures.size(); ++i) {
    const BakedPicture& from = pictures[i];
    const Packing::Place& place = packing.places[i];
    if (place.page < 0) continue;   // nothing visible was drawn
    AtlasPicture& to = table.pictures.emplace_back();
    to.path = from.path;
    // Cut page or not, a picture names the first piece, and its uv stays in pixels of the whole
    // page.
    to.page = firstPieces[size_t(place.page)];
    to.opaque = std::ranges::all_of(from.pixels, [](uint32_t pixel) { return pixel >> 24 == 255; });
    auto copy = [](std::initializer_list<float> values, float* out) { std::copy(values.begin(), values.end(), out); };
    copy({float(place.x), float(place.y), float(from.width), float(from.height)}, to.uv);
    copy({from.size.x, from.size.y}, to.size);
    copy({from.trim.x, from.trim.y, from.trim.width, from.trim.height}, to.trim);
    copy({from.pivot.x, from.pivot.y}, to.pivot);
    std::copy(from.border.begin(), from.border.end(), to.border);
  }
  // The table comes last, so the offsets in it count from the start of the file, and it can be
  // read from the end without the pixels.
  return file + table.Encode();
}

void AtlasPages::WritePngs(const std::string& pathWithoutEnding) const {
  for (size_t i = 0; i < pages.size(); ++i) {
    Image image(pages[i].width, pages[i].height);
    for (size_t p = 0; p < image.pixels.size(); ++p) {
      uint32_t pixel = pages[i].pixels[p], alpha = pixel >> 24;
      // Stays as the image was made, and keeps the division below from meeting a zero.
      if (!alpha) continue;
      // Undoes the premultiplication, rounding to the nearest: 64 at alpha 128 becomes (64 * 255 +
      // 64) / 128 = 128.
      auto straight = [&](int shift) { return std::min(255u, ((pixel >> shift & 255) * 255 + alpha / 2) / alpha) << shift; };
      image.pixels[p] = straight(0) | straight(8) | straight(16) | alpha << 24;
    }
    WritePng(pathWithoutEnding + (i ? "_" + std::to_string(i + 1) : "") + ".png", image);
  }
}
