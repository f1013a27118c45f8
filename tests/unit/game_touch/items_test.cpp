/*
 * Drives tappable items, touch events, cool-downs and countdown timers with made-up fingers and
 * frames stepped by hand. The fixture puts a 2 x 2 lamp in the middle of the room that TouchTest
 * builds; the tests feed Press, Move and Lift, one frame each, and then read counters or component
 * state. Cool-downs are run through Wait in frame time, while the countdown is measured against
 * the wall clock, which its test sets and moves itself. TearDown returns to the real clock so that
 * a set date doesn't leak into later tests.
 */
#include "engine/base/wall_clock.h"
#include "engine/device/device.h"
#include "game/frame/input/unlockable_item.h"
#include "game/frame/util/cool_down_timer.h"
#include "game/frame/util/timer.h"
#include "tests/unit/game_touch/touch_test.h"

namespace {

// Counts finished touches. FrameStep polls for the end of the touch, so a test has to run frames
// after a Lift before it reads taps.
class Lamp : public UnlockableItem {
 public:
  void OnTouchEnd() override {
    UnlockableItem::OnTouchEnd();
    ++taps;
  }
  void FrameStep() override { CheckForTouchEnd(); }
  int taps = 0;
  BOOST_DESCRIBE_CLASS(Lamp, (UnlockableItem), (), (), ())
};

class ItemsTest : public TouchTest {
 protected:
  void SetUp() override {
    TouchTest::SetUp();
    SceneObject* object = Make("Lamp");
    lamp = object->Add<Lamp>();
    lamp->collideable = object->Add<Collideable>();
    // The finger finds the lamp by way of the Collideable beside the collider, so this link has to
    // stand before the first Press.
    lamp->collideable->touchable = lamp;
    object->Add<Collider2D>()->size = {2, 2};
    lamp->Init();
  }
  void TearDown() override {
    TouchTest::TearDown();
    WallClock::UseReal();
  }
  Lamp* lamp = nullptr;
};

TEST_F(ItemsTest, TapEndsWhereItBegan) {
  mover->SetAllowMovement(false);          // else the lamp would stay below the finger
  // A unit is 100 pixels. At 96 dpi the limit lies between 29 and 31 pixels, at 192 dpi between 59
  // and 61, so it grows with the density. Each axis is judged by itself: 29 pixels both ways is 41
  // along the diagonal and still a tap. The fourth case moves just 20 pixels but leaves the lamp,
  // whose edge is at x 1.
  struct {
    Vec2 from, to;
    int taps;
    float dpi = 96;
  } cases[] = {
      {{0, 0}, {0, 0}, 1},
      {{0, 0}, {0.29f, -0.29f}, 1},        // 30 pixels in each direction
      {{0, 0}, {0.31f, 0}, 0},
      {{0.9f, 0}, {1.1f, 0}, 0},           // off its edge
      {{0, 0}, {0.59f, 0}, 1, 192},        // a tablet's pixels are small
      {{0, 0}, {0.61f, 0}, 0, 192},
  };
  for (const auto& c : cases) {
    Device::SetScreen(Screen::Width(), Screen::Height(), c.dpi);
    lamp->taps = 0;
    Press(c.from);
    Move(c.to);
    Lift(c.to);
    Frame(3);
    EXPECT_EQ(lamp->taps, c.taps) << c.to.x;
    EXPECT_FALSE(lamp->activeTouch);
  }
  Device::SetScreen(Screen::Width(), Screen::Height(), 96);
}

TEST_F(ItemsTest, SwipeNeverTurnsIntoATapLater) {
  // The camera looks from z -10, so at z -1 this stands nearer to it than the lamp at z 0.
  Thing* passer = Thing::Create({0, 0, -1});
  passer->Object()->SetActive(false);
  lamp->taps = 0;
  Press({});
  passer->Object()->SetActive(true);       // walks in front of it
  // The finger lifts while the lamp is covered. Uncovering it, running more frames and pausing
  // must not produce the tap belatedly.
  Lift({});
  passer->Object()->SetActive(false);
  Frame(2);
  Stage::Pause(true);
  Stage::Pause(false);
  EXPECT_EQ(lamp->taps, 0);

  Press({});                               // nor is it one when the game is put aside under the finger
  // No Lift is fed here: the pause alone has to end the touch, and without counting it.
  Stage::Pause(true);
  EXPECT_EQ(lamp->taps, 0);
  EXPECT_FALSE(lamp->activeTouch);
  Stage::Pause(false);
}

TEST_F(ItemsTest, TouchableEventTellsOfStartHoldAndEnd) {
  SceneObject* object = Make("Bell", {5, 0, 0});
  TouchableEvent* bell = object->Add<TouchableEvent>();
  object->Add<Collideable>()->touchable = bell;
  object->Add<Collider2D>();
  std::string heard;
  bell->TouchStartEvent.Add([&] { heard += "s"; });
  bell->TouchStartEventObjParam.Add([&](SceneObject* who) { heard += who == object ? "S" : "?"; });
  bell->TouchHoldEvent.Add([&] { heard += "h"; });
  bell->TouchEndEvent.Add([&] { heard += "e"; });
  bell->TouchEndEventObjParam.Add([&](SceneObject* who) { heard += who == object ? "E" : "?"; });
  Press({5, 0});
  Move({6, 0});
  Lift({6, 0});
  Frame(2);
  // At start and end the plain event precedes the one with the object. Five frames run in all but
  // two holds are heard, so holding stops with the end. The finger moved a unit away, which
  // doesn't hold back the end.
  EXPECT_EQ(heard, "sShheE");
}

TEST_F(ItemsTest, CoolDownRefusesEverythingAtFirst) {
  CoolDownTimer* timer = Make("Creature")->Add<CoolDownTimer>();
  const SceneObject *slide = Make("Slide"), *bed = Make("Bed");
  EXPECT_TRUE(timer->IsCoolDownCompleteForObject(bed));
  // The bed is refused for its 4 s, and other objects for a shorter time of about 2.5 s: the slide
  // is still refused at 2.4 s and free at 2.6 s, the bed is free by 4.1 s.
  timer->StartTimer(bed, 4);
  Wait(2.4f);
  EXPECT_FALSE(timer->IsCoolDownCompleteForObject(slide));
  Wait(0.2f);
  EXPECT_TRUE(timer->IsCoolDownCompleteForObject(slide));
  EXPECT_FALSE(timer->IsCoolDownCompleteForObject(bed));
  Wait(1.5f);
  EXPECT_TRUE(timer->IsCoolDownCompleteForObject(bed));
  EXPECT_EQ(timer->state, TimerState::None);

  timer->StartTimer(slide);
  timer->Reset();                          // picked up
  EXPECT_TRUE(timer->IsCoolDownCompleteForObject(slide));
}

TEST_F(ItemsTest, TimerCountsDownAndCanBeSkipped) {
  WallClock::Set(*DateTime::From(2026, 5, 1, 12));
  SceneObject* bed = SceneObject::Create("Bed", Make("Floor"));
  SceneObject* object = SceneObject::Create("Timer", bed);
  TextRenderer* text = SceneObject::Create("Text", object)->Add<TextRenderer>();
  SceneObject* bar = SceneObject::Create("Fill", SceneObject::Create("Bar", object));
  Timer* timer = CreateWith<Timer>(object, [&](Timer& it) {
    it.timerText = text;
    it.progressBar = bar;
  });
  // It was created under the bed, and has moved itself up to the bed's parent.
  EXPECT_EQ(object->Parent()->Name(), "Floor");

  const DateTime now = DateTime::Now();
  // 3909 s is 3600 + 5 * 60 + 9. Hours show from one hour on and run past a day, as 93780 s is 26
  // h 3 min; a time already over shows zeros.
  struct {
    double seconds;
    const char* text;
  } cases[] = {{3909, "01:05:09"}, {270, "04:30"}, {3599, "59:59"}, {93780, "26:03:00"}, {-5, "00:00"}};
  for (const auto& c : cases) {
    timer->SetTime(now.AddSeconds(c.seconds), now);
    EXPECT_EQ(text->text, std::string("<mspace=0.6em>") + c.text);
  }

  timer->SetTime(now.AddSeconds(90.4 * 60), now);
  // 45.2 of 90.4 minutes have gone, so the bar stands at half.
  WallClock::Advance(45.2 * 60);
  Frame();
  EXPECT_NEAR(bar->LocalScale().x, 0.5f, 1e-3f);
  WallClock::Set(now);
  EXPECT_FALSE(timer->IsDone());
  timer->Skip();
  // 90.4 minutes left are rounded up to 91. IsDone then reports the end once and is false when
  // asked again.
  EXPECT_EQ(timer->SkipMinutes(), 91);
  EXPECT_TRUE(timer->IsDone());
  EXPECT_FALSE(timer->IsDone());

  timer->SetSkipMinutes(0);
  timer->SetTime(now.AddSeconds(60), now);
  // The clock goes back an hour, and the frame run there must neither finish the timer nor give
  // the bar a negative width. 60 s later it is done, though the clock still reads 59 minutes
  // before its start.
  WallClock::Advance(-3600);
  Frame();
  EXPECT_FALSE(timer->IsDone());
  EXPECT_GE(bar->LocalScale().x, 0);
  WallClock::Advance(60);
  EXPECT_TRUE(timer->IsDone()) << "the clock was set back, and nobody waits for the difference";

  int touches = 0;
  timer->OnTouched.Add([&] { ++touches; });
  object->Add<Collideable>()->touchable = timer;
  object->SetPosition({-5, 0, 0});
  Press({-5, 0});
  EXPECT_FALSE(mover->IsDragging());
  Lift({-5, 0});
  timer->Hide(false);
  Frame();
  Press({-5, 0});
  // Two presses landed on the timer's place, and one of them counts.
  EXPECT_EQ(touches, 1);
}

}  // namespace
