/*
 * Draws small scenes into an offscreen picture and compares single pixels with the colours
 * expected there. Show and Plain put one-coloured sprites before the fixture's camera, Frame
 * draws, and At reads the result of the latest Frame, so a change shows only after another Frame.
 * The picture is 100 pixels wide for a view of 10 units: At counts from its middle, ten pixels to
 * the unit, whatever the camera does. Picture pixels hold red in the lowest byte, while At returns
 * it in the highest. Some tests also read the renderer's counters, to see that hidden things were
 * left out.
 */
#include "engine/render/gradient_quad.h"
#include "engine/render/mesh_renderer.h"
#include "engine/render/paint_surface.h"
#include "engine/render/render_target.h"
#include "engine/render/sprite_mask.h"
#include "tests/unit/engine_render/scene_fixture.h"
#include "tests/unit/quiet_log.h"

TEST_F(DrawingTest, DrawsByOrderThenDepthThenPlaceInTheScene) {
  SpriteRenderer* red = Show(Plain(RED), {0, 0, 0});
  SpriteRenderer* green = Show(Plain(GREEN), {0, 0, 0});
  SpriteRenderer* blue = Show(Plain(BLUE), {0, 0, 5});
  // Draws afresh on every call, so each check below sees the change made just before it.
  auto front = [&] { Frame(); return At(0, 0); };
  EXPECT_EQ(front(), 0x00ff00u) << "equal depth: the later one is on top";
  green->Object()->SetAsFirstSibling();
  EXPECT_EQ(front(), 0xff0000u);
  blue->SetPosition({0, 0, -0.001f});
  EXPECT_EQ(front(), 0x0000ffu) << "nearer";
  green->sortingOrder = 1;
  EXPECT_EQ(front(), 0x00ff00u) << "the sorting order comes first";
  green->Object()->SetActive(false);
  blue->SetEnabled(false);
  EXPECT_EQ(front(), 0xff0000u);
  red->Object()->DestroyNow();
  EXPECT_EQ(front(), 0x000000u);
}

TEST_F(DrawingTest, TintsLightDarkAndAdditive) {
  const Picture grey = *Plain(0xff808080);
  const Picture halfRed = *Plain(0x800000ff);
  int overlay = Renderer::AddOverlay(0, [&](Painter& painter) {
    auto at = [&](float x, const Picture& picture, const Tint& tint) { painter.Stretch(picture, {x, 0, 20, 100}, {}, tint); };
    // The tint multiplies channel by channel: 0x80 by 1, 0.5 and 0 gives 0x804000.
    at(0, grey, {{1, 0.5f, 0, 1}});
    at(20, grey, {Color::WHITE, {1, 0, 0, 1}});                  // black becomes red, white stays
    at(40, halfRed, {});
    // Blue lies under the last strip and beyond it, so that At(4, 0) shows it bare and At(2, 0)
    // with the addition.
    painter.Fill({60, 0, 40, 100}, {}, {0, 0, 1, 1}, {0, 0, 1, 1});
    // The additive tint adds half of the grey, 0x40, to each channel. Blue is full already and
    // stays at 0xff, hence 0x4040ff.
    at(60, grey, {{1, 1, 1, 0.5f}, Color::BLACK, true});
  });
  Frame();
  EXPECT_EQ(At(-4, 0), 0x804000u);
  EXPECT_NEAR(int(At(-2, 0) >> 16), 0xff, 2);
  EXPECT_EQ(At(-2, 0) & 0xffff, 0x8080u);
  EXPECT_EQ(At(0, 0), 0x800000u);
  EXPECT_EQ(At(2, 0), 0x4040ffu);
  EXPECT_EQ(At(4, 0), 0x0000ffu);
  Renderer::RemoveOverlay(overlay);
}

