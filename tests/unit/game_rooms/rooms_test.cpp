/*
 * Checks a room with few parts around it: its width, its restricted areas, the scenery it loads,
 * the paintings it scrolls to and the scenes it goes to. MeasuredRoom lets a test say how far
 * things reach, and RoomsTest gives it two walls and an empty save. ExtendRoom and ExtendRoomWidth
 * set the widths that the walls and the scenery follow. The last test checks what TempTracker
 * makes of a device's memory.
 */
#include <gtest/gtest.h>
#include "engine/render/renderer.h"
#include "engine/scene/stage.h"
#include "game/frame/input/camera_movement.h"
#include "game/frame/progress/player_data_manager.h"
#include "game/frame/progress/temp_data_manager.h"
#include "game/frame/scenes/scene_transition_controller.h"
#include "game/rooms/painting.h"
#include "game/rooms/room_background_loader.h"
#include "game/rooms/room_base.h"
#include "game/rooms/temp_tracker.h"
#include "sdk/save/saved_data.h"
#include "tests/unit/engine_data/temporary_folder.h"
#include "tests/unit/quiet_log.h"

namespace {

/// A room in which things reach as far as the test says.
class MeasuredRoom : public RoomBase {
 public:
  using RoomBase::CreatureCap;
  using RoomBase::TryScrollToPaintings;
  // x is the left side, negative, and y the right. Whichever reaches further counts, the base room
  // or the things of the test, which are cut to whole numbers towards zero.
  Vec2 GetRoomWidth(bool withExtensions) const override {
    const Vec2 base = RoomBase::GetRoomWidth(withExtensions);
    return {std::min(base.x, std::trunc(things.x)), std::max(base.y, std::trunc(things.y))};
  }
  Vec2 things;
  BOOST_DESCRIBE_CLASS(MeasuredRoom, (RoomBase), (), (), ())
};

class RoomsTest : public testing::Test {
 protected:
  void SetUp() override {
    SavedData::Init();
    SavedData::Clear();
    // Comes after the save is cleared, so that the managers read an empty save when next used.
    LazySingles::ResetAll();
    SceneObject* object = SceneObject::Create("Room");
    room = object->Add<MeasuredRoom>();
    room->leftWall = SceneObject::Create("Left", object);
    room->rightWall = SceneObject::Create("Right", object);
  }
  void TearDown() override { Stage::Reset(); }

