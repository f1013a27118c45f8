/*
 * Draws tiny pictures as rows of letters, lets the fills and scalers work on them and compares the
 * pixels with another drawing. Each fill gets its own copy, because it changes the picture in
 * place.
 */
#include <gtest/gtest.h>
#include "game/frame/util/texture_extensions.h"

namespace {

// Alpha is the highest byte and red the lowest, which is why RED ends in ff.
constexpr uint32_t INK = 0xff000000, PAPER = 0xffffffff, GREY = 0xff808080, RED = 0xff0000ff;

/// One word a row: # is ink, g grey, r red, all else paper.
Image Drawn(const std::vector<std::string>& rows) {
  // The first row sets the width, so no other row may be shorter.
  Image picture(int(rows[0].size()), int(rows.size()), PAPER);
  for (int y = 0; y < picture.height; ++y)
    for (int x = 0; x < picture.width; ++x) {
      char c = rows[size_t(y)][size_t(x)];
      picture.At(x, y) = c == '#' ? INK : c == 'g' ? GREY : c == 'r' ? RED : PAPER;
    }
  return picture;
}

const std::vector<std::string> ROOM = {"..#..", ".g#..", "..###", "##..."};

TEST(Pixels, FillsReachAllThatIsConnectedAndNothingElse) {
  Image area = Drawn(ROOM), border = Drawn(ROOM), light = Drawn(ROOM);
  TextureExtension::FloodFillArea(area, 0, 0, RED);
  EXPECT_EQ(area.pixels, Drawn({"rr#..", "rg#..", "rr###", "##..."}).pixels) << "grey is another colour; corners don't connect";
  // Only INK stops this fill, so it also takes the grey pixel that stopped the one above.
  TextureExtension::FloodFillBorder(border, 0, 0, RED, INK);
  EXPECT_EQ(border.pixels, Drawn({"rr#..", "rr#..", "rr###", "##..."}).pixels);

  TextureExtension::Area filled;
  Image mask = TextureExtension::FloodFillBorderGrayScale(light, 4, 0, RED, 0.6f, filled);
  EXPECT_EQ(light.pixels, Drawn({"..#rr", ".g#rr", "..###", "##..."}).pixels);
  EXPECT_EQ(mask.At(3, 1), ~0u);
  EXPECT_EQ(mask.At(0, 0), 0u);
  // The bounds include their last column and row: columns 3 to 4, rows 0 to 1.
  EXPECT_TRUE(filled.left == 3 && filled.right == 4 && filled.top == 0 && filled.bottom == 1);
}

TEST(Pixels, NothingIsFilledFromOutsideFromTheBorderOrInTheSameColour) {
  // The picture is 5 by 4, so 5 and 4 are the first places outside; (2, 0) is ink, which is both
  // the border and the first fill's own colour.
  for (auto [x, y] : {std::pair(-1, 0), {0, -1}, {5, 0}, {0, 4}, {2, 0}}) {
    Image picture = Drawn(ROOM);
    TextureExtension::Area filled;
    TextureExtension::FloodFillArea(picture, x, y, INK);
    TextureExtension::FloodFillBorder(picture, x, y, RED, INK);
    TextureExtension::FloodFillBorderGrayScale(picture, x, y, RED, 0.6f, filled);
    EXPECT_EQ(picture.pixels, Drawn(ROOM).pixels) << x << ", " << y;
    EXPECT_TRUE(filled.IsEmpty());
  }
  Image picture = Drawn(ROOM);
  TextureExtension::FloodFillArea(picture, 0, 0, PAPER);
  EXPECT_EQ(picture.pixels, Drawn(ROOM).pixels);
}

TEST(Pixels, ScalesInEveryWay) {
  const Image halves = Drawn({"##..", "##.."});
  for (FilterMode mode : {FilterMode::Point, FilterMode::Bilinear, FilterMode::Trilinear}) {
    Image picture = halves;
    TextureScaler::Scale(picture, 2, 1, mode);
    // Each new pixel covers a 2 by 2 block of one colour, so all the filters must agree.
    EXPECT_EQ(picture.pixels, Drawn({"#."}).pixels) << int(mode);
  }
  Image corners = TextureExtension::ScaleTexture(halves, 2, 2);
  EXPECT_EQ(corners.At(0, 0), INK);
  // Halfway between 0 and 255 is 127.5, rounded up to 128.
  EXPECT_EQ(corners.At(1, 0) & 255, 128u) << "on the edge between the halves";
}

}  // namespace