TEST_F(DrawingTest, ClipsAndMasksCutWhatLiesWithin) {
  Image half(100, 100, WHITE);                                    // its right half is transparent
  for (int y = 0; y < 100; ++y)
    for (int x = 50; x < 100; ++x) half.At(x, y) = 0;
  const PictureAsset halfPicture(Picture::FromTexture(Texture::FromImage(half)));

  // The sprite is a child of the mask's object and 2 x 2 units large, so it would reach one unit
  // to each side if the mask didn't cut it.
  auto masked = [&](Vec3 position, auto setUp) {
    SceneObject* holder = SceneObject::Create("Mask");
    holder->SetPosition(position);
    SpriteMask* mask = holder->Add<SpriteMask>();
    setUp(*mask);
    SpriteRenderer* sprite = Show(Plain(RED, 200, 200), position, holder);
    return sprite;
  };
  masked({-3, 3}, [](SpriteMask&) {});                            // a unit square of a 2 x 2 sprite
  // Turned by 45 degrees, the unit square reaches 0.71 up and sideways, so a point 0.6 above its
  // middle is inside. The point (0.5, 0.5) from the middle was its corner before the turn and is
  // now outside.
  masked({3, 3}, [](SpriteMask& mask) { mask.Object()->SetLocalAngle(45); });
  masked({-3, -3}, [&](SpriteMask& mask) { mask.sprite = halfPicture; });
  // An outside mask hides what its opaque pixels cover. The transparent right half and everything
  // beyond the square, such as the point 0.8 to the right, stay visible.
  masked({0, -3}, [&](SpriteMask& mask) { mask.sprite = halfPicture; mask.outside = true; });
  SpriteRenderer* outer = masked({3, -3}, [&](SpriteMask& mask) { mask.sprite = halfPicture; });
  // The inner mask hangs on the outer mask's object, and the green sprite on the inner one, so
  // green is cut by both. Red is a sibling of the inner mask and cut by the outer one alone, which
  // is why it still shows in the upper left.
  SpriteMask* inner = SceneObject::Create("Inner", outer->Object()->Parent())->Add<SpriteMask>();
  inner->sprite = halfPicture;
  inner->Object()->SetLocalAngle(90);                             // what is left is the lower half of the left half
  Show(Plain(GREEN, 200, 200), {3, -3}, inner->Object());
  Show(Plain(BLUE, 20, 20), {4.5f, -3});                          // free of masks, drawn after them
  Frame();

  EXPECT_EQ(At(-3, 3), 0xff0000u);
  EXPECT_EQ(At(-2.6f, 3), 0xff0000u);
  EXPECT_EQ(At(-2.3f, 3), 0u);
  EXPECT_EQ(At(3, 3.6f), 0xff0000u) << "a turned square reaches higher";
  EXPECT_EQ(At(3.5f, 3.5f), 0u);
  EXPECT_EQ(At(-3.2f, -3), 0xff0000u);
  EXPECT_EQ(At(-2.8f, -3), 0u);
  EXPECT_EQ(At(-0.2f, -3), 0u);
  EXPECT_EQ(At(0.2f, -3), 0xff0000u);
  EXPECT_EQ(At(0.8f, -3), 0xff0000u);
  EXPECT_EQ(At(2.8f, -2.8f), 0xff0000u);
  EXPECT_EQ(At(2.8f, -3.3f), 0x00ff00u);
  EXPECT_EQ(At(3.2f, -3.3f), 0u);
  EXPECT_EQ(At(4.5f, -3), 0x0000ffu);
}

TEST_F(DrawingTest, NinePartsKeepTheirEdges) {
  Image frame(30, 30, GREEN);
  for (int i = 0; i < 30; ++i)
    for (int edge = 0; edge < 10; ++edge) frame.At(edge, i) = frame.At(29 - edge, i) = frame.At(i, edge) = frame.At(i, 29 - edge) = RED;
  auto picture = std::make_shared<Picture>(*Picture::FromTexture(Texture::FromImage(frame)));
  // Ten pixels on each side match the red rim of the 30 x 30 picture; the green middle is what
  // stretches.
  picture->border = {10, 10, 10, 10};
  SpriteRenderer* sprite = Show(PictureAsset(std::shared_ptr<const Picture>(picture)), {0, 0});
  camera->orthographicSize = 0.5f;                                // a unit is 100 pixels: 10 units hold one picture pixel each
  sprite->size = {80, 40};
  Frame();
  // The sprite is 80 x 40 pixels on the screen. The rim keeps its 10 pixels: x = -35 lies in it
  // and -20 doesn't. Stretched as a whole, the picture would have a rim almost 27 pixels wide, and
  // -20 would be red.
  EXPECT_EQ(At(-3.5f, 0), 0xff0000u);
  EXPECT_EQ(At(-2, 0), 0x00ff00u);
  EXPECT_EQ(At(0, 1.5f), 0xff0000u);
  EXPECT_EQ(At(0, 0.4f), 0x00ff00u);
  sprite->tiled = true;
  Frame();
  // Tiles of 30 pixels start at the lower left corner, at x = -40. The right rim of the first and
  // the left rim of the second fill -20 to 0, so the point at -10 is red, where the stretched
  // middle was green before.
  EXPECT_EQ(At(-1.0f, 0.5f), 0xff0000u) << "where two tiles meet";
  EXPECT_EQ(At(-2.5f, -0.5f), 0x00ff00u);
}

