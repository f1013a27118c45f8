/*
 * Tests the way from drawings and settings to atlas files. The first tests call single steps
 * (BakeDrawing, BakeSettings, Pack) with text or sizes made on the spot. Those on BakeFoldersTest
 * run the whole Bake on a small content folder, change files between runs and look at the counts,
 * the faults and the index that was written. Runs within such a test build on each other, because
 * the output folder keeps a record of the run before.
 */
#include "bake/bake.h"
#include <gtest/gtest.h>
#include <fstream>
#include "bake/atlas.h"
#include "bake/drawing.h"
#include "bake/record.h"
#include "bake/settings.h"
#include "engine/data/files.h"
#include "engine/render/atlas_file.h"

namespace fs = std::filesystem;

namespace {

// The root is always 100 by 80, which the expected trims and pivots below rely on.
std::string Svg(const std::string& inside, const std::string& attributes = "") {
  return "<svg xmlns='http://www.w3.org/2000/svg' width='100' height='80' " + attributes + ">" + inside + "</svg>";
}

/// A content folder of its own for each test, baked into another.
class BakeFoldersTest : public testing::Test {
 protected:
  // Two folders of art make two atlases, and the scene is the one file beside them. The door has
  // its drawing inside a named group, so it is baked as the part "toys/door#leaf".
  BakeFoldersTest() {
    folders.content = root / "content";
    folders.output = root / "out";
    Write("art/toys/ball.svg", Svg("<circle cx='50' cy='40' r='20' fill='red'/>"));
    Write("art/toys/door.svg", Svg("<g id='leaf'><rect x='10' y='10' width='30' height='60' fill='blue'/></g>"));
    Write("art/hats/cap.svg", Svg("<rect width='50' height='50' fill='green'/>"));
    Write("scenes/Room.json", "{\"name\": \"Room\"}");
  }
  ~BakeFoldersTest() override { fs::remove_all(root); }

  void Write(const std::string& file, const std::string& text) { Files::Write((folders.content / file).string(), text); }
  // A table that can't be decoded becomes a fresh AtlasTable, so a test fails on comparing its
  // contents and doesn't stop at an absent value.
  AtlasTable Index() const {
    return AtlasTable::Decode(Files::Read((folders.output / "atlas/index").string()).value_or("")).value_or(AtlasTable{});
  }
  std::vector<std::string> Pictures() const {
    std::vector<std::string> paths;
    for (const AtlasPicture& picture : Index().pictures) paths.push_back(picture.path);
    return paths;
  }

  // The process number keeps test programs that run at the same time out of each other's folders.
  // Within one program the destructor clears the folder before the next test uses the same name.
  fs::path root = fs::temp_directory_path() / ("bake_test_" + std::to_string(getpid()));
  BakeFolders folders;
};

using Paths = std::vector<std::string>;

}  // namespace

