#pragma once
#include <algorithm>
#include <cstdint>
#include <cstring>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

/// The files in which baked pictures lie. The baker writes them, the texture store reads them.
///
///   atlas/NAME.atlas   packed pages one after another, then the table of what is on them
///   atlas/index        the same form without pages: the tables of all atlases in one, so a picture is found by its
///                      path without opening any other file
///
/// Pixels are premultiplied RGBA8, red in the lowest byte, rows from the top. A page is at most 2048 pixels wide and high;
/// it may be smaller (best in steps of 64). On a page:
/// - a picture is trimmed to its ink and one transparent pixel around it, as far as the drawing reaches;
/// - at least 2 pixels around that area repeat its edge (so tiles and backgrounds have no seams).

struct AtlasPage {
  std::string atlas;               // the NAME of its file
  uint16_t width = 0, height = 0;
  uint64_t offset = 0, length = 0; // of the packed pixels in NAME.atlas
  uint64_t halfLength = 0;         // behind them, the page again with half as many pixels each way; 0: there is none
  uint16_t wholeWidth = 0, wholeHeight = 0;       // of the large page that begins with this piece; 0: it is no large one

  // Large pages lie in pieces, row by row, each a page of the table: what is out of view then needs no place on the card.
  // Each shows INNER pixels of the whole each way, and BORDER more on every side, so that none shows a seam.
  static constexpr int PIECE = 512, BORDER = 4, INNER = PIECE - 2 * BORDER, LARGE = 1 << 20;
  static int PiecesFor(int pixels) { return (pixels + INNER - 1) / INNER; }
  size_t PieceCount() const { return wholeWidth ? size_t(PiecesFor(wholeWidth)) * PiecesFor(wholeHeight) : 1; }
};

struct AtlasPicture {
  std::string path;                // "toys/ball", "toys/door#leaf"
  uint32_t page = 0;               // in the table's `pages`
  bool opaque = false;             // every pixel of the trimmed area has full alpha
  float uv[4] = {};                // x, y, width, height of the trimmed area on the page, in pixels, y down
  float size[2] = {};              // the whole drawing, in drawing pixels
  float trim[4] = {};              // x, y, width, height of the trimmed area in the drawing, in drawing pixels, y down
  float pivot[2] = {0.5f, 0.5f};   // share of the drawing, from its lower left
  float border[4] = {};            // left, bottom, right, top: the fixed edges of a nine-part picture, in drawing pixels
  float pixelsPerUnit = 100;       // drawing pixels to one unit of the world
};

/// What is on the pages. `pictures` are sorted by path in atlas/index.
struct AtlasTable {
  std::vector<AtlasPage> pages;
  std::vector<AtlasPicture> pictures;

  /// Adds what another table holds.
  void Add(const AtlasTable& other);
  /// The end of a .atlas file, or all of atlas/index.
  std::string Encode() const;
  /// From the bytes of a whole file of either kind. Nothing when it is damaged.
  static std::optional<AtlasTable> Decode(std::string_view file);
};

/// Runs of equal pixels, made for flat drawings and for speed: words of count and pixels. A positive count is
/// followed by that many pixels, a negative one by the pixel to repeat.
std::string PackPixels(const uint32_t* pixels, size_t count);
/// Unpacks them a piece at a time.
class PixelReader {
 public:
  explicit PixelReader(std::string_view packed) : rest(packed) {}
  /// False when the data is damaged or ends before. Without `pixels` it skips them.
  bool Read(uint32_t* pixels, size_t count);
  bool AtEnd() const { return rest.empty() && length == 0; }

 private:
  std::string_view rest;
  int64_t length = 0;              // left of the run: copied from `rest` or, when negative, all `pixel`
  uint32_t pixel = 0;
};

/// False when the data is damaged or doesn't give exactly `count` pixels.
inline bool UnpackPixels(std::string_view packed, uint32_t* pixels, size_t count) {
  PixelReader reader(packed);
  return reader.Read(pixels, count) && reader.AtEnd();
}

/// Half as wide and high: each pixel is the middle of four. Sides must be even.
std::vector<uint32_t> Halved(const uint32_t* premultiplied, int width, int height, int pixelsInRow);

// ---- Written here, so that the baker needs nothing of the renderer ----

inline constexpr uint32_t ATLAS_MAGIC = 0x324c5441;   // "ATL2"

inline void AtlasTable::Add(const AtlasTable& other) {
  uint32_t first = uint32_t(pages.size());
  pages.insert(pages.end(), other.pages.begin(), other.pages.end());
  for (AtlasPicture picture : other.pictures) {
    picture.page += first;
    pictures.push_back(std::move(picture));
  }
}

inline std::string AtlasTable::Encode() const {
  std::string out;
  auto put = [&](const auto& value) { out.append(reinterpret_cast<const char*>(&value), sizeof(value)); };
  auto text = [&](const std::string& value) { put(uint16_t(value.size())); out.append(value, 0, uint16_t(value.size())); };
  put(uint32_t(pages.size()));
  for (const AtlasPage& page : pages) {
    text(page.atlas); put(page.width); put(page.height); put(page.offset); put(page.length); put(page.halfLength);
    put(page.wholeWidth); put(page.wholeHeight);
  }
  put(uint32_t(pictures.size()));
  for (const AtlasPicture& picture : pictures) {
    text(picture.path); put(picture.page); put(picture.opaque); put(picture.uv); put(picture.size); put(picture.trim);
    put(picture.pivot); put(picture.border); put(picture.pixelsPerUnit);
  }
  put(uint32_t(out.size()));
  put(ATLAS_MAGIC);
  return out;
}