TEST_F(DrawingTest, CamerasShowTheirLayersOneOverTheOther) {
  Show(Plain(RED), {0, 0});
  SpriteRenderer* popup = Show(Plain(GREEN), {100, 0});
  popup->Object()->layer = 5;
  camera->layers = 1;
  Camera* second = SceneObject::Create("Second")->Add<Camera>();
  // The popup's middle is half a unit to the right of this camera, so it fills 0 to 1 on the
  // screen. Red at -0.2 shows that the second camera doesn't wipe away what the first one drew.
  second->SetPosition({99.5f, 0, -1});
  second->layers = 1 << 5;
  second->order = 1;
  Frame();
  EXPECT_EQ(At(-0.2f, 0), 0xff0000u);
  EXPECT_EQ(At(0.2f, 0), 0x00ff00u);
  EXPECT_TRUE(popup->IsVisible());
  second->SetEnabled(false);
  // No frame is drawn in between: visibility follows the camera at once.
  EXPECT_FALSE(popup->IsVisible());
}

TEST_F(DrawingTest, PointsGoToTheScreenAndBack) {
  // The conversions depend on the size of the screen, here twice as wide as high.
  Renderer::BeginFrame(200, 100);
  // A field of view of zero stands for the orthographic camera, so both kinds go through the same
  // round trip. Points at different depths matter for perspective, which is why the way back is
  // given the z.
  for (float fieldOfView : {0.0f, 60.0f}) {
    camera->fieldOfView = fieldOfView;
    camera->SetPosition({3, 1, -10});
    for (Vec3 point : {Vec3(3, 1, 0), Vec3(-2, 4, 0), Vec3(5, -1, 7)}) {
      const Vec3 back = camera->ToWorld(camera->ToScreen(point), point.z);
      EXPECT_LT(Distance(back, point), 1e-3f) << fieldOfView;
      EXPECT_LT(Distance(camera->FromViewport(camera->ToViewport(point), point.z), point), 1e-3f) << fieldOfView;
    }
    // A point straight ahead lands in the middle of the screen at any depth.
    EXPECT_LT(Distance(camera->ToScreen({3, 1, 2}), Vec2(100, 50)), 1e-3f);
  }
  camera->fieldOfView = 0;
  // The view reaches 5 units up and, at this shape of screen, 10 sideways. From (3, 1) its upper
  // right corner is (13, 6), so screen points count from the lower left.
  EXPECT_EQ(camera->ToScreen({13, 6}), Vec2(200, 100));
  EXPECT_EQ(camera->HalfWidth(), 10);
}

TEST_F(DrawingTest, PerspectiveMakesFarThingsSmaller) {
  camera->fieldOfView = 90;
  Show(Plain(RED, 400, 400), {0, 0, 0});                          // ten units away: the view is 20 high
  Frame();
  // At 90 degrees the 20 units of view share 100 pixels, so the sprite's edge, 2 units from the
  // middle, is 10 pixels out, or 1.0 for At. From half the distance it moves to 2.0.
  EXPECT_EQ(At(0.9f, 0), 0xff0000u);
  EXPECT_EQ(At(1.1f, 0), 0u);
  camera->SetPosition({0, 0, -5});
  Frame();
  EXPECT_EQ(At(1.9f, 0), 0xff0000u);
  camera->SetPosition({0, 0, 1});
  Frame();
  EXPECT_EQ(At(0, 0), 0u) << "behind the camera";
}

