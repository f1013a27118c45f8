/*
 * Checks which tiles of large pictures need drawing when later pictures cover earlier ones. Drawn
 * boils the parts from VisibleParts::Find down to one number per picture, and the test compares
 * these on a screen of 10 x 6 tiles.
 */
#include "engine/render/visible_parts.h"
#include <gtest/gtest.h>

namespace {

constexpr int WIDTH = 160, HEIGHT = 96, TILE = 16;

LargePicture Plain(const Rect& area, bool hides = true) { return {.area = area, .shown = {0, 0, 1, 1}, .isPlain = true, .hides = hides}; }

/// A texture whose left half is clear and whose right half is solid, `faint` pixels wide on its way from one to the other.
std::shared_ptr<const TextureCells> HalfClear(int faint) {
  constexpr int SIZE = 128;
  std::vector<uint32_t> pixels(SIZE * SIZE);
  for (int i = 0; i < SIZE * SIZE; ++i) pixels[size_t(i)] = i % SIZE < SIZE / 2 ? 0 : i % SIZE < SIZE / 2 + faint ? 0x80808080 : ~0u;
  auto cells = std::make_shared<TextureCells>();
  // The rows are handed over in four bands of 32.
  for (int top = 0; top < SIZE; top += 32) cells->Add(&pixels[size_t(top) * SIZE], SIZE, 32, top, SIZE);
  return cells;
}

/// The tiles that are drawn of each picture, as their number; -1: it is seen whole.
std::vector<int> Drawn(const std::vector<LargePicture>& pictures) {
  VisibleParts visible;
  std::vector<int> tiles(pictures.size(), -1);
  for (const VisibleParts::Part& part : visible.Find(pictures, WIDTH, HEIGHT)) {
    // A picture hidden altogether has to come with an empty part to count as 0, since without any
    // part it stays at -1.
    int& sum = tiles[part.picture];
    sum = std::max(sum, 0) + (part.right - part.left) * (part.top - part.bottom);
  }
  return tiles;
}

}  // namespace

TEST(VisiblePartsTest, FindsWhatIsNeitherClearNorHidden) {
  const Rect screen{0, 0, WIDTH, HEIGHT}, lower{0, 0, WIDTH, 3 * TILE};
  using Tiles = std::vector<int>;
  EXPECT_EQ(Drawn({Plain(screen), Plain(lower)}), (Tiles{30, -1})) << "a sky behind a floor";
  EXPECT_EQ(Drawn({Plain(lower), Plain(screen)}), (Tiles{0, -1}));
  EXPECT_EQ(Drawn({Plain(screen), Plain(lower, false)}), (Tiles{-1, -1})) << "what shines through hides nothing";
  // The cover runs from 4 to 52, so it fills only the tiles from 16 to 48 each way: 60 - 2 * 2 =
  // 56.
  EXPECT_EQ(Drawn({Plain(screen), Plain({4, 4, 3 * TILE, 3 * TILE})}), (Tiles{56, -1})) << "tiles hidden in part are drawn";
  EXPECT_EQ(Drawn({Plain(screen), Plain({-50, -50, 500, 500})}), (Tiles{0, -1}));

  LargePicture half = Plain(screen);
  half.isPlain = false;
  EXPECT_EQ(Drawn({Plain(screen), half}), (Tiles{-1, -1})) << "nothing is known of it";
  half.cells = HalfClear(0);
  // They meet at 80, and each is drawn in 6 of the 10 columns: 6 * 6 = 36.
  EXPECT_EQ(Drawn({Plain(screen), half}), (Tiles{36, 36})) << "the columns where they meet are drawn twice";
  half.shown = {1, 0, -1, 1};              // turned round
  EXPECT_EQ(Drawn({Plain(lower), half}), (Tiles{18, 36}));
  half.shown = {0.5f, 0, 0.5f, 1};
  EXPECT_EQ(Drawn({Plain(screen), half}), (Tiles{0, -1}));
  half.cells = HalfClear(20);
  // 20 of the 64 pixels shown are faint, which is 50 on the screen and touches 4 columns: 4 * 6 =
  // 24.
  EXPECT_EQ(Drawn({Plain(screen), half}), (Tiles{24, -1})) << "where it is faint, what lies behind is seen";
}