inline std::optional<AtlasTable> AtlasTable::Decode(std::string_view file) {
  uint32_t end[2] = {};
  if (file.size() < sizeof(end)) return {};
  std::memcpy(end, file.data() + file.size() - sizeof(end), sizeof(end));
  if (end[1] != ATLAS_MAGIC || end[0] > file.size() - sizeof(end)) return {};
  std::string_view rest = file.substr(file.size() - sizeof(end) - end[0], end[0]);

  bool whole = true;
  auto get = [&](auto& value) {
    if (rest.size() < sizeof(value)) { whole = false; return; }
    std::memcpy(&value, rest.data(), sizeof(value));
    rest.remove_prefix(sizeof(value));
  };
  auto text = [&](std::string& value) {
    uint16_t length = 0;
    get(length);
    if (rest.size() < length) { whole = false; return; }
    value = rest.substr(0, length);
    rest.remove_prefix(length);
  };
  AtlasTable table;
  uint32_t count = 0;
  get(count);
  for (uint32_t i = 0; i < count && whole; ++i) {
    AtlasPage& page = table.pages.emplace_back();
    text(page.atlas); get(page.width); get(page.height); get(page.offset); get(page.length); get(page.halfLength);
    get(page.wholeWidth); get(page.wholeHeight);
  }
  count = 0;
  get(count);
  for (uint32_t i = 0; i < count && whole; ++i) {
    AtlasPicture& picture = table.pictures.emplace_back();
    uint8_t opaque = 0;
    text(picture.path); get(picture.page); get(opaque); get(picture.uv); get(picture.size); get(picture.trim);
    get(picture.pivot); get(picture.border); get(picture.pixelsPerUnit);
    picture.opaque = opaque != 0;
    whole = whole && picture.page < table.pages.size() && table.pages[picture.page].PieceCount() <= table.pages.size() - picture.page;
  }
  if (!whole) return {};
  return table;
}

inline std::string PackPixels(const uint32_t* pixels, size_t count) {
  constexpr size_t SHORTEST_RUN = 3, LONGEST = 0x7fffffff;
  std::string out;
  auto put = [&](int32_t length, const uint32_t* from, size_t words) {
    out.append(reinterpret_cast<const char*>(&length), 4);
    out.append(reinterpret_cast<const char*>(from), words * 4);
  };
  size_t copied = 0;                                  // up to here everything is written
  for (size_t at = 0; at < count;) {
    size_t end = at + 1;
    while (end < count && pixels[end] == pixels[at] && end - at < LONGEST) ++end;
    if (end - at >= SHORTEST_RUN) {
      if (copied < at) put(int32_t(at - copied), pixels + copied, at - copied);
      put(-int32_t(end - at), pixels + at, 1);
      copied = end;
    }
    at = end;
  }
  if (copied < count) put(int32_t(count - copied), pixels + copied, count - copied);
  return out;
}

inline bool PixelReader::Read(uint32_t* pixels, size_t count) {
  while (count) {
    if (length == 0) {
      int32_t next;
      if (rest.size() < 8) return false;
      std::memcpy(&next, rest.data(), 4);
      std::memcpy(&pixel, rest.data() + 4, 4);
      rest.remove_prefix(next < 0 ? 8 : 4);
      length = next;
      if (next == 0 || (next > 0 && rest.size() / 4 < size_t(next))) return false;
    }
    const size_t now = std::min(count, size_t(length < 0 ? -length : length));
    if (length < 0) {
      if (pixels) std::fill_n(pixels, now, pixel);
      length += int64_t(now);
    } else {
      if (pixels) std::memcpy(pixels, rest.data(), now * 4);
      rest.remove_prefix(now * 4);
      length -= int64_t(now);
    }
    if (pixels) pixels += now;
    count -= now;
  }
  return true;
}

inline std::vector<uint32_t> Halved(const uint32_t* pixels, int width, int height, int pixelsInRow) {
  std::vector<uint32_t> half(size_t(width / 2) * (height / 2));
  uint32_t* out = half.data();
  for (int y = 0; y + 1 < height; y += 2) {
    const uint32_t *upper = pixels + size_t(y) * pixelsInRow, *lower = upper + pixelsInRow;
    for (int x = 0; x + 1 < width; x += 2) {
      // Two colours at a time, each with room for the sum of four.
      constexpr uint32_t PAIR = 0x00ff00ff, HALF = 0x00020002;
      const uint32_t a = upper[x], b = upper[x + 1], c = lower[x], d = lower[x + 1];
      const uint32_t even = (a & PAIR) + (b & PAIR) + (c & PAIR) + (d & PAIR) + HALF;
      const uint32_t odd = (a >> 8 & PAIR) + (b >> 8 & PAIR) + (c >> 8 & PAIR) + (d >> 8 & PAIR) + HALF;
      *out++ = (even >> 2 & PAIR) | (odd >> 2 & PAIR) << 8;
    }
  }
  return half;
}