TEST_F(DrawingTest, PicturesCanBeDrawnInto) {
  Show(Plain(RED), {-2, 2});
  Show(Plain(GREEN), {2, -2});
  RenderTarget target(50, 50);
  // A fresh target counts as lost until something has been drawn into it.
  EXPECT_TRUE(target.WasLost());
  camera->background = Color::CLEAR;
  ASSERT_TRUE(target.Draw(*camera));
  Image drawn = target.Read();
  // The target has 5 pixels to the unit and its rows count from the top: (-2, 2) lies 10 pixels
  // left of and above the middle at 25.
  EXPECT_EQ(drawn.At(15, 15), RED);
  EXPECT_EQ(drawn.At(35, 35), GREEN);
  EXPECT_EQ(drawn.At(25, 25), 0u);
  // The last argument keeps the earlier contents instead of clearing them.
  ASSERT_TRUE(target.Draw([&](Painter& painter) { painter.Fill({20, 20, 10, 10}, {}, {0, 0, 1, 0.5f}, {0, 0, 1, 0.5f}); }, false));
  drawn = target.Read();
  // The colour is read back at full strength beside its alpha of 0x80, not darkened by it.
  EXPECT_EQ(drawn.At(25, 25), 0x80ff0000u);
  EXPECT_EQ(drawn.At(15, 15), RED) << "what was there stays";
  // Drawing into a target must leave the size of the real screen as it was.
  EXPECT_EQ(Screen::Width(), SIZE);

  // The camera now sees just layer 3, so the two original sprites can't be mistaken for their
  // picture.
  camera->layers = 1 << 3;
  camera->background = Color::BLACK;
  SpriteRenderer* shown = Show(PictureAsset(target.GetPicture()), {0, 0});
  shown->Object()->layer = 3;
  // The 50 pixels are half a unit, and twenty times that fills the view of 10.
  shown->Object()->SetLocalScale(20);                             // over the whole screen, upright
  Frame();
  EXPECT_EQ(At(-2, 2), 0xff0000u);
  EXPECT_EQ(At(2, -2), 0x00ff00u);
}

TEST_F(DrawingTest, EverythingComesBackAfterALostContext) {
  SpriteRenderer* sprite = Show(Plain(RED), {0, 0});
  std::shared_ptr<Texture> texture = Texture::Create(100, 100);
  texture->Update(0, 0, 100, 100, std::vector<uint32_t>(10000, BLUE));
  Show(PictureAsset(Picture::FromTexture(texture)), {2, 0});
  const Image before = Frame();
  // The renderer lets go of its resources first, then the old context goes before a new one is
  // made. The scene and its textures live on, and must fill the new context from what they kept in
  // memory.
  Renderer::Shutdown();
  context = nullptr;
  context = OffscreenContext::Create(SIZE, SIZE);
  EXPECT_EQ(Frame().pixels, before.pixels);

  // A partial update has to work on the restored texture too. Rows count from the top, so row 50
  // onwards is the lower half: blue stays above the middle and green is below.
  texture->Update(0, 50, 100, 50, std::vector<uint32_t>(5000, GREEN));
  sprite->sprite = nullptr;
  Frame();
  EXPECT_EQ(At(2, 0.2f), 0x0000ffu);
  EXPECT_EQ(At(2, -0.2f), 0x00ff00u);
  EXPECT_EQ(At(0, 0), 0u);
}

TEST_F(DrawingTest, MaterialsAreSharedUntilOneWantsItsOwn) {
  auto material = std::make_shared<Material>();
  material->mainPicture = Plain(WHITE).Shared();
  MeshRenderer* left = SceneObject::Create("Left")->Add<MeshRenderer>();
  MeshRenderer* right = SceneObject::Create("Right")->Add<MeshRenderer>();
  left->SetPosition({-2, 0});
  right->SetPosition({2, 0});
  left->SetMaterial(material);
  right->SetMaterial(material);
  material->color = {1, 0, 0, 1};
  // OwnMaterial parts the right renderer from the shared material. Its green leaves the left one
  // red, and later changes to the shared material no longer reach it.
  right->OwnMaterial().color = {0, 1, 0, 1};
  Frame();
  EXPECT_EQ(At(-2, 0), 0xff0000u);
  EXPECT_EQ(At(2, 0), 0x00ff00u);
  material->mainPicture = nullptr;
  Frame();
  EXPECT_EQ(At(-2, 0), 0u) << "no picture: nothing is drawn";
  EXPECT_EQ(At(2, 0), 0x00ff00u);
}

