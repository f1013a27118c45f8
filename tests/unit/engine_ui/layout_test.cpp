/*
 * Checks where the interface puts its rectangles: canvas scaling, anchors and pivots, rows, grids,
 * and authored places with margins. Boxes are given in canvas units, while ExpectArea compares
 * pixels; on the fixture's screen of 1024 x 768 two units make one pixel, so an item at 130 units
 * is wanted at 65. Where a layout has to run before a check, Frame, LayoutNow or Arrange does it.
 */
#include "engine/data/describe.h"
#include "engine/ui/ui_layout.h"
#include "tests/unit/engine_ui/ui_test.h"

namespace {

class LayoutTest : public UiTest {
 protected:
  struct Grid {
    UiLayout* layout;
    std::vector<UiRect*> items;
  };
  /// In a box of 500 x 400, not yet in their places.
  Grid FiveInAGrid(int columns) {
    SceneObject* box = Box("Grid", {0, 0, 500, 400})->Object();
    UiLayout* layout = box->Add<UiLayout>();
    layout->flow = UiFlow::Grid;
    layout->spacing = {10, 10};
    layout->columns = columns;
    Grid grid{layout, {}};
    // Made at 1 x 1, so the 50 pixels the tests want can only come from the grid's cells of 100
    // units.
    for (int i = 0; i < 5; ++i) grid.items.push_back(Box("Item", {0, 0, 1, 1}, box));
    return grid;
  }
};

void ExpectArea(const UiRect* rect, Rect wanted, const char* what = "") {
  Rect area = rect->WorldBounds();
  EXPECT_NEAR(area.x, wanted.x, 0.01f) << what;
  EXPECT_NEAR(area.y, wanted.y, 0.01f) << what;
  EXPECT_NEAR(area.width, wanted.width, 0.01f) << what;
  EXPECT_NEAR(area.height, wanted.height, 0.01f) << what;
}

TEST_F(LayoutTest, CanvasKeepsItsHeightOnEveryScreen) {
  UiRect* corner = Make("Corner", canvas->Object())->Add<UiRect>();
  // Hung by its own top right corner from that of the canvas: the left edge lies 20 + 200 = 220
  // units from the right of the screen, the lower edge 10 + 100 = 110 from the top.
  corner->SetAnchors({1, 1}, {1, 1});
  corner->SetPivot({1, 1});
  corner->SetSize({200, 100});
  corner->SetAnchoredPosition({-20, -10});
  struct { int width, height; float units; } screens[] = {{1280, 720, 2730.67f}, {1024, 768, 2048}, {2400, 1080, 3413.33f}};
  for (auto [width, height, units] : screens) {
    SetScreen(width, height);
    Frame();
    float scale = height / 1536.0f;
    EXPECT_NEAR(canvas->Width(), units, 0.01f);
    EXPECT_FLOAT_EQ(canvas->Height(), 1536);
    ExpectArea(corner, {width - 220 * scale, height - 110 * scale, 200 * scale, 100 * scale});
  }
  SetScreen(720, 1280);                          // held upright: all that lies between the edges stays there
  Frame();
  // A height of 1536 would leave just 864 units of width here, so the width holds at 2048 and the
  // height grows.
  EXPECT_NEAR(canvas->Width(), 2048, 0.01f);
  EXPECT_NEAR(canvas->Height(), 2048 * 1280 / 720.0f, 0.01f);
  canvas->matchHeight = 0;
  EXPECT_NEAR(canvas->Width(), 2048, 0.01f);
}

TEST_F(LayoutTest, PositionFollowsAnchorsAndDirectMovesAreTakenAlong) {
  UiRect* panel = Box("Panel", {100, 100, 400, 200});
  UiRect* child = Make("Child", panel->Object())->Add<UiRect>();
  child->SetAnchors({0, 0}, {1, 1});
  // Measured from the panel's corners: 400 - 10 - 30 = 360 wide, 200 - 20 - 40 = 140 high, and
  // (100 + 10) / 2 = 55 pixels from the left.
  child->SetOffsets({10, 20}, {-30, -40});
  EXPECT_EQ(child->Size(), (Vec2{360, 140}));
  ExpectArea(child, {55, 60, 180, 70});
  EXPECT_EQ(child->OffsetMin(), (Vec2{10, 20}));
  EXPECT_EQ(child->OffsetMax(), (Vec2{-30, -40}));
  panel->SetWidth(600);
  Frame();
  ExpectArea(child, {55, 60, 280, 70});

  // As a tween does it: the next layout keeps it there.
  panel->Object()->SetLocalPosition(panel->Object()->LocalPosition() + Vec3(50, 0));
  EXPECT_EQ(panel->AnchoredPosition(), (Vec2{150, 100}));
  panel->SetHeight(100);
  Frame();
  EXPECT_EQ(panel->AnchoredPosition(), (Vec2{150, 100}));

  UiRect* other = Box("Other", {1000, 500, 100, 100});
  Rect before = panel->WorldBounds();
  // The panel is at (150, 100) and its new parent at (1000, 500), so staying in place takes (-850,
  // -400).
  panel->Object()->SetParent(other->Object());
  Frame();
  ExpectArea(panel, before, "kept its place in the world");
  EXPECT_EQ(panel->AnchoredPosition(), (Vec2{-850, -400}));
}

TEST_F(LayoutTest, WhatWasMovedWhileHiddenShowsThere) {
  SceneObject* box = Make("Box", canvas->Object());
  box->SetActive(false);
  box->Add<UiRect>()->SetSize({200, 100});
  box->SetPosition({300, 200, 0});
  box->SetActive(true);
  Frame();
  EXPECT_EQ(box->Find<UiRect>()->WorldBounds().Center(), (Vec2{300, 200}));
}

TEST_F(LayoutTest, CornersKeepTheirOrderWhenTurned) {
  UiRect* box = Box("Box", {200, 200, 200, 100});
  // Turns about the pivot, the lower left corner at pixel (100, 100): the top left corner, 50
  // above it, swings to (50, 100), the lower right one to (100, 200).
  box->Object()->SetLocalAngle(90);
  auto corners = box->WorldCorners();
  EXPECT_NEAR(corners[1].x, 50, 0.01f);          // the top left corner lies at the left below now
  EXPECT_NEAR(corners[1].y, 100, 0.01f);
  EXPECT_NEAR(corners[3].y, 200, 0.01f);
}

TEST_F(LayoutTest, RowIsSwitchedOffAndOn) {
  UiRect* row = Box("Row", {0, 0, 1000, 100});
  UiLayout* layout = row->Object()->Add<UiLayout>();
  layout->spacing = {20, 0};
  layout->padding = {10, 0, 0, 0};
  UiRect* items[3];
  for (int i = 0; i < 3; ++i) items[i] = Box("Item", {0, 0, 100, 50}, row->Object());
  Frame();
  ExpectArea(items[1], {65, 25, 50, 25});
  // While it is off, a hidden or shifted item makes nothing move up. Once on again, it skips the
  // inactive first item and overwrites the position set by hand: the second item lands at the
  // padding of 10 units.
  layout->SetEnabled(false);
  items[1]->SetAnchoredPosition({500, -300});
  items[0]->Object()->SetActive(false);
  Frame();
  ExpectArea(items[2], {125, 25, 50, 25}, "stays");
  layout->SetEnabled(true);
  Frame();
  ExpectArea(items[1], {5, 25, 50, 25}, "back, and moved up");
  layout->stretchWidth = true;
  // Two active items share what padding and spacing leave: (1000 - 10 - 20) / 2 = 485.
  layout->Arrange();
  EXPECT_EQ(items[1]->Width(), 485);
}

TEST_F(LayoutTest, GridFillsRows) {
  // With neither number given, as many cells as fit into 500 units stand side by side: four take 4
  // * 100 + 3 * 10 = 430, five would need 540.
  struct { int columns, rows, wantedColumns; Vec2 wantedSize; } cases[] = {
      {3, 0, 3, {320, 210}}, {0, 1, 5, {540, 100}}, {0, 0, 4, {430, 210}}};
  for (auto& one : cases) {
    const auto [grid, items] = FiveInAGrid(one.columns);
    grid->rows = one.rows;
    grid->Box()->LayoutNow();
    int i = one.wantedColumns < 5 ? one.wantedColumns : 0;
    ExpectArea(items[i], {0, i ? 95.0f : 150.0f, 50, 50}, "first of its row");
    EXPECT_EQ(grid->NaturalSize(500), one.wantedSize);
  }
}

TEST_F(LayoutTest, GridAlignsItsLastRowIfAsked) {
  // Three columns are 320 wide and start at (500 - 320) / 2 = 90 units; the last row's two items,
  // aligned by themselves, at (500 - 210) / 2 = 145. Of eight columns only the five filled ones
  // count: (500 - 540) / 2 = -20.
  struct { int columns; bool aligns; float wantedX; } cases[] = {{3, false, 45}, {3, true, 72.5f}, {8, true, -10}};
  for (auto& one : cases) {
    const auto [grid, items] = FiveInAGrid(one.columns);
    grid->align = UiAlign::Top;
    grid->alignsLastRow = one.aligns;
    grid->Box()->LayoutNow();
    EXPECT_NEAR(items[one.columns == 3 ? 3 : 0]->WorldBounds().x, one.wantedX, 0.01f) << one.columns << one.aligns;
  }
}

TEST_F(LayoutTest, AuthoredPlacesAndMargins) {
  struct Authored : UiRect {
    void Set(UiPlace to, std::array<float, 4> inside) { place = to; margins = inside; }
  };
  // Margins run left, bottom, right, top: Fill with {10, 20, 30, 40} leaves 2008 x 1476 units.
  // Along a side that isn't stretched the size is 100.
  struct { UiPlace place; std::array<float, 4> margins; Rect wanted; } cases[] = {
      {UiPlace::FillTop, {100, 0, 300, 0}, {50, 718, 824, 50}},
      {UiPlace::Fill, {10, 20, 30, 40}, {5, 10, 1004, 738}},
      {UiPlace::FillRight, {0, 20, 0, 40}, {974, 10, 50, 738}},
      {UiPlace::BottomRight, {}, {974, 0, 50, 50}}};
  for (auto& one : cases) {
    Authored* rect = Make("Placed", canvas->Object())->Add<Authored>();
    rect->Set(one.place, one.margins);
    Frame();
    ExpectArea(rect, one.wanted, EnumName(one.place).c_str());
    rect->Object()->SetLocalScale(0);
    EXPECT_EQ(rect->WorldBounds().Center(), one.wanted.Center()) << EnumName(one.place) << " shrinks to its middle";
  }
  Authored* corner = Make("Corner", canvas->Object())->Add<Authored>();
  corner->Set(UiPlace::BottomRight, {});
  Frame();
  // The lower right corner stays at pixel (1024, 0), so the middle moves from (999, 25) to (974,
  // 75).
  corner->SetSize({200, 300});
  EXPECT_EQ(corner->Object()->Position().XY(), (Vec2{974, 75})) << "it grew away from where it hangs";
}

}  // namespace