TEST(Drawing, PartsKeepTheirPlace) {
  auto pictures = BakeDrawing("toys/door", Svg(R"(
      <defs><g id="unused"><rect width="9" height="9"/></g></defs>
      <g id="frame"><g id="inner"><rect x="20" y="10" width="40" height="30" fill="#f00"/></g></g>
      <g id="leaf" data-pivot="20 80"><rect x="90" y="70" width="30" height="30" fill="#00f" fill-opacity=".5"/></g>
      <g id="nothing"/>)", "data-pivot='50 60' data-border='1 2 3 4'"), 2);
  // Only groups directly under the root become parts: 'unused' in the defs and 'inner' within the
  // frame make no picture, while 'nothing' still has its entry.
  ASSERT_EQ(pictures.size(), 3u);

  const BakedPicture& frame = pictures[0];
  EXPECT_EQ(frame.path, "toys/door#frame");
  EXPECT_EQ(frame.size, Vec2(100, 80));
  // Trims are in units of the drawing. At scale 2 a pixel is half a unit, so 20 becomes 19.5 and
  // 40 wide becomes 41, which is 82 pixels.
  EXPECT_EQ(frame.trim, (Rect{19.5f, 9.5f, 41, 31}));   // one transparent pixel around it
  EXPECT_EQ(frame.width, 82);
  EXPECT_EQ(frame.pixels[0], 0u);
  EXPECT_EQ(frame.pixels[size_t(frame.width) + 1], 0xff0000ffu);
  // Pivots are shares of the whole drawing, counted from the bottom: 50 / 100 = .5 and 1 - 60 / 80
  // = .25. The leaf's own pivot of 20 80 goes before this one and gives .2 and 0.
  EXPECT_EQ(frame.pivot, Vec2(0.5f, 0.25f));
  EXPECT_EQ(frame.border, (std::array<float, 4>{1, 2, 3, 4}));

  const BakedPicture& leaf = pictures[1];
  // The rectangle would reach 120 by 110, but the drawing ends at 100 by 80, leaving 100 - 89.5 =
  // 10.5 and 80 - 69.5 = 10.5.
  EXPECT_EQ(leaf.trim, (Rect{89.5f, 69.5f, 10.5f, 10.5f}));   // cut off where the drawing ends
  EXPECT_EQ(leaf.pixels.back(), 0x80800000u);                 // premultiplied
  EXPECT_EQ(leaf.pivot, Vec2(0.2f, 0));

  EXPECT_EQ(pictures[2].width, 0);

  const auto umbrella = BakeDrawing("a", Svg("<g id='b'><rect x='-20' y='-30' width='40' height='40'/></g>", "overflow='visible'"), 1);
  // With visible overflow nothing is cut, so the trim may start below zero: -20 less the one
  // transparent pixel is -21.
  EXPECT_EQ(umbrella[0].trim, (Rect{-21, -31, 42, 42}));
}

TEST(Drawing, WholeAndTooLarge) {
  auto whole = BakeDrawing("a", Svg("<rect width='100' height='80'/>"), 1);
  ASSERT_EQ(whole.size(), 1u);
  EXPECT_EQ(whole[0].path, "a");

  // The whole picture comes after the parts. A scale of 1000 would make it 100000 pixels wide, so
  // the scale is lowered until the width is LARGEST_PICTURE, while the trim still says about 100
  // units.
  auto both = BakeDrawing("a", Svg("<g id='b'><rect width='9' height='9'/></g><rect width='100' height='80'/>", "data-whole='1' data-scale='1000'"), 1);
  ASSERT_EQ(both.size(), 2u);
  EXPECT_EQ(both[1].path, "a");
  EXPECT_EQ(both[1].width, LARGEST_PICTURE);
  EXPECT_NEAR(both[1].trim.width, 100, 0.1f);
}

TEST(Drawing, AColoringPageShowsWhatNoLaterPartHides) {
  const auto pictures = BakeDrawing("page", Svg(R"(
      <g id="sky"><rect width="100" height="80" fill="#fff"/></g><g id="sky_line"><rect y="38" width="100" height="4" fill="#f00"/></g>
      <g id="sun"><rect x="20" y="20" width="40" height="40" fill="#fff"/></g><g id="sun_line"><rect x="30" y="30" width="4" height="4" fill="#00f"/></g>)",
      "data-coloring='1'"), 1);
  ASSERT_EQ(pictures.size(), 3u);
  EXPECT_EQ(pictures[2].path, "page") << "as the album shows it";
  const BakedPicture &parts = pictures[0], &lines = pictures[1];
  EXPECT_EQ(parts.path, "page#parts");
  EXPECT_EQ(parts.trim, (Rect{0, 0, 100, 80}));
  // The map of parts has half the size of the drawing, and its low byte holds the number of the
  // part. (40, 40) is read at column 20 of row 20. Halving y before multiplying matters, or odd
  // rows would land in the middle of a line.
  const auto partAt = [&](int x, int y) { return parts.pixels[size_t(y / 2 * parts.width + x / 2)] & 255; };
  EXPECT_EQ(partAt(10, 40), 1u);
  // The sun is 2 and not 3, since the '_line' groups aren't counted as parts.
  EXPECT_EQ(partAt(40, 40), 2u);
  EXPECT_EQ(lines.path, "page#lines");
  // Unlike the parts, the lines are kept at full size.
  const auto lineAt = [&](int x, int y) { return lines.pixels[size_t(y * lines.width + x)]; };
  EXPECT_EQ(lineAt(10, 40), 0xff0000ffu);
  EXPECT_EQ(lineAt(40, 40), 0u) << "the sun lies over the sky's line";
  // Blue in the high colour byte: the sun's own line is drawn after the sun and so stays visible.
  EXPECT_EQ(lineAt(32, 32), 0xffff0000u);
}

