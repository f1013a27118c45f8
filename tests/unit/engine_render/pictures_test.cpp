/*
 * Checks how pictures get from packed atlas files to the screen: the packing of pixels, the
 * sharing out of room on texture layers, pages that go with their pictures, and what the renderer
 * then draws. LayerPlan and PackPixels are tried alone, while the other tests draw small scenes
 * through DrawingTest and read pixels back. PicturesTest adds an atlas on disk, written before
 * Textures is pointed at its folder. The layer tests compare Renderer::LastFrame().layers from one
 * frame to another, so their order of showing, drawing and hiding is part of what they check.
 */
#include <filesystem>
#include <fstream>
#include "engine/render/atlas_file.h"
#include "engine/render/cut_texture.h"
#include "engine/render/layer_plan.h"
#include "engine/render/render_target.h"
#include "engine/render/textures.h"
#include "tests/unit/engine_render/scene_fixture.h"
#include "tests/unit/quiet_log.h"

TEST(LayerPlan, PlacesNeverOverlapAndAreUsedAgain) {
  LayerPlan plan;
  std::vector<uint8_t> taken(size_t(8) * 2048 * 1088);
  struct Held { LayerPlan::Place place; int width, height; };
  std::vector<Held> held;
  // Marks a place as taken (1) or free (0) and fails where it is so already, which is how an
  // overlap shows. One pixel in 64 each way is enough where corners lie on multiples of 64, as
  // rectangles that overlap then share a sampled one. ASSERT_NE leaves just this lambda, so the
  // loop below has to ask HasFatalFailure.
  auto fill = [&](const Held& one, uint8_t now) {
    for (int y = 0; y < one.height; y += 64)
      for (int x = 0; x < one.width; x += 64) {
        uint8_t& cell = taken[(size_t(one.place.layer) * 1088 + one.place.y + y) * 2048 + one.place.x + x];
        ASSERT_NE(cell, now);
        cell = now;
      }
  };
  // A fixed seed gives the same sizes in each run. The product wraps round at 32 bits and the
  // shift leaves 0 to 65535, so next(900) gives 0 to 899.
  uint32_t seed = 1;
  auto next = [&](int end) { return int((seed = seed * 1664525 + 1013904223) >> 16) % end; };
  for (int i = 0; i < 3000; ++i) {
    // At most 13 places are held at once. After that one goes for each that comes, so 3000 rounds
    // fit into 8 layers only if freed room is used again.
    if (held.size() > 12) {
      const size_t gone = size_t(next(int(held.size())));
      fill(held[gone], 0);
      plan.Free(held[gone].place, held[gone].width, held[gone].height);
      held.erase(held.begin() + gone);
    }
    const int width = 1 + next(900), height = 1 + next(900);
    held.push_back({plan.Take(width, height), width, height});
    fill(held.back(), 1);
    if (HasFatalFailure()) return;
  }
  EXPECT_LE(plan.LayerCount(), 8);
  // Uses up the whole layers that are still free, so that the next request has to fail. The loop
  // ends because TryTake adds no layer of its own.
  while (plan.TryTake(2048, 1088)) {}
  const int layers = plan.LayerCount();
  EXPECT_FALSE(plan.TryTake(2048, 1088)) << "none is added";
  EXPECT_EQ(plan.LayerCount(), layers);
}

TEST(AtlasFile, PixelsAreUnpackedAsTheyWere) {
  // No pixels, a single one, one run, no runs at all, a mixture, and a run of 1000.
  const std::vector<uint32_t> cases[] = {{}, {7}, {7, 7, 7, 7}, {1, 2, 3}, {1, 1, 2, 2, 2, 2, 3, 4, 4, 4}, std::vector<uint32_t>(1000, 5)};
  for (const std::vector<uint32_t>& pixels : cases) {
    const std::string packed = PackPixels(pixels.data(), pixels.size());
    std::vector<uint32_t> back(pixels.size());
    EXPECT_TRUE(UnpackPixels(packed, back.data(), back.size()));
    EXPECT_EQ(back, pixels);
    // Nothing can be cut from an empty string, and for no pixels pixels.size() - 1 would wrap
    // round to the largest size_t.
    if (packed.empty()) continue;
    std::vector<uint32_t> smaller(pixels.size() - 1);
    EXPECT_FALSE(UnpackPixels(packed, smaller.data(), smaller.size())) << "never beyond the end";
    EXPECT_FALSE(UnpackPixels(packed.substr(0, packed.size() - 1), back.data(), back.size()));
  }
}

