/*
 * Drives toggles, sliders, text fields, lists and wheels as a player would, with taps, drags and
 * keys, and checks both their state and what they tell their listeners. Boxes are given in canvas
 * units, while taps and world bounds are half as large: a box at 200 is touched from 100 on. Lists
 * and wheels ask a Rows source for their cells, whose uneven heights make them measure as they go.
 * Most effects are looked at after Frame has let the controls work.
 */
#include "engine/data/files.h"
#include "engine/device/keyboard.h"
#include "engine/ui/ui_field.h"
#include "engine/ui/ui_list.h"
#include "engine/ui/ui_wheel.h"
#include "tests/unit/engine_ui/ui_test.h"

namespace {

using ControlsTest = UiTest;

TEST_F(ControlsTest, ToggleTellsOnlyOfChanges) {
  std::vector<UiToggle*> toggles;
  std::string told;
  for (int i = 0; i < 2; ++i) {
    toggles.push_back(Box("Toggle", {i * 200.0f, 0, 100, 100})->Object()->Add<UiToggle>());
    toggles[i]->mark = Make("Mark", toggles[i]->Object());
    toggles[i]->onChanged.Add([&told, i](bool on) { told += std::to_string(i) + (on ? "+" : "-"); });
  }
  // The second call changes nothing and so tells nothing.
  toggles[0]->SetOn(true);
  toggles[0]->SetOn(true);
  Tap({25, 25});
  EXPECT_EQ(told, "0+0-");
  EXPECT_FALSE(toggles[0]->mark->IsActive());
  for (UiToggle* toggle : toggles) toggle->exclusiveIn = canvas->Object();
  Tap({25, 25});
  Tap({125, 25});
  Tap({125, 25});                                // the one that is on stays on
  // Turning on the second toggle first turns off the other one in the same group, which is why
  // "0-" comes before "1+".
  EXPECT_EQ(told, "0+0-0+0-1+");
}

TEST_F(ControlsTest, SliderFollowsTheFinger) {
  UiRect* rail = Box("Rail", {100, 100, 1000, 100});
  UiSlider* slider = rail->Object()->Add<UiSlider>();
  slider->filled = Box("Filled", {0, 0, 0, 100}, rail->Object());
  slider->handle = Box("Handle", {0, 0, 80, 80}, rail->Object());
  slider->most = 10;
  slider->whole = true;
  std::vector<float> values;
  slider->onChanged.Add([&](float value) { values.push_back(value); });
  Drag({50 + 100, 75}, {50 + 260, 75}, 4);
  // The rail is 500 wide under the finger, which steps by 40 from 100 to 260. That gives 2, 2.8,
  // 3.6, 4.4 and 5.2; rounded, 4 comes twice and is told once.
  EXPECT_EQ(values, (std::vector<float>{2, 3, 4, 5}));
  EXPECT_EQ(slider->filled->Width(), 500);
  slider->SetValue(99);
  EXPECT_EQ(slider->Value(), 10);
  slider->interactable = false;
  Tap({150, 75});
  EXPECT_EQ(slider->Value(), 10);
}

TEST_F(ControlsTest, FieldTakesWhatFits) {
  UiField* field = Box("Field", {0, 0, 400, 100})->Object()->Add<UiField>();
  std::string ended;
  field->onEndEdit.Add([&](const std::string& text) { ended = text; });
  Keyboard::FeedText("unheard");
  // Text fed while no field is being edited is dropped here, and must not turn up after the tap.
  Frame();
  Tap({25, 25});
  EXPECT_TRUE(Keyboard::IsWanted());
  field->longest = 4;
  // Five letters, of which four fit, so the ">" is lost. Three steps left put the caret behind the
  // ä, and Backspace removes that letter whole, though it is two bytes.
  Keyboard::FeedText("ä1<b>");
  Keyboard::FeedKey(Key::Left);
  Keyboard::FeedKey(Key::Left);
  Keyboard::FeedKey(Key::Left);
  Keyboard::FeedKey(Key::Backspace);
  Frame();
  EXPECT_EQ(field->Value(), "1<b");
  Tap({900, 700});
  EXPECT_EQ(ended, "1<b");
  EXPECT_FALSE(Keyboard::IsWanted());
}

/// Rows of different heights that say what they show.
struct Rows : Component, UiListSource {
  int count = 100;
  std::vector<int> filled;
  int GetItemCount() override { return count; }
  float SetCell(SceneObject* cell, int index) override {
    filled.push_back(index);
    cell->SetName("row" + std::to_string(index));
    // A negative height keeps that of the template, so even rows are 200 high and odd ones 100.
    return index % 2 ? 100 : -1;
  }
  BOOST_DESCRIBE_CLASS(Rows, (Component), (), (), ())
};

TEST_F(ControlsTest, ListKeepsFewCells) {
  Files::SetContentFolder("tests/unit/engine_ui/content");
  UiRect* window = Box("Window", {0, 0, 400, 600});
  UiList* list = window->Object()->Add<UiList>();
  list->horizontal = false;
  list->content = Box("Content", {0, 0, 400, 0}, window->Object());
  list->cellTemplate = Template("row");          // 200 high
  Rows* rows = Make("Source")->Add<Rows>();
  list->Build(rows);
  ASSERT_EQ(list->Cells().size(), 4u);           // 200 + 100 + 200 + 100
  // The window's top is at 300 in the world. Rows 0 and 1 take 300 canvas units, which are 150
  // there.
  EXPECT_FLOAT_EQ(list->CellOf(2)->Find<UiRect>()->WorldBounds().Top(), 150);

  list->JumpTo(50);
  Frame();
  EXPECT_EQ(list->Cells().front().index, 50);
  EXPECT_NEAR(list->CellOf(50)->Find<UiRect>()->WorldBounds().Top(), 300, 0.01f);
  for (int i = 0; i < 40; ++i) {                 // upwards over rows that were never measured: nothing jumps
    Ref<SceneObject> shown = list->CellOf(list->Cells().back().index - 1);
    float before = shown->Find<UiRect>()->WorldBounds().y;
    // 50 canvas units are 25 in the world. The row watched must move by just that, even when a row
    // above it turns out to have another height than was assumed.
    list->content->SetAnchoredPosition(list->content->AnchoredPosition() - Vec2{0, 50});
    Frame();
    EXPECT_NEAR(shown->Find<UiRect>()->WorldBounds().y, before - 25, 0.01f);
  }
  EXPECT_LE(list->content->Object()->Children().size(), 7u);

  const Vec2 place = list->content->AnchoredPosition();
  list->draggable = false;                       // by the player; it stays a list of rows
  Drag({100, 100}, {100, 250});
  // Time for any movement left over from the drag to show itself.
  Frame(30);
  EXPECT_EQ(list->content->AnchoredPosition(), place);
  list->JumpTo(3);
  Frame();
  EXPECT_EQ(list->Cells().front().index, 3);

  rows->count = 2;
  rows->filled.clear();
  list->Rebuild();
  Frame(60);
  EXPECT_EQ(list->Cells().size(), 2u);
  // The list was scrolled to row 3, which no longer exists, so it must come back to the top.
  EXPECT_FLOAT_EQ(list->CellOf(0)->Find<UiRect>()->WorldBounds().Top(), 300);
  rows->DestroyNow();
  EXPECT_FALSE(list->IsBuilt());
  // The source is gone, and a frame must pass without asking it for rows.
  Frame();
}

TEST_F(ControlsTest, WheelRestsOnAnItem) {
  Files::SetContentFolder("tests/unit/engine_ui/content");
  UiRect* window = Box("Window", {0, 0, 400, 600});
  UiWheel* wheel = window->Object()->Add<UiWheel>();
  wheel->cellTemplate = Template("row");
  wheel->spacing = 100;
  std::vector<int> selected;
  wheel->onSelected.Add([&](int index) { selected.push_back(index); });
  Rows* rows = Make("Source")->Add<Rows>();
  wheel->Build(rows);
  wheel->JumpTo(100);                            // one beyond the last: it comes in from there
  wheel->ScrollTo(96, 0.5f);
  Frame(10);
  // Still on its way after 10 frames, and exactly at rest on the item 30 frames later.
  EXPECT_NE(wheel->Velocity(), 0);
  Frame(30);
  EXPECT_EQ(wheel->Position(), 96);
  EXPECT_EQ(wheel->Velocity(), 0);
  EXPECT_LE(wheel->Cells().size(), 9u);
  EXPECT_TRUE(selected.empty()) << "only a finger selects";

  // 40 under the finger are 80 canvas units, against a spacing of 100. The throw may carry it
  // further, so the test asks for a lower item and not for a certain one.
  Drag({100, 100}, {100, 60}, 4);                // down by most of an item, and thrown
  Frame(120);
  ASSERT_EQ(selected.size(), 1u);
  EXPECT_LT(selected[0], 96);
  EXPECT_EQ(wheel->Position(), selected[0]);
  EXPECT_EQ(wheel->Velocity(), 0);

  wheel->JumpTo(5);                              // far from where it last turned to
  // 30 of 100 units, spread over 60 steps so that no throw comes of it: the wheel stands off the
  // item, then returns to 5.
  Drag({100, 100}, {100, 85}, 60);               // hardly moved: at rest again soon
  EXPECT_NE(wheel->Position(), 5);
  Frame(20);
  EXPECT_EQ(wheel->Position(), 5);
}

}  // namespace