TEST_F(DrawingTest, LeavesOutWhatNobodySees) {
  Show(Plain(RED), {0, 0, 5});
  GradientQuad* cover = SceneObject::Create("Cover")->Add<GradientQuad>();
  cover->size = {1, 1};
  cover->middle = 0;
  // With the middle at 0 and equal end colours, the quad is plain green and can hide what is
  // behind it.
  cover->topColor = cover->bottomColor = {0, 1, 0, 1};
  struct Case {
    const char* what;
    float scale, angle, x, alpha;
    bool covers;
  };
  // A turned square of side s covers the view of 10 if s is at least 10 * (cos + sin) of its
  // angle: 11.6 for 10 degrees, which 15 exceeds, but 14.1 for 45 degrees, which 12 doesn't reach.
  for (const Case& c : {Case{"the whole screen", 10, 0, 0, 1, true},
                        Case{"more than that, turned a little", 15, 10, 0, 1, true},
                        Case{"turned, so that the corners stay free", 12, 45, 0, 1, false},
                        Case{"a column of pixels stays free", 10, 0, 0.1f, 1, false},
                        Case{"shining through", 10, 0, 0, 0.9f, false}}) {
    cover->Object()->SetLocalScale(c.scale);
    cover->Object()->SetLocalAngle(c.angle);
    cover->SetPosition({c.x, 0, 4});
    cover->color.a = c.alpha;
    Frame();
    // A quad has four vertices. Four mean that the red sprite behind was left out, eight that both
    // were drawn.
    EXPECT_EQ(Renderer::LastFrame().vertices, c.covers ? 4 : 8) << c.what;
    EXPECT_EQ(At(0, 0) == 0x00ff00u, c.alpha == 1) << c.what;
  }
  cover->SetPosition({0, 0, 4});
  cover->color.a = 1;

  SceneObject* holder = SceneObject::Create("Mask");               // a unit square
  holder->Add<SpriteMask>()->sprite = Plain(WHITE);
  Show(Plain(BLUE, 200, 200), {0, 0, 3}, holder);
  Frame();
  EXPECT_EQ(At(0, 0), 0x0000ffu);
  EXPECT_EQ(At(0.7f, 0), 0x00ff00u) << "masks that follow still cut";
  // The cover now belongs to the mask's object and is cut to the unit square. Outside it the black
  // background shows, so the cover must no longer count as hiding the whole screen.
  cover->Object()->SetParent(holder);
  Frame();
  EXPECT_EQ(At(0.7f, 0), 0x000000u) << "what a mask cuts covers nothing";
  EXPECT_EQ(At(0.45f, 0.45f), 0x0000ffu);
  auto plain = std::make_shared<Picture>(*Plain(WHITE));
  plain->texture = nullptr;                // of a small texture nothing is known
  holder->Find<SpriteMask>()->sprite = PictureAsset(plain);
  holder->SetLocalScale(Vec3{20, 20, 1});
  Frame();
  EXPECT_EQ(Renderer::LastFrame().vertices, 8) << "a mask around the whole screen cuts nothing off: what lies within covers all before";
}