/// An atlas of two pages: "toys/ball", trimmed to the right half of its drawing, and "toys/box" alone on the second.
class PicturesTest : public DrawingTest {
 protected:
  void SetUp() override {
    DrawingTest::SetUp();
    std::filesystem::remove_all(folder);
    std::filesystem::create_directories(folder);
    AtlasTable table;
    std::string file;
    for (uint32_t color : {RED, GREEN}) {
      const std::vector<uint32_t> pixels(128 * 64, color);
      const std::string packed = PackPixels(pixels.data(), pixels.size());
      // The page starts where the file ends so far, so its offset must be taken before the packed
      // pixels are appended.
      table.pages.push_back({"toys", 128, 64, file.size(), packed.size()});
      file += packed;
    }
    // The drawing is 100 x 100, of which the area from x = 50 is kept. Its 50 x 100 pixels lie on
    // the page as 25 x 50, so at half their size.
    table.pictures.push_back({"toys/ball", 0, true, {10, 2, 25, 50}, {100, 100}, {50, 0, 50, 100}, {0.5f, 0.5f}});
    table.pictures.push_back({"toys/box", 1, true, {0, 0, 128, 64}, {100, 100}, {0, 0, 100, 100}, {0.5f, 0}});
    Write("toys.atlas", file + table.Encode());
    Write("index", table.Encode());
    Textures::SetFolder(folder);
  }
  void TearDown() override {
    // The stage goes first, so that no sprite still holds a picture when the assets are cleared.
    DrawingTest::TearDown();
    Assets::Clear();
    Textures::SetFolder("");
    std::filesystem::remove_all(folder);
  }
  void Write(const std::string& name, const std::string& content) { std::ofstream(folder + "/" + name, std::ios::binary) << content; }
  // The process number keeps test runs that go on side by side out of each other's files.
  const std::string folder = (std::filesystem::temp_directory_path() / ("pictures_test_" + std::to_string(getpid()))).string();
};

TEST_F(PicturesTest, ATrimmedPictureStaysInItsPlace) {
  const PictureAsset ball("toys/ball");
  SpriteRenderer* sprite = Show(ball, {0, 0});
  Frame();
  // The ball covers columns 45 to 54 of the screen. This reads column 48, in the half that was
  // trimmed away, so the black background is seen.
  EXPECT_EQ(At(-0.2f, 0.3f), 0u);
  EXPECT_EQ(At(0.2f, 0.3f), 0xff0000u);
  sprite->flipX = true;
  Frame();
  EXPECT_EQ(At(-0.2f, 0.3f), 0xff0000u);
  EXPECT_EQ(At(0.2f, 0.3f), 0u);
  const Image whole = ball->ToImage();
  EXPECT_EQ(whole.width, 50) << "baked at half its size";
  EXPECT_EQ(whole.At(24, 10), 0u);
  EXPECT_EQ(whole.At(25, 10), RED);
  // At 100 pixels to a unit and with the pivot in the middle, the kept half runs from x = 0 to
  // 0.5.
  const std::vector<Vec2> outline = ball->Outline(), corners{{0, -0.5f}, {0.5f, -0.5f}, {0.5f, 0.5f}, {0, 0.5f}};
  ASSERT_EQ(outline.size(), corners.size());
  for (size_t i = 0; i < corners.size(); ++i) EXPECT_LT(Distance(outline[i], corners[i]), 1e-6f);      // ARM rounds otherwise
}

TEST_F(PicturesTest, PagesComeAndGoWithTheirPictures) {
  EXPECT_EQ(Textures::List("toys/"), (std::vector<std::string>{"toys/ball", "toys/box"}));
  PictureAsset box("toys/box");
  // A weak pointer watches the page without keeping it alive.
  const std::weak_ptr<Texture> page = box->texture;
  SpriteRenderer* sprite = Show(box, {0, 0});
  Frame();
  EXPECT_EQ(At(0, 0.5f), 0x00ff00u);
  sprite->sprite = box = nullptr;
  Assets::ReleaseUnused();
  EXPECT_TRUE(page.expired()) << "nobody holds the box";
  EXPECT_TRUE(Picture::Exists("toys/ball"));
}

/// Red above green, in pieces of 512 pixels. The second square of the mesh lies on the first, though its piece comes before.
TEST_F(DrawingTest, CutMeshesKeepTheirOrder) {
  std::vector<std::shared_ptr<CardTexture>> pieces;
  for (uint32_t color : {RED, GREEN})
    pieces.push_back(std::static_pointer_cast<CardTexture>(Texture::FromImage(Image(512, 512, color))));
  const CutTexture cut(504, 1008, pieces);
  RenderTarget target(20, 20);
  ASSERT_TRUE(target.Draw([&](Painter& painter) {
    std::vector<Vertex> points;
    std::vector<uint16_t> triangles;
    auto square = [&](float from, float to, float top, float bottom) {
      // points.size() is the number of the square's first corner, so the triangles must be added
      // before the points: the second square gets 4 to 7.
      for (uint16_t corner : {0, 1, 2, 0, 2, 3}) triangles.push_back(uint16_t(points.size() + corner));
      points.insert(points.end(), {{{from, from}, {0, bottom}}, {{to, from}, {1, bottom}}, {{to, to}, {1, top}}, {{from, to}, {0, top}}});
    };
    square(0, 20, 0, 1);
    square(5, 15, 0.1f, 0.4f);
    painter.Mesh(&cut, points, triangles);
  }));
  const Image drawn = target.Read();
  EXPECT_EQ(drawn.At(2, 4), RED);
  EXPECT_EQ(drawn.At(2, 17), GREEN);
  // Row 13 of 20 lies at 0.65 of the height, where the first square is green. Red can come from
  // the second square only.
  EXPECT_EQ(drawn.At(10, 13), RED) << "the later square covers the earlier one";
}