TEST(Drawing, NamesWhatIsWrong) {
  const std::pair<std::string, std::string> cases[] = {
      {"<svg>\n <g id='a'>\n</svg>", ":3:"},
      {"", ":1:1"},
      {"<html/>", ""},
      {Svg("", "data-pivot='5'"), "data-pivot"},
      {Svg("", "data-border='1 2 three 4'"), "data-border"},
      {Svg("", "data-scale='0'"), "data-scale"},
      {Svg("<g id='a'/>", "data-coloring='1' data-scale='2'"), "coloring page"},
      {Svg("<place id='seat' x='1' y='1'/>\n<g id='seat'/>"), ":1: a second 'seat'"},
  };
  for (const auto& [svg, expected] : cases) {
    try {
      BakeDrawing("a", svg, 1);
      // Reached only when nothing was thrown. It doesn't end the test, so the other cases are
      // still tried.
      ADD_FAILURE() << "accepted: " << svg;
    } catch (const ContentFault& fault) {
      EXPECT_NE(std::string(fault.what()).find(expected), std::string::npos) << fault.what();
      // Messages start with a colon so that the path of the file can go straight before them, as
      // in "art/toys/ball.svg:2:".
      EXPECT_TRUE(std::string(fault.what()).starts_with(":")) << fault.what();
    }
  }
}

TEST(Settings, TheDeepestFolderCounts) {
  // The second word is the scale. The third shares out the atlases: 'one' for all that lies below
  // the folder, 'folders' for one to each folder directly in it, 'each' for one to each picture.
  // The line with the dot serves what no other line covers.
  auto settings = BakeSettings::Read("# a comment\n.  1.5  folders\ntoys 1 one\nrooms 2 folders\ntoys/small 3 each # more\n");
  const std::tuple<std::string, float, std::string> cases[] = {
      {"ball", 1.5f, "art"},           {"hats/red/cap", 1.5f, "hats"}, {"toys/big/car", 1, "toys"},
      {"toys/small/pin", 3, "toys/small/pin"}, {"rooms/bath/tub", 2, "rooms/bath"}, {"rooms/door", 2, "rooms"},
      {"toyshop/bell", 1.5f, "toyshop"},
  };
  for (const auto& [path, scale, atlas] : cases) {
    EXPECT_EQ(settings.For(path).scale, scale) << path;
    EXPECT_EQ(settings.For(path).atlas, atlas) << path;
  }
  EXPECT_THROW(BakeSettings::Read("toys 1 some"), ContentFault);
  EXPECT_THROW(BakeSettings::Read("toys each"), ContentFault);
}

TEST(Pack, PlacesAllWithoutOverlap) {
  // The edge cases come first: a picture without pixels, one of the largest size, and a long thin
  // one.
  std::vector<PixelSize> sizes{{0, 0}, {LARGEST_PICTURE, LARGEST_PICTURE}, {LARGEST_PICTURE, 3}};
  // Multiplying by large primes spreads the sizes without chance, so a failure comes back the same
  // on the next run. Widths run from 1 to 300, heights from 1 to 200.
  for (int i = 0; i < 600; ++i) sizes.push_back({1 + i * 7919 % 300, 1 + i * 104729 % 200});
  Packing packing = Pack(sizes);

  std::vector<std::vector<int>> used;   // by page: whose pixel it is
  for (PixelSize page : packing.pages) {
    EXPECT_LE(std::max(page.width, page.height), LARGEST_PAGE);
    used.emplace_back(size_t(page.width) * size_t(page.height), -1);
  }
  // A picture without pixels gets no place, so whoever reads the places must look for -1 before
  // using the page as an index.
  EXPECT_EQ(packing.places[0].page, -1);
  for (size_t i = 1; i < sizes.size(); ++i) {
    auto [page, left, top] = packing.places[i];
    ASSERT_GE(page, 0) << i;
    PixelSize size = packing.pages[size_t(page)];
    ASSERT_TRUE(left >= MARGIN && top >= MARGIN && left + sizes[i].width + MARGIN <= size.width && top + sizes[i].height + MARGIN <= size.height) << i;
    // The margins are claimed along with the picture, so two neighbours may not share even a
    // margin pixel and lie at least 2 * MARGIN apart.
    for (int y = top - MARGIN; y < top + sizes[i].height + MARGIN; ++y)
      for (int x = left - MARGIN; x < left + sizes[i].width + MARGIN; ++x) {
        int& owner = used[size_t(page)][size_t(y) * size_t(size.width) + size_t(x)];
        ASSERT_EQ(owner, -1) << i;
        owner = int(i);
      }
  }
  EXPECT_LE(packing.pages.size(), 6u);
  EXPECT_EQ(Pack(std::vector<PixelSize>{{20, 20}}).pages[0].width, 64);
}