TEST_F(DrawingTest, CutsOffWhatLiesUnderALaterPicture) {
  // Sums how many screens' worth of pixels were filled, so a pixel painted twice counts twice.
  auto layers = [] {
    double sum = 0;
    for (const Renderer::Filled& filled : Renderer::LastFill()) sum += filled.layers;
    return sum;
  };
  const Color sunset{1, 0.5f, 0, 1}, blue{0, 0, 1, 1}, green{0, 1, 0, 1};
  // The overlay captures this colour by reference, so changing it below alters the next frame
  // without adding the overlay anew.
  Color ground = green.WithAlpha(0.5f);
  int overlay = Renderer::AddOverlay(0, [&](Painter& painter) {
    painter.Fill({0, 0, SIZE, SIZE}, {}, sunset, blue);
    painter.Fill({0, 0, 60, 64}, {}, ground, ground);
    painter.Fill({5, 5, 4, 4}, {}, blue, blue);
  });
  const Image whole = Frame();
  // One whole screen, plus 0.6 * 0.64 = 0.384 for the ground and 0.0016 for the small square. The
  // ground is half transparent, so nothing beneath it may be left out.
  EXPECT_NEAR(layers(), 1.385, 0.01);
  ground = green;
  const Image cut = Frame();
  // Tiles are 16 pixels wide and high. The ground is 60 pixels wide and covers three columns
  // fully, 48 pixels; the fourth is covered in part and has to be painted still.
  EXPECT_NEAR(layers(), 1.385 - 0.48 * 0.64, 0.01) << "three columns and four rows of tiles are hidden";
  for (int y = 0; y < SIZE; ++y)
    for (int x = 0; x < SIZE; ++x) {
      // The painter counts y upwards and the image counts rows downwards: the small square at y =
      // 5 to 9 is in rows 91 to 94.
      const bool isGround = x < 60 && y >= SIZE - 64, isSmall = x >= 5 && x < 9 && y >= 91 && y < 95;
      const uint32_t pixel = cut.At(x, y), expected = isSmall ? BLUE : isGround ? GREEN : whole.At(x, y);
      // Every channel is compared with a tolerance of one, as the gradient may round differently
      // once it is painted in pieces.
      for (int shift = 0; shift < 24; shift += 8) ASSERT_NEAR(int(pixel >> shift & 255), int(expected >> shift & 255), 1) << x << " " << y;
    }
  Renderer::RemoveOverlay(overlay);
}

TEST_F(DrawingTest, GradientsHaveThreeColors) {
  GradientQuad* sky = SceneObject::Create("Sky")->Add<GradientQuad>();
  sky->fillView = true;
  sky->topColor = {0, 0, 1, 1};
  sky->middleColor = {0, 1, 0, 1};
  sky->bottomColor = {1, 0, 0, 1};
  Frame();
  // This pixel's centre is half a pixel below the upper edge, so about a hundredth of green is
  // mixed in. The mask drops the green and leaves red and blue to compare.
  EXPECT_NEAR(int(At(0, 4.95f) & 0xff00ff), 0x0000fd, 1);
  EXPECT_GT(At(0, 0) & 0xff00, 0xfa00u);
  EXPECT_NEAR(int(At(0, -4.95f) >> 16), 0xfd, 1);
}

TEST_F(DrawingTest, PaintStaysWhereTheFingerWas) {
  PaintSurface painting(100, 100);
  Show(PictureAsset(painting.GetPicture()), {0, 0});              // one unit wide
  const Vec2 from = painting.PixelAt({-0.4f, 0.3f});
  // The picture is one unit wide and its rows count from the top: 0.1 from the left edge and 0.2
  // from the upper one are pixels 10 and 20.
  EXPECT_LT(Distance(from, {10, 20}), 1e-3f);
  // The stroke is 20 pixels wide around row 20 and ends at row 30, so row 32 stays white.
  painting.Stroke(from, painting.PixelAt({0.4f, 0.3f}), 20, {.color = {1, 0, 0, 1}});
  painting.Stroke({500, -20}, {500, -20}, 30, {});                // beside it
  EXPECT_EQ(painting.Pixels().At(50, 20), RED);
  EXPECT_EQ(painting.Pixels().At(50, 32), WHITE);
  Frame();
  EXPECT_EQ(At(0, 0.3f), 0xff0000u);
  EXPECT_EQ(At(0, -0.3f), 0xffffffu);

  Image stripes(100, 1, WHITE);
  std::fill_n(stripes.pixels.begin(), 50, BLUE);
  // Tinting multiplies: blue stays blue and white becomes cyan. The pattern is a single row,
  // repeated down the page.
  painting.Fill({.pattern = PaintSurface::Tinted(stripes, {0, 1, 1, 1})});
  Frame();
  EXPECT_EQ(At(-0.2f, 0.3f), 0x0000ffu);
  EXPECT_EQ(At(0.3f, -0.3f), 0x00ffffu);
}

