/*
 * Feeds touches in screen pixels and checks which object hears which event, which raycaster's hit
 * counts and when a button takes a click. Listener and HalfLink append to the shared string
 * `heard`; Heard() hands it over and empties it, so a comparison covers just what came since the
 * last call. Touch feeds one phase and runs a frame, and Tap and Drag are built on it. Boxes are
 * in canvas units, two to a pixel.
 */
#include "engine/physics/collider_2d.h"
#include "engine/render/camera.h"
#include "engine/ui/raycaster.h"
#include "engine/ui/ui_button.h"
#include "engine/ui/ui_scroll_view.h"
#include "tests/unit/engine_ui/ui_test.h"

namespace {

std::string heard;

/// Writes down every event.
struct Listener : Component, PointerHoverHandler, PointerPressHandler, PointerClickHandler, PointerDragHandler, PointerDropHandler {
  // A blank goes before each entry but the first, so a whole log compares as one string.
  void Say(const char* what) { heard += (heard.empty() ? "" : " ") + Name() + "." + what; }
  void OnPointerEnter(const PointerEvent&) override { Say("enter"); }
  void OnPointerExit(const PointerEvent&) override { Say("exit"); }
  void OnPointerDown(const PointerEvent&) override { Say("down"); }
  void OnPointerUp(const PointerEvent&) override { Say("up"); }
  void OnPointerClick(const PointerEvent&) override { Say("click"); }
  void OnDragBegin(const PointerEvent&) override { Say("begin"); }
  void OnDrag(const PointerEvent&) override { Say("drag"); }
  void OnDragEnd(const PointerEvent&) override { Say("end"); }
  // `dropped` keeps what was let go over this object, so a test can tell the dragged thing from
  // its target.
  void OnDrop(const PointerEvent& event) override { Say("drop"); dropped = event.dragged; }
  Ref<SceneObject> dropped;
  BOOST_DESCRIBE_CLASS(Listener, (Component), (), (), ())
};

/// Takes clicks on its right half only, as a text does on its link.
struct HalfLink : Component, PointerClickHandler {
  // In pixels: the middle of a text that spans 0 to 100 on the screen. What counts is where the
  // finger came down, not where it lifts.
  bool TakesClick(const PointerEvent& event) const override { return event.pressPosition.x > 50; }
  void OnPointerClick(const PointerEvent&) override { heard += "link"; }
  BOOST_DESCRIBE_CLASS(HalfLink, (Component), (), (), ())
};

class PointerTest : public UiTest {
 protected:
  // `heard` outlives a test, so whatever an earlier one left unread is dropped here.
  void SetUp() override { UiTest::SetUp(); heard.clear(); }
  std::string Heard() { return std::exchange(heard, {}); }
  UiRect* Hearing(const char* name, Rect area, SceneObject* parent = nullptr) {
    UiRect* rect = Box(name, area, parent);
    rect->Object()->Add<Listener>();
    return rect;
  }
  /// A button above all that is there; it goes with the tap.
  void TapAButtonThatGoes() {
    UiButton* button = Box("button", {0, 0, 100, 100})->Object()->Add<UiButton>();
    // The object ends within its own click, so the pointer code has to finish the tap without it.
    button->onClick.Add([button] { button->Object()->DestroyNow(); });
    Tap({25, 25});
  }
};

TEST_F(PointerTest, QuickTouchesAreSeenWhole) {
  // All seven events are fed before the first StartFrame, which then deals them out one phase a
  // frame. The first touch's move is folded into its end: from 10 to 14 makes 4.
  Touches::Feed(0, {10, 10}, TouchPhase::Began);
  Touches::Feed(0, {12, 10}, TouchPhase::Moved);
  Touches::Feed(0, {14, 10}, TouchPhase::Ended);
  Touches::Feed(0, {50, 10}, TouchPhase::Began);                 // a stroke: all of its way comes before its end
  Touches::Feed(0, {60, 30}, TouchPhase::Moved);
  Touches::Feed(0, {70, 10}, TouchPhase::Ended);
  Touches::Feed(0, {90, 10}, TouchPhase::Began);
  struct { TouchPhase phase; float x, moved; } frames[] = {
      {TouchPhase::Began, 10, 0}, {TouchPhase::Ended, 14, 4}, {TouchPhase::Began, 50, 0}, {TouchPhase::Moved, 70, 20},
      {TouchPhase::Ended, 70, 0},  {TouchPhase::Began, 90, 0}, {TouchPhase::Stationary, 90, 0}};
  for (auto& wanted : frames) {
    Touches::StartFrame();
    ASSERT_EQ(Touches::All().size(), 1u);
    EXPECT_EQ(Touches::All()[0].phase, wanted.phase);
    EXPECT_EQ(Touches::All()[0].position.x, wanted.x);
    EXPECT_EQ(Touches::All()[0].delta.x, wanted.moved);
    // The stroke's two points share this frame. `position` shows the last alone, so the bend at
    // (60, 30) is found only in Way.
    if (wanted.moved == 20) {
      EXPECT_EQ(Touches::Way(0), (std::vector<Vec2>{{60, 30}, {70, 10}}));
    }
  }
  Touches::CancelAll();
  Touches::StartFrame();
  EXPECT_EQ(Touches::Find(0)->phase, TouchPhase::Canceled);
  Touches::StartFrame();
  EXPECT_TRUE(Touches::All().empty());
}

TEST_F(PointerTest, ClickGoesToTheNearestHandler) {
  UiRect* panel = Hearing("panel", {0, 0, 1000, 1000});
  // It has a picture but no handler yet, so what hits it goes up to the panel.
  UiRect* icon = Box("icon", {100, 100, 100, 100}, panel->Object());
  Tap({75, 75});
  EXPECT_EQ(Heard(), "panel.enter panel.down panel.up panel.click panel.exit");
  icon->Object()->Add<Listener>();
  // Enter reaches the icon and the panel around it, down only the icon. At x = 20 the finger has
  // left the icon, which spans 50 to 100, but not the panel: that one hears no exit until the
  // finger lifts, and gets the drop.
  Touch({75, 75}, TouchPhase::Began);
  Touch({20, 75}, TouchPhase::Moved);            // off the icon, by a drag
  Touch({20, 75}, TouchPhase::Ended);
  EXPECT_EQ(Heard(), "icon.enter panel.enter icon.down icon.exit icon.begin icon.drag icon.up panel.drop icon.end panel.exit");
}

TEST_F(PointerTest, ShortDragIsNoClick) {
  Hearing("a", {0, 0, 1000, 1000});
  // 7 pixels stay below the 8 that begin a drag. The next touch reaches 8, and going back to its
  // start doesn't make it a click again.
  Drag({100, 100}, {107, 100}, 1);
  EXPECT_EQ(Heard(), "a.enter a.down a.up a.click a.exit") << "within the threshold";
  Touch({100, 100}, TouchPhase::Began);
  Touch({108, 100}, TouchPhase::Moved);
  Touch({100, 100}, TouchPhase::Moved);
  Touch({100, 100}, TouchPhase::Ended);
  EXPECT_EQ(Heard(), "a.enter a.down a.begin a.drag a.drag a.up a.drop a.end a.exit") << "though it came back";
}

TEST_F(PointerTest, DraggedThingLetsTheTableFeelTheFinger) {
  UiRect* table = Hearing("table", {1000, 0, 500, 500});
  UiRect* food = Hearing("food", {0, 0, 100, 100});
  Touch({25, 25}, TouchPhase::Began);
  Touch({60, 25}, TouchPhase::Moved);
  // Hits now pass the food by, so the table under the finger can hear enter and drop. The drag
  // stays with the food, which took the press.
  food->Find<UiImage>()->raycastTarget = false;
  food->SetAnchoredPosition({1100, 100});
  Heard();
  Touch({600, 100}, TouchPhase::Moved);
  EXPECT_EQ(Heard(), "table.enter food.drag");
  Touch({600, 100}, TouchPhase::Ended);
  EXPECT_EQ(Heard(), "food.up table.drop food.end table.exit");
  EXPECT_EQ(table->Find<Listener>()->dropped, food->Object());
}

TEST_F(PointerTest, FingersAreApart) {
  Hearing("a", {0, 0, 100, 100});
  Hearing("b", {200, 0, 100, 100});
  Touches::Feed(0, {25, 25}, TouchPhase::Began);
  // Finger numbers needn't follow one another. Each finger has its own press, and a canceled one
  // brings up and exit but no click.
  Touches::Feed(3, {125, 25}, TouchPhase::Began);
  Frame();
  EXPECT_EQ(Heard(), "a.enter a.down b.enter b.down");
  Touch({25, 25}, TouchPhase::Ended, 0);
  Touch({125, 25}, TouchPhase::Canceled, 3);
  EXPECT_EQ(Heard(), "a.up a.click a.exit b.up b.exit");
}

TEST_F(PointerTest, FirstRaycasterWithAHitWins) {
  SceneObject* eye = Make("Camera");
  eye->Add<Camera>();
  eye->Add<WorldRaycaster>();
  SceneObject *far = Make("far"), *near = Make("near");
  far->SetPosition({0, 0, 2});
  for (SceneObject* object : {near, far}) object->Add<Collider2D>();
  UiCanvas* above = Make("Above")->Add<UiCanvas>();
  above->order = 5;
  Frame();
  // Both canvases are still empty, so the world is asked, where the collider at z = 0 comes before
  // the one at z = 2.
  EXPECT_EQ(Raycasters::HitAt({512, 384}).object, near);

  UiRect* low = Box("low", {1000, 700, 100, 100});
  UiRect* high = Box("high", {1000, 700, 100, 100}, above->Object());
  EXPECT_EQ(Raycasters::HitAt({512, 384}).object, high->Object());
  // With a list given, its order decides: `canvas` stands first and wins, although `above` has the
  // higher order.
  Ref<Raycaster> own[] = {canvas->Find<Raycaster>(), above->Find<Raycaster>()};
  EXPECT_EQ(Raycasters::HitAt({512, 384}, own).object, low->Object());

  UiGroup* group = above->Object()->Add<UiGroup>();
  group->blocksRaycasts = false;
  EXPECT_EQ(Raycasters::HitAt({512, 384}).object, low->Object());
  UiRect* window = Box("window", {0, 0, 500, 500});
  // It keeps its place in the world, from pixel 500 on, while the window ends at 250.
  low->Object()->SetParent(window->Object());
  window->Object()->Add<UiMask>();
  EXPECT_EQ(Raycasters::HitAt({512, 384}).object, near) << "masked, what lies outside can't be touched";
}

TEST_F(PointerTest, WhatIsScaledToNothingCatchesNoTouch) {
  UiRect* low = Box("low", {0, 0, 1000, 700});
  UiRect* high = Box("high", {0, 0, 1000, 700});
  Frame();
  for (float scale : {0.0f, 1e-18f}) {                 // what shrinks ever more slowly is never quite gone
    // The upper box would win if it were hit at all; 1e-18 also gets past a plain comparison with
    // zero.
    high->Object()->SetLocalScale(scale);
    EXPECT_EQ(Raycasters::HitAt({100, 100}).object, low->Object()) << scale;
    EXPECT_FALSE(high->ContainsScreenPoint({100, 100})) << scale;
  }
}

TEST_F(PointerTest, CanvasesBeforeACameraAndWithinOthers) {
  SceneObject* eye = Make("Camera");
  eye->SetPosition({20, 3, -10});
  eye->Add<Camera>();
  UiCanvas* board = Make("Board")->Add<UiCanvas>();
  board->mode = UiCanvasMode::Camera;
  board->Object()->SetActive(false);             // shown anew in its new way
  board->Object()->SetActive(true);
  Frame();
  UiCanvas* low = Make("low", board->Object())->Add<UiCanvas>();
  low->Object()->Add<UiImage>();
  low->SetAnchors({0, 0}, {0, 0});
  low->SetOffsets({0, 0}, {200, 200});
  UiRect* high = Box("high", {100, 0, 200, 200}, board->Object());
  // The view is 10 world units high and 13.33 wide on a 4 : 3 screen, with the camera at x = 20 in
  // its middle. The canvas's 1536 units share those 10.
  EXPECT_NEAR(low->WorldBounds().x, 20 - 5 * 4 / 3.0f, 1e-3f);
  EXPECT_NEAR(low->WorldBounds().height, 200 / 1536.0f * 10, 1e-3f);
  // At 75 both are hit (they span 0 to 100 and 50 to 150 pixels) and the later sibling lies on
  // top; at 25 there is only `low`.
  EXPECT_EQ(Raycasters::HitAt({75, 50}).object, high->Object());
  EXPECT_EQ(Raycasters::HitAt({25, 50}).object, low->Object());

  low->order = 1;
  Frame();
  EXPECT_EQ(Raycasters::HitAt({75, 50}).object, low->Object()) << "lifted over its sibling";
}

TEST_F(PointerTest, ButtonInAScrollView) {
  UiRect* window = Box("window", {0, 0, 500, 500});
  UiScrollView* scroll = window->Object()->Add<UiScrollView>();
  // Twice as high as the window, with the upper edges level: -500 + 1000 = 500. The button then
  // spans pixels 50 to 150 in height.
  UiRect* content = Box("content", {0, -500, 500, 1000}, window->Object());
  scroll->content = content;
  UiButton* button = Box("button", {0, 600, 500, 200}, content->Object())->Object()->Add<UiButton>();
  int clicks = 0;
  button->onClick.Add([&] { ++clicks; });
  Frame();
  EXPECT_EQ(scroll->NormalizedPosition().y, 1);
  Tap({100, 100});
  EXPECT_EQ(clicks, 1);

  Touch({100, 100}, TouchPhase::Began);
  EXPECT_TRUE(button->IsPressed());
  // The finger goes up 100 pixels, which is 200 units, so the content should get from -500 to
  // -300.
  for (int y = 110; y <= 200; y += 10) Touch({100, float(y)}, TouchPhase::Moved);
  EXPECT_FALSE(button->IsPressed()) << "the scroll view has taken the finger";
  EXPECT_NEAR(content->AnchoredPosition().y, -300, 1) << "with the finger, from the frame in which the drag began";
  Touch({100, 200}, TouchPhase::Ended);
  EXPECT_GT(scroll->Velocity().y, 100) << "it glides on";
  EXPECT_EQ(clicks, 1);
  Frame(300);
  EXPECT_EQ(scroll->Velocity().y, 0);
  EXPECT_NEAR(scroll->NormalizedPosition().y, 0, 1e-4f) << "and rests at the end";

  scroll->SetVerticalPosition(1);
  Touch({100, 200}, TouchPhase::Began);
  // These 2200 pixels would be 4400 units, but at -1000 the content's upper edge would already
  // reach the window's lower one.
  for (int y = 150; y >= -2000; y -= 50) Touch({100, float(y)}, TouchPhase::Moved);
  EXPECT_GT(content->AnchoredPosition().y, -1000) << "however far the finger pulls, it stays in the window";
  Touch({100, -2000}, TouchPhase::Ended);
  Frame(300);
  EXPECT_EQ(scroll->NormalizedPosition().y, 1) << "and springs back";

  Drag({100, 100}, {115, 100});                  // small fingers slip: the list doesn't go that way
  EXPECT_EQ(clicks, 2);
  // At x = 200 the finger is still on the button, which is 250 pixels wide: it is the distance
  // that costs the click.
  Drag({100, 100}, {200, 100});
  EXPECT_EQ(clicks, 2) << "who wants to move the list sideways buys nothing";
  scroll->SetVelocity({0, 1000});
  Tap({100, 100});
  EXPECT_EQ(clicks, 2) << "nor who stops it as it flies by";

  scroll->draggable = false;
  Drag({100, 100}, {100, 115});
  EXPECT_EQ(clicks, 3) << "only its arrows move it, so a tap may slip along it, too";

  button->interactable = false;
  Tap({100, 100});
  EXPECT_EQ(clicks, 3);
}

TEST_F(PointerTest, ATapMaySlipOffAButton) {
  int clicks = 0;
  Box("button", {0, 0, 100, 100})->Object()->Add<UiButton>()->onClick.Add([&] { ++clicks; });
  // The button ends at pixel 50: a finger lifted 10 beyond it still clicks, one lifted 40 beyond
  // doesn't.
  Drag({45, 25}, {60, 25});
  EXPECT_EQ(clicks, 1);
  Drag({45, 25}, {90, 25});
  EXPECT_EQ(clicks, 1) << "who changes their mind leaves it";
  Touch({45, 25}, TouchPhase::Began);
  // The slip is the same as the first one, which counted; only the cover differs.
  Box("popup", {0, 0, 1000, 1000});
  Touch({60, 25}, TouchPhase::Ended);
  EXPECT_EQ(clicks, 1) << "it is covered by now";
}

TEST_F(PointerTest, HandlersMayEndTheirObjects) {
  Hearing("below", {0, 0, 100, 100});
  TapAButtonThatGoes();
  Frame();
  Heard();
  // Begins two frames after the button went and is swallowed; the tap after the long wait begins
  // 35 frames after it and clicks.
  Tap({25, 25});
  EXPECT_EQ(Heard(), "below.enter below.down below.up below.exit") << "a second tap means the button that has gone";
  Frame(31);
  Tap({25, 25});
  EXPECT_EQ(Heard(), "below.enter below.down below.up below.click below.exit");
}

TEST_F(PointerTest, TapsOnAndOnMeanAButtonThatHasGoneForASecond) {
  Hearing("below", {0, 0, 100, 100});
  TapAButtonThatGoes();
  // The taps begin 26, 53 and 80 frames after the button went. The second comes later than the 35
  // that sufficed above, but only 26 after a swallowed tap, which prolongs the wait. The third is
  // past a second, 60 frames, and counts however close it follows.
  for (bool isAnswered : {false, false, true}) {
    Frame(25);
    Heard();
    Tap({25, 25});
    EXPECT_EQ(Heard().find("click") != std::string::npos, isAnswered);
  }
}

TEST_F(PointerTest, ALinkBesideAButtonThatHasGoneTakesTheNextTap) {
  Box("text", {0, 0, 200, 100})->Object()->Add<HalfLink>();
  TapAButtonThatGoes();
  Frame();
  // As early as a tap that would be swallowed over the button's place, but it falls beside it,
  // where TakesClick agrees.
  Tap({75, 25});
  EXPECT_EQ(Heard(), "link");
}

}  // namespace
