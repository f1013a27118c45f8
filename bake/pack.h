#pragma once
#include <span>
#include <vector>

/// An atlas page is at most this large, each way. Around every picture lies a margin that repeats its edge, so that
/// a smoothed or shrunk picture never takes colour from its neighbour.
constexpr int LARGEST_PAGE = 2048;
constexpr int MARGIN = 2;
constexpr int LARGEST_PICTURE = LARGEST_PAGE - 2 * MARGIN;

struct PixelSize {
  int width = 0, height = 0;
};

struct Packing {
  struct Place {
    int page = -1, x = 0, y = 0;   // of the picture itself, inside its margin; page -1: nothing to place
  };
  std::vector<Place> places;       // in the order of the sizes given
  std::vector<PixelSize> pages;
};

/// Lays pictures out on as few pages as they need, and those no larger than they need.
Packing Pack(std::span<const PixelSize> pictures);