TEST_F(DrawingTest, EachPartOfAPageTakesPaintForItself) {
  PaintSurface painting(60, 40);
  // The map of parts is coarser than the page: one cell stands for 10 x 10 pixels, so part 2
  // covers columns 20 to 39 and rows 10 to 29.
  Image parts(6, 4, 1);
  for (int y : {1, 2}) parts.At(2, y) = parts.At(3, y) = 2;      // a square in the middle
  painting.Divide(parts);
  EXPECT_EQ(painting.PartAt({30, 20}), 2);
  EXPECT_EQ(painting.PartAt({5, 5}), 1);
  EXPECT_EQ(painting.PartAt({-1, 5}), 0) << "beside the page";
  const auto pixels = [&](std::pair<int, int> at) { return painting.Pixels().At(at.first, at.second); };
  const std::pair<int, int> inside{30, 20}, around{10, 20};

  painting.Stroke({0, 20}, {60, 20}, 10, {.color = {1, 0, 0, 1}, .part = 2});
  EXPECT_EQ(pixels(inside), RED);
  EXPECT_EQ(pixels(around), WHITE);
  // This brush is wide enough to cover the whole page, so the part number is all that keeps the
  // middle red.
  painting.Stroke({30, 20}, {30, 20}, 200, {.color = {0, 1, 0, 1}, .part = 1});
  EXPECT_EQ(pixels(inside), RED);
  EXPECT_EQ(pixels(around), GREEN);
  painting.Fill({.color = {0, 0, 1, 1}, .part = 2});
  EXPECT_EQ(pixels(inside), BLUE);
  EXPECT_EQ(pixels(around), GREEN);
}

TEST_F(DrawingTest, HiddenPicturesAreRubbedFree) {
  PaintSurface painting(Image(100, 100, GREEN));
  Show(PictureAsset(painting.GetPicture()), {0, 0});
  // A surface made from a picture starts out transparent, and strokes uncover it. This one is a
  // disc of radius 50 around the middle of the lower edge: row 80 is 20 away and shows, row 20 is
  // 80 away and doesn't.
  painting.Stroke({50, 100}, {50, 100}, 100, {});
  Frame();
  EXPECT_EQ(At(0, -0.3f), 0x00ff00u);
  EXPECT_EQ(At(0, 0.3f), 0u);
  EXPECT_EQ(painting.Pixels().At(50, 20) >> 24, 0u) << "to count what is left to do";
}

TEST_F(DrawingTest, WatchersHearWhenSomethingLeavesTheView) {
  SpriteRenderer* ship = Show(Plain(RED), {0, 0});
  std::string heard;
  ship->Object()->Add<ViewWatcher>()->onChanged.Add([&](bool inView) { heard += inView ? "here " : "gone "; });
  // The handler hears changes, not frames: five positions, two of them beyond the view one after
  // the other, give three reports.
  for (float x : {0.0f, 1.0f, 20.0f, 30.0f, 2.0f}) {
    ship->SetPosition({x, 0});
    Stage::RunFrame(1.0 / 60, false);
  }
  EXPECT_EQ(heard, "here gone here ");
}

// Its bounds lie within the view, so the renderer does try to draw it and gets the exception.
struct Broken : Drawable {
  void Draw(Painter&) override { throw std::runtime_error("it can't be drawn"); }
  Rect Bounds() const override { return {0, 0, 1, 1}; }
  BOOST_DESCRIBE_CLASS(Broken, (Drawable), (), (), ())
};

TEST_F(DrawingTest, WhatFailsToDrawHidesNothingElse) {
  QuietLog quiet;
  Show(Plain(RED), {2, 0});
  SceneObject::Create("Broken")->Add<Broken>();
  // One sprite comes before the broken object in the scene and one after it, so both what was
  // drawn earlier and what is still to come have to survive.
  Show(Plain(GREEN), {-2, 0});
  Frame();
  EXPECT_EQ(At(2, 0), 0xff0000u);
  EXPECT_EQ(At(-2, 0), 0x00ff00u);
}