TEST_F(BakeFoldersTest, BakesOnlyWhatChanged) {
  BakeResult first = Bake(folders);
  EXPECT_TRUE(first.faults.empty());
  EXPECT_EQ(first.atlases, 2);
  EXPECT_EQ(first.files, 1);
  EXPECT_EQ(Pictures(), (Paths{"hats/cap", "toys/ball", "toys/door#leaf"}));

  BakeResult again = Bake(folders);
  EXPECT_EQ(again.atlases + again.files, 0);

  Write("art/toys/ball.svg", Svg("<circle cx='50' cy='40' r='30' fill='red'/>"));
  // Only the atlas of toys is made again, yet the index must still list the cap from the atlas
  // that was left alone.
  EXPECT_EQ(Bake(folders).atlases, 1);
  EXPECT_EQ(Pictures().size(), 3u);

  fs::remove(folders.content / "art/hats/cap.svg");
  fs::remove(folders.content / "scenes/Room.json");
  // The cap was the only picture in hats, so there is nothing to bake: the atlas file goes and its
  // entry leaves the index.
  EXPECT_EQ(Bake(folders).atlases, 0);
  EXPECT_EQ(Pictures(), (Paths{"toys/ball", "toys/door#leaf"}));
  EXPECT_FALSE(fs::exists(folders.output / "atlas/hats.atlas"));
  EXPECT_FALSE(fs::exists(folders.output / "scenes/Room.json"));
}

TEST_F(BakeFoldersTest, ARunCutShortForgetsNoFile) {
  Bake(folders);
  // Puts the record in the state of a run that didn't finish. Both atlases must then be baked
  // again, but the record must still know which files it wrote, or Room.json would stay in the
  // output after its source is gone.
  BakeRecord(folders.output).Unsettle();
  fs::remove(folders.content / "scenes/Room.json");
  EXPECT_EQ(Bake(folders).atlases, 2) << "nothing counts as fresh";
  EXPECT_FALSE(fs::exists(folders.output / "scenes/Room.json"));
  // The full run has settled the record, so this one finds both atlases fresh.
  EXPECT_EQ(Bake(folders).atlases, 0);
}

TEST_F(BakeFoldersTest, DamagedFilesAreNamedUntilMended) {
  Write("art/toys/ball.svg", "<svg>\n<circle");
  Write("scenes/Room.json", "{\"name\":\n \"Room\",, }");
  // The second run changes nothing and must name both faults again: a damaged file may not count
  // as done just because it is the same as before.
  for (int run = 0; run < 2; ++run) {
    BakeResult result = Bake(folders);
    ASSERT_EQ(result.faults.size(), 2u) << run;
    EXPECT_NE(result.faults[0].find("art/toys/ball.svg:2:"), std::string::npos) << result.faults[0];
    EXPECT_NE(result.faults[1].find("scenes/Room.json"), std::string::npos) << result.faults[1];
    EXPECT_EQ(Pictures(), (Paths{"hats/cap", "toys/ball", "toys/door#leaf"}));   // with a stand-in
  }
  Write("art/toys/ball.svg", Svg("<circle r='30'/>"));
  Write("scenes/Room.json", "{}");
  EXPECT_TRUE(Bake(folders).faults.empty());

  // The scale is written with a comma, which isn't accepted as a number. Without settings the
  // right scales aren't known, so baking stops before any atlas.
  Write("art/bake.txt", "toys 0,5 each");
  const BakeResult result = Bake(folders);
  EXPECT_EQ(result.faults.size(), 1u);
  EXPECT_EQ(result.atlases, 0) << "nothing is baked by other scales";
}

TEST_F(BakeFoldersTest, PagesHoldThePictures) {
  Bake(folders);
  AtlasTable index = Index();
  ASSERT_EQ(index.pictures.size(), 3u);
  // The index is ordered by path, so hats/cap comes first.
  const AtlasPicture& cap = index.pictures[0];
  const AtlasPage& page = index.pages[cap.page];
  EXPECT_EQ(page.atlas, "hats");
  std::string file = Files::Read((folders.output / "atlas/hats.atlas").string()).value();
  std::vector<uint32_t> pixels(size_t(page.width) * page.height);
  // An atlas file may hold several pages; offset and length cut out the packed pixels of this one.
  ASSERT_TRUE(UnpackPixels(std::string_view(file).substr(page.offset, page.length), pixels.data(), pixels.size()));
  // The first two values of uv are the picture's left and top on the page in pixels, the third its
  // width. Coordinates below 0 or from the width on therefore read the margin.
  auto at = [&](float x, float y) { return pixels[size_t(cap.uv[1] + y) * page.width + size_t(cap.uv[0] + x)]; };
  EXPECT_EQ(at(0, 0), 0xff008000u);
  EXPECT_EQ(at(-2, -2), 0xff008000u);                       // the edge goes on into the margin
  EXPECT_EQ(at(cap.uv[2], 5), 0u);                          // the transparent pixel right of it, too
}
