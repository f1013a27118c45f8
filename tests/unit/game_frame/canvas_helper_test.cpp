/*
 * Checks that a canvas keeps its area clear of screen cutouts and that a turned screen is reported
 * once, however many canvases there are. The helpers share their sizes and the event as statics,
 * so one of them has to watch for all.
 */
#include "engine/render/renderer.h"
#include "game/frame/ui/canvas_helper.h"
#include "tests/unit/game_frame/saved_game.h"

namespace {

class CanvasHelperTest : public SavedGameTest {
 protected:
  // Cutouts belong to the device and would reach into the next test.
  ~CanvasHelperTest() override { Device::SetCutouts({}); }

  static CanvasHelper* AddCanvas(UiRect*& area) {
    SceneObject* object = SceneObject::Create("Canvas");
    object->SetActive(false);
    object->Add<UiCanvas>();
    area = SceneObject::Create("Area", object)->Add<UiRect>();
    area->SetAnchors({0, 0}, {1, 1});
    area->SetOffsets({}, {});
    CanvasHelper* helper = object->Add<CanvasHelper>();
    helper->safeAreaTransform = area;
    object->SetActive(true);
    return helper;
  }
  static void Turn(int width, int height) {
    Device::SetScreen(width, height);
    Renderer::BeginFrame(width, height);
    Stage::RunFrame(1 / 60.0, false);
  }
};

TEST_F(CanvasHelperTest, KeepsButtonsFreeOfCutoutsAndTellsOnceThatTheScreenTurned) {
  // The cutout takes 120 of 2400 pixels, which is 5 percent and leaves 0.95 of the width.
  Device::SetCutouts({{0, 400, 120, 280}});
  Device::SetScreen(2400, 1080);
  Renderer::BeginFrame(2400, 1080);
  UiRect *first, *second;
  CanvasHelper* watcher = AddCanvas(first);
  AddCanvas(second);
  int turns = 0;
  CanvasHelper::onResolutionChange.Add(watcher, [&] { ++turns; });
  for (const UiRect* area : {first, second}) EXPECT_NEAR(area->Size().x, CanvasHelper::GetCanvasSize().x * 0.95f, 1);
  EXPECT_EQ(CanvasHelper::GetSafeAreaSize(), first->Size());
  EXPECT_TRUE(CanvasHelper::isLandscape());

  watcher->Object()->SetActive(false);         // the other one watches then
  Turn(1080, 2400);
  // The size is the same as before, so this second frame must not count as another turn.
  Turn(1080, 2400);
  EXPECT_EQ(turns, 1);
  EXPECT_FALSE(CanvasHelper::isLandscape());
}

}  // namespace
