/*
 * Checks how text drawings are expanded: palette values are filled in, outline widths worked out,
 * shading added, faults located and named places read. Most cases go through ExpandDrawing with
 * the small palette made here, and the shading test also bakes the result to look at real pixels.
 */
#include "bake/art_text.h"
#include <gtest/gtest.h>
#include "bake/drawing.h"

namespace {

ArtValues Palette() {
  ArtValues palette = ReadPalette("/nowhere");
  ReadArtValues("@pink #ff0000\n@pink_shade #aa0000\n@dot <circle class=\"line\" r=\"9\"/>", palette);
  return palette;
}

// Returns the fault's text so that a test can compare the line number and the wording in one go.
std::string FaultOf(const std::string& svg) {
  try {
    ExpandDrawing(Palette(), "toys/ball", svg);
  } catch (const ContentFault& fault) {
    return fault.what();
  }
  return "";
}

}  // namespace

TEST(ArtText, OutlinesKeepTheirWidthAtAnySize) {
  // A 'line' outline is 3.2 wide as seen, so the written width is 3.2 divided by the scales around
  // it: .5 shown and .5 in the group give 3.2 / .25 = 12.8, and the matrix, a quarter turn at
  // twice the size, gives 1.6. The fourth case has its scaled group closed before the path, so
  // that scale must no longer count. A tube gets an outline on both sides: 10 + 2 * 3.2 = 16.4.
  const std::pair<std::string, std::string> cases[] = {
      {"<svg a='{{pink}}'><path class='line' d='M0'/></svg>", "stroke-width=\"3.2\""},
      {"<svg data-shown='.5'><g transform='translate(3,4) scale(.5)'>{{dot}}</g></svg>", "stroke-width=\"12.8\""},
      {"<svg><g transform='matrix(0 2 -2 0 5 5)'><g/>{{dot}}</g></svg>", "stroke-width=\"1.6\""},
      {"<svg>{{pink}}<g transform='scale(2)'><g/></g><path class='fine' d='M0'/></svg>", "stroke-width=\"2.2\""},
      {"<svg data-interface='1'>{{dot}}</svg>", "stroke-width=\"6\""},
      {"<svg>{{pink}}<path class='tube' d='M0' stroke='red' stroke-width='10'/></svg>", "stroke-width=\"16.4\""},
  };
  for (const auto& [svg, expected] : cases) EXPECT_NE(ExpandDrawing(Palette(), "toys/ball", svg).find(expected), std::string::npos) << ExpandDrawing(Palette(), "toys/ball", svg);
}

TEST(ArtText, ShadedShapesAreDarkerAwayFromTheLight) {
  const std::string svg = "<svg xmlns='http://www.w3.org/2000/svg' width='50' height='50'><g id='a' fill='{{pink}}'>"
                          "<rect class='line shaded' x='10' y='10' width='30' height='30'/></g></svg>";
  const BakedPicture picture = BakeDrawing("a", ExpandDrawing(Palette(), "toys/ball", svg), 1)[0];
  // Pixels cover only the trimmed part, so its corner is taken off first; at scale 1 a unit is a
  // pixel.
  auto at = [&](float x, float y) { return picture.pixels[size_t(y - picture.trim.y) * size_t(picture.width) + size_t(x - picture.trim.x)]; };
  // Colours are stored as alpha, blue, green, red from the high byte down: this is #ff0000, the
  // next is #aa0000 from pink_shade, and the last is the outline #6b2d4a.
  EXPECT_EQ(at(25, 25), 0xff0000ffu);
  EXPECT_EQ(at(37, 37), 0xff0000aau);
  EXPECT_EQ(at(10, 25), 0xff4a2d6bu);
}

TEST(ArtText, SlipsAreNamedWithTheirLine) {
  EXPECT_EQ(FaultOf("<svg>\n{{pnik}}</svg>"), ":2: no value named pnik");
  EXPECT_TRUE(FaultOf("<svg>{{pink}}\n\n<g stroke='#6b2d4a' stroke-width='4'/></svg>").starts_with(":3: an outline of its own width"));
  EXPECT_TRUE(FaultOf("<svg>{{pink}}\n<path class='line shaded' fill='#123456'/></svg>").starts_with(":2: a shaded shape"));
}

TEST(ArtText, PlacesAndPivotsAreFoundByName) {
  const Json places = PlacesOf("<svg xmlns='http://www.w3.org/2000/svg' width='100' height='60'><place id='seat' x='5' y='6.5'/>"
                               "<g id='mat' data-pivot='7 8'/></svg>");
  // 30 is half the height of 60: the drawing's own pivot is its middle unless it says otherwise.
  EXPECT_EQ(places[""][1].Float(), 30);
  EXPECT_EQ(places["seat"][1].Float(), 6.5f);
  EXPECT_EQ(places["mat"][0].Float(), 7);
  EXPECT_THROW(PlacesOf("<svg width='9' height='9'><place id='seat' x='5'/></svg>"), ContentFault);
}