/// A row of large pictures, of which the camera sees two at most.
TEST_F(DrawingTest, TheCardHoldsOnlyWhatIsSeen) {
  constexpr int COUNT = 60;
  // The number of the picture is in its red byte, at most 59 * 4 = 236, so a pixel tells which
  // picture was drawn.
  for (int i = 0; i < COUNT; ++i) Show(Plain(0xff000000u | uint32_t(i * 4), 1000, 1000), {float(i) * 10, 0});
  int layers = 0;
  for (int way : {1, -1})
    for (int step = 0; step <= (COUNT - 1) * 10; ++step) {
      const int at = way > 0 ? step : (COUNT - 1) * 10 - step;
      camera->SetPosition({float(at), 0, -10});
      EXPECT_TRUE(Renderer::DrawFrame());
      layers = std::max(layers, Renderer::LastFrame().layers);
      // Pixels are read at every fifth picture, with the camera on its middle: at 50 it is picture
      // 5, whose red is 20.
      if (step % 50) continue;
      image = Renderer::ReadPixels();
      EXPECT_EQ(At(0, 0), uint32_t(at / 10 * 4) << 16) << at;
    }
  EXPECT_LE(layers, 8) << "of the 30 that hold all of them";
}

/// New memory takes longer than all else in a frame, and goes again soon.
TEST_F(DrawingTest, WhatNoLongerFitsGetsOnlyTheRoomItNeeds) {
  // 1000 pixels are 10 units, and 100 after scaling, so each covers the screen. Being half clear,
  // none hides those behind it, and all are needed at once.
  const auto showLarge = [&] { Show(Plain(0x800000ff, 1000, 1000), {0, 0})->Object()->SetLocalScale(10); };
  showLarge();
  EXPECT_TRUE(Renderer::DrawFrame());
  const int layers = Renderer::LastFrame().layers;
  for (int i = 0; i < 2 * layers; ++i) showLarge();        // two fit on each
  EXPECT_TRUE(Renderer::DrawFrame());
  // With 4 layers there would be 1 + 8 pictures, one more than fit, and a single further layer is
  // enough for it.
  EXPECT_EQ(Renderer::LastFrame().layers, layers + 1);
}

/// In a quick swipe every frame needs other pictures.
TEST_F(DrawingTest, WhatComesIntoViewTakesTheRoomOfWhatJustLeft) {
  const auto showLarge = [&] {
    SpriteRenderer* sprite = Show(Plain(0x800000ff, 1000, 1000), {0, 0});
    sprite->Object()->SetLocalScale(10);
    return sprite;
  };
  SpriteRenderer* last = showLarge();
  EXPECT_TRUE(Renderer::DrawFrame());
  const int layers = Renderer::LastFrame().layers;
  // Counting from 1 includes the picture shown above, so the layers are exactly full and a
  // newcomer fits only where another left.
  for (int i = 1; i < 2 * layers; ++i) last = showLarge();       // two fit on each
  EXPECT_TRUE(Renderer::DrawFrame());
  last->SetEnabled(false);
  showLarge();
  EXPECT_TRUE(Renderer::DrawFrame());
  EXPECT_EQ(Renderer::LastFrame().layers, layers);
}

/// However small the masks were that were drawn last.
TEST_F(DrawingTest, WhatMovesToTheOthersMovesAsAWhole) {
  const auto showLarge = [&](uint32_t color) {
    SpriteRenderer* sprite = Show(Plain(color, 1000, 1000), {0, 0});
    sprite->Object()->SetLocalScale(10);
    return sprite;
  };
  std::vector<SpriteRenderer*> others{showLarge(0x800000ff)};
  Frame();
  // No frame is drawn in this loop, so the layer count in its condition stands still. With the
  // blue one there are two pictures more than fit.
  for (int i = 0; i < 2 * Renderer::LastFrame().layers; ++i) others.push_back(showLarge(0x800000ff));
  showLarge(BLUE);
  Frame();
  for (SpriteRenderer* other : others) other->SetEnabled(false);
  ASSERT_TRUE(RenderTarget(10, 10).Draw(*camera));
  // The picture has to be right in each of these frames, not just in the last.
  for (int i = 0; i < 4; ++i) {
    Frame();
    EXPECT_EQ(At(0, 0), 0x0000ffu);
  }
}

TEST_F(PicturesTest, WhatIsMissingOrDamagedIsShownAsSuch) {
  QuietLog quiet;
  // The index was written apart from the atlas, so the box is still listed while the bytes of its
  // page are gone.
  Write("toys.atlas", "short");
  Show(PictureAsset("toys/box"), {-2, 0});
  Show(PictureAsset("toys/none"), {2, 0});
  Frame();
  EXPECT_NE(At(-2, 0.5f), 0u);
  EXPECT_NE(At(2, 0), 0u);
  Write("index", "no index");
  // Setting the folder again makes the damaged index count.
  Textures::SetFolder(folder);
  EXPECT_FALSE(Picture::Exists("toys/ball"));
}