  QuietLog quiet;                              // the pictures aren't baked here
  TemporaryFolder folder;
  MeasuredRoom* room = nullptr;
};

TEST_F(RoomsTest, IsAsWideAsWhatStandsInIt) {
  struct Case {
    Vec2 things, extension;
    bool withExtension;
    float left, right;
  };
  // The room ends six beyond the furthest thing: -20.7 is cut to -20 and gives 26, 9.9 gives 15,
  // and 66 gives 72. It doesn't get narrower than 18 and 14, so 8.9 changes nothing. An extension
  // counts only when asked for.
  for (const Case& c : {Case{{0, 0}, {0, 0}, true, 18, 14}, {{-20.7f, 3}, {0, 0}, true, 26, 14}, {{0, 8.9f}, {0, 0}, false, 18, 14},
                        {{0, 9.9f}, {0, 0}, false, 18, 15}, {{0, 0}, {-52, 66}, true, 58, 72}, {{0, 0}, {-52, 66}, false, 18, 14}}) {
    PlayerDataManager::Instance().AddRoomExtension(RoomID::Main, {c.extension.x, c.extension.y});
    room->things = c.things;
    room->ExtendRoom(c.withExtension);
    EXPECT_EQ(room->RoomWidthLeft, c.left);
    EXPECT_EQ(room->RoomWidthRight, c.right);
    EXPECT_EQ(room->leftWall->Position(), Vec3(1 - c.left, 2.1f, 5));
    EXPECT_EQ(room->rightWall->Position(), Vec3(c.right - 1, 2.1f, 5));
  }
}

TEST_F(RoomsTest, MakesPlaceForWhatAppears) {
  room->ExtendRoomWidth(5);                                  // fits already
  EXPECT_EQ(room->RoomWidthLeft, 18);
  EXPECT_EQ(room->RoomWidthRight, 14);
  room->ExtendRoomWidth(-20.5f);
  // Not cut to a whole number here: 20.5 + 6 = 26.5.
  EXPECT_EQ(room->RoomWidthLeft, 26.5f);
  EXPECT_EQ(room->RoomWidthRight, 14);
  EXPECT_EQ(room->RoomWidthLeftWithoutExt, 18);              // creatures don't walk there yet
  room->ExtendRoomWidth(12);
  // The left side falls back, because a call starts from the plain width and doesn't add to the
  // call before.
  EXPECT_EQ(room->RoomWidthLeft, 18);
  EXPECT_EQ(room->RoomWidthRight, 18);
}

TEST_F(RoomsTest, KeepsExtensionsForGood) {
  // Only a wider value replaces the kept one, so -10 and 0 change nothing.
  for (float x : {-52.0f, 66.0f, -10.0f, 0.0f}) room->CreatePermanentExtension(x);
  LazySingles::ResetAll();                                   // read back from the save
  const SerializableVector2 kept = PlayerDataManager::Instance().GetRoomExtension(RoomID::Main);
  EXPECT_EQ(kept.x, -52);
  EXPECT_EQ(kept.y, 66);
}

TEST_F(RoomsTest, LeadsBackToTheTitleWhenItLacksWhatItNeeds) {
  SceneObject::Create("Cover")->Add<SceneTransitionController>();
  // The fixture gave the room its walls and nothing else, which it finds out in its first frame.
  Stage::RunFrame(1 / 60.0, false);
  EXPECT_EQ(SceneTransitionController::SceneToLoad, Scenes::IntroScene);
}

TEST_F(RoomsTest, AdmitsCreaturesByItsWidth) {
  struct Case {
    float share;
    int now, most, expected;
  };
  // The share of most is rounded down and held between now and most: 0.5 of 9 gives 4, 0.2 of 22
  // would give 4 but 7 are there already, and 1.5 stops at 22.
  for (const Case& c : {Case{1, 1, 22, 22}, {0.5f, 1, 9, 4}, {0.01f, 1, 22, 1}, {0.2f, 7, 22, 7}, {1.5f, 3, 22, 22}, {32.0f / 120, 1, 22, 5}})
    EXPECT_EQ(MeasuredRoom::CreatureCap(c.share, c.now, c.most), c.expected) << c.share;
}

TEST_F(RoomsTest, KnowsItsAreas) {
  room->restricedAreas = {{.areaBounds = {0, 8}, .yRangeInArea = {-1, 0}}, {.areaBounds = {6, 12}, .yRangeInArea = {1, 2}}};
  const RestricedArea* area = nullptr;
  EXPECT_TRUE(room->IsInRestrictedArea({8, 5, 5}, area));    // the ends belong to it; the first one answers
  EXPECT_EQ(area, &room->restricedAreas[0]);
  EXPECT_FALSE(room->IsInRestrictedArea({-0.1f, 0, 0}, area));
  // A miss clears the pointer, which still held the first area.
  EXPECT_EQ(area, nullptr);
  EXPECT_TRUE(room->IsInValidPosition({0, -1, 0}));
  EXPECT_FALSE(room->IsInValidPosition({0, 0.1f, 0}));
  // No area covers x = 20, so the height that failed at 0 is allowed.
  EXPECT_TRUE(room->IsInValidPosition({20, 0.1f, 0}));
}

TEST_F(RoomsTest, LoadsOnlyTheSceneryThatIsSeen) {
  RoomBackgroundLoader* loader = room->Object()->Add<RoomBackgroundLoader>();
  // Adds a part with its own renderer to the side given by the sign of its bound; bg1 alone can be
  // customized.
  auto add = [&](BackgroundSprite sprite, float bound) {
    SceneObject* object = SceneObject::Create("Part");
    RoomBackgroundPart* part = object->Add<RoomBackgroundPart>();
    part->spriteRenderer = object->Add<SpriteRenderer>();
    part->spriteName = sprite;
    part->bound = bound;
    part->isCustomizable = sprite == BackgroundSprite::bg1;
    loader->allBackgrounds.push_back(part->spriteRenderer);
    (bound < 0 ? loader->leftSideBackgrounds : loader->rightSideBackgrounds).push_back(part);
    return part->spriteRenderer.Get();
  };
  // The room ends at -18 and 14, and a part exactly at an end isn't loaded; the garden at -17.9 is
  // just inside.
  const SpriteRenderer* atLeftEnd = add(BackgroundSprite::bg2, -18);
  const SpriteRenderer* atRightEnd = add(BackgroundSprite::bg3, 14);
  const SpriteRenderer* garden = add(BackgroundSprite::bg1, -17.9f);
  room->backgroundLoader = loader;
  room->ExtendRoom(false);
  EXPECT_FALSE(atLeftEnd->sprite);
  EXPECT_FALSE(atRightEnd->sprite);
  EXPECT_EQ(garden->sprite.Path(), "Backgrounds/bg1");

  loader->LoadCustomBackground();
  EXPECT_EQ(garden->sprite.Path(), "Backgrounds/bg1Winter");
  // Widens the left side to 36, which brings the part at -18 into the room and loads it.
  room->ExtendRoomWidth(-30);
  EXPECT_EQ(atLeftEnd->sprite.Path(), "Backgrounds/bg2");    // has no winter form

  loader->UnloadAllBackgrounds();
  // A second call must not disturb the first, whose unloading takes a few frames.
  loader->UnloadAllBackgrounds();
  EXPECT_FALSE(garden->sprite);
  EXPECT_FALSE(loader->AssetsUnloaded());
  for (int frame = 0; frame < 3; ++frame) Stage::RunFrame(1.0 / 60, false);
  EXPECT_TRUE(loader->AssetsUnloaded());
}

TEST_F(RoomsTest, ShowsAPictureThatWasJustFinished) {
  Renderer::BeginFrame(1280, 720);
  SceneObject* view = SceneObject::Create("View");
  room->camMovement = view->Add<CameraMovement>();
  room->camMovement->cameraToMove = view->Add<Camera>();
  Painting* painting = SceneObject::Create("Painting")->Add<Painting>();
  painting->pictureIndex = 4;
  painting->SetPosition({-20, 5, 0});
  room->paintings = {painting};
  room->ExtendRoom(false);

  // A reference into the shared manager, so it shows what the room writes back.
  int& finished = TempDataManager::Instance().NewPaintingIndex;
  finished = 2;                                              // hangs in the other room
  room->TryScrollToPaintings();
  EXPECT_EQ(view->Position().x, 0);
  EXPECT_EQ(finished, -1) << "or it would draw the view there later, from whatever the player does then";
  finished = 4;
  room->TryScrollToPaintings();
  EXPECT_LT(view->Position().x, -10);
  EXPECT_EQ(finished, -1) << "once is enough";
  // Takes the view away before a frame has shown the picture. Within the next 90 frames, 1.5
  // seconds, the index is put back, so the picture isn't forgotten.
  view->SetPosition({20, 0, -20});                           // to an egg that has just been won
  for (int frame = 0; frame < 90; ++frame) Stage::RunFrame(1.0 / 60, false);
  EXPECT_EQ(finished, 4) << "it has not been seen yet";
}

TEST_F(RoomsTest, StaysWhereItIsWithoutAPlaceToGo) {
  for (Scenes nowhere : {Scenes::None, Scenes::PelmoraIntro}) room->ToScene(nowhere);
  EXPECT_FALSE(room->IsLeaving()) << "or nobody could ever leave it";
}

TEST(TempTrackerTest, PredictsByMemory) {
  struct Case {
    int memory;
    const char* graphics;
    int animals;
    const char* range;
  };
  // The upper end belongs to a range, so 2000 is in 1001-2000 and 4001 in the last. The number of
  // animals has limits of its own: 1499 gives 8 and 1500 gives 12 within one range.
  for (const Case& c : {Case{1000, "OpenGLES3", 8, "<=1000"}, {1499, "Vulkan", 8, "1001-2000"}, {1500, "OpenGLES3", 12, "1001-2000"},
                        {2000, "Metal", 16, "1001-2000"}, {2500, "OpenGLES3", 20, "2001-3000"}, {4000, "OpenGLES3", ANIMAL_TYPE_COUNT, "3001-4000"},
                        {4001, "OpenGLES3", ANIMAL_TYPE_COUNT, ">4000"}}) {
    EXPECT_EQ(TempTracker::PredictAnimals(c.memory, c.graphics), c.animals) << c.memory;
    EXPECT_EQ(TempTracker::MemoryRange(c.memory), c.range);
  }
}

}  // namespace
