/*
 * Fills one atlas page after another. For each, it tries growing sizes until all remaining
 * pictures fit or the largest size is reached; what is left over goes on to the next page.
 */
#include "bake/pack.h"
#include <algorithm>
#define STB_RECT_PACK_IMPLEMENTATION
#define STBRP_STATIC
#include <stb/stb_rect_pack.h>

namespace {

// True only if all fit. Even otherwise the rects keep the places found, and Pack uses those of its
// last try.
bool TryPage(std::vector<stbrp_rect>& rects, PixelSize page) {
  std::vector<stbrp_node> nodes(size_t(page.width));
  stbrp_context context;
  stbrp_init_target(&context, page.width, page.height, nodes.data(), int(nodes.size()));
  return stbrp_pack_rects(&context, rects.data(), int(rects.size()));
}

/// Page sizes from small to large: a side is doubled in turn.
PixelSize Larger(PixelSize page) {
  // 64x64, 128x64, 128x128, 256x128: the width grows first, so a page of full height has full
  // width too.
  return page.width > page.height ? PixelSize{page.width, page.height * 2} : PixelSize{page.width * 2, page.height};
}

// To the next multiple of 64: 65 becomes 128, 64 stays.
int RoundUp(int pixels) { return (pixels + 63) / 64 * 64; }

}  // namespace

Packing Pack(std::span<const PixelSize> pictures) {
  Packing packing;
  packing.places.resize(pictures.size());
  std::vector<stbrp_rect> rects;
  for (size_t i = 0; i < pictures.size(); ++i) {
    auto [width, height] = pictures[i];
    if (width <= 0 || height <= 0) continue;
    rects.push_back({int(i), width + 2 * MARGIN, height + 2 * MARGIN, 0, 0, 0});
  }
  while (!rects.empty()) {
    // Pages with less area than the pictures and their margins can't hold them, so they needn't be
    // tried.
    long area = 0;
    for (const auto& rect : rects) area += long(rect.w) * rect.h;
    PixelSize page{64, 64};
    while (page.height < LARGEST_PAGE && long(page.width) * page.height < area) page = Larger(page);
    while (!TryPage(rects, page) && page.height < LARGEST_PAGE) page = Larger(page);

    std::vector<stbrp_rect> rest;
    PixelSize used;
    for (const auto& rect : rects) {
      if (!rect.was_packed) { rest.push_back(rect); continue; }
      packing.places[size_t(rect.id)] = {int(packing.pages.size()), rect.x + MARGIN, rect.y + MARGIN};
      used = {std::max(used.width, rect.x + rect.w), std::max(used.height, rect.y + rect.h)};
    }
    if (rest.size() == rects.size()) break;   // a picture larger than any page: the caller sees page -1
    packing.pages.push_back({RoundUp(used.width), RoundUp(used.height)});
    rects = std::move(rest);
  }
  return packing;
}
