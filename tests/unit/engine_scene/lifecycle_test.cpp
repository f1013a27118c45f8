/*
 * Pins down when components get their steps, and what happens when objects, routines, tweens,
 * calls or event handlers end in the middle of things. Components and callbacks write what happens
 * into the shared list `heard`, and a test compares it as one line of text with the order it
 * expects. Heard empties the list as it reads it, so each comparison covers what came since the
 * last. SceneTest resets the stage around each test and moves time on by whole frames, which makes
 * the number of frames part of what is expected.
 */
#include <gtest/gtest.h>
#include "engine/scene/scene.h"
#include "engine/scene/stage.h"
#include "engine/scene/tween.h"
#include "tests/unit/quiet_log.h"

namespace {

std::vector<std::string> heard;

/// Writes down every step that it gets.
struct Recorder : Component {
  void Created() override { Say("created"); }
  void Enabled() override { Say("enabled"); }
  void FirstFrame() override { Say("first"); }
  void FrameStep() override { Say("frame"); }
  void LateStep() override { Say("late"); }
  void Disabled() override { Say("disabled"); }
  void Destroyed() override { Say("destroyed"); }
  void Quitting() override { Say("quit"); }
  void Say(std::string what) { heard.push_back(Name() + " " + what); }
  BOOST_DESCRIBE_CLASS(Recorder, (Component), (), (), ())
};
struct EarlyRecorder : Recorder {
  // Lower numbers get their frame steps earlier: a component of this kind comes before a plain
  // Recorder although it was added later.
  static constexpr int ORDER = -10;
  BOOST_DESCRIBE_CLASS(EarlyRecorder, (Recorder), (), (), ())
};
struct Quiet : Component {
  BOOST_DESCRIBE_CLASS(Quiet, (Component), (), (), ())
};

std::string Heard() {
  std::string all;
  // The exchange leaves an empty list behind, so a second call returns nothing until more is
  // written.
  for (const std::string& line : std::exchange(heard, {})) all += (all.empty() ? "" : ", ") + line;
  return all;
}

class SceneTest : public testing::Test {
 protected:
  // Ending what is left on the stage may itself write lines, so the list is emptied after the
  // reset.
  void SetUp() override { Stage::Reset(); Heard(); }
  void TearDown() override { Stage::Reset(); Heard(); }
  void Frame(int count = 1) { while (count--) Stage::RunFrame(1.0 / 60, false); }
};

TEST_F(SceneTest, StepsComeInOrderAndOnlyWhereOverridden) {
  EXPECT_EQ(ComponentType::Of<Quiet>().steps, 0);
  // Of the steps that Recorder overrides, the ones for creation, enabling, the first frame and the
  // end have no bit here.
  EXPECT_EQ(ComponentType::Of<EarlyRecorder>().steps, ComponentType::FRAME | ComponentType::LATE | ComponentType::QUIT);

  SceneObject::Create("a")->Add<Recorder>();
  SceneObject::Create("b")->Add<EarlyRecorder>();
  EXPECT_EQ(Heard(), "a created, a enabled, b created, b enabled");
  Frame();
  EXPECT_EQ(Heard(), "b first, a first, b frame, a frame, b late, a late");
  Stage::Quit();
  // Quitting goes by creation and not by ORDER. Both are disabled before either is destroyed.
  EXPECT_EQ(Heard(), "a quit, b quit, b disabled, a disabled, b destroyed, a destroyed");
}

TEST_F(SceneTest, InactiveObjectsAreCreatedAtTheirFirstActivation) {
  SceneObject* parent = SceneObject::Create("parent");
  parent->SetActive(false);
  SceneObject* child = SceneObject::Create("child", parent);
  Recorder* recorder = child->Add<Recorder>();
  Frame();
  EXPECT_EQ(Heard(), "");
  parent->SetActive(true);
  EXPECT_EQ(Heard(), "child created, child enabled");
  Frame();
  // Off and on again brings only "disabled" and "enabled". Creation and the first frame don't come
  // a second time.
  parent->SetActive(false);
  parent->SetActive(true);
  EXPECT_EQ(Heard(), "child first, child frame, child late, child disabled, child enabled");
  recorder->SetEnabled(false);
  Frame();
  EXPECT_EQ(Heard(), "child disabled");

  SceneObject* never = SceneObject::Create("never");
  never->SetActive(false);
  never->Add<Recorder>();
  never->DestroyNow();
  EXPECT_EQ(Heard(), "") << "what was never created gets no end";
}

TEST_F(SceneTest, BothWaysToDestroy) {
  // Refs turn false when their object has gone, so they can be asked after the end, which a plain
  // pointer can't.
  Ref<SceneObject> marked = SceneObject::Create("marked");
  Ref<Recorder> inner = SceneObject::Create("inner", marked.Get())->Add<Recorder>();
  Frame();
  Heard();
  // Destroy only marks the object, which goes with its children when the frame ends. DestroyNow,
  // used further down, acts at once.
  marked->Destroy();
  EXPECT_TRUE(marked && inner) << "readable until the frame ends";
  Frame();
  EXPECT_FALSE(marked || inner);
  EXPECT_EQ(Heard(), "inner disabled, inner destroyed");

  // An object may end itself in the middle of its own step; its operation runs on.
  struct Suicidal : Component {
    void Created() override {
      Object()->DestroyNow();
      heard.push_back("still here");
      // This writes to the component after its object was destroyed, so its memory has to last
      // until the operation returns.
      value = 7;
    }
    int value = 0;
  };
  Ref<SceneObject> copy = SceneObject::Create("copy");
  copy->Add<Suicidal>();
  // Created runs inside Add, so the object is gone before Add returns and its result must not be
  // used.
  EXPECT_FALSE(copy);
  Frame();
  EXPECT_EQ(Heard(), "still here");

  // While it ends, it may end what would have ended with it.
  struct Tidy : Component {
    // The tool is a child and would go with its parent anyway. Ended from here in the middle of
    // that, its recorder must still hear "disabled" and "destroyed" just once.
    void Disabled() override { tool->DestroyNow(); }
    Ref<SceneObject> tool;
  };
  SceneObject* tidy = SceneObject::Create("tidy");
  tidy->Add<Tidy>()->tool = SceneObject::Create("tool", tidy);
  SceneObject::Create("tool's", tidy->FindChild("tool"))->Add<Recorder>();
  tidy->DestroyNow();
  Frame();
  EXPECT_EQ(Heard(), "tool's created, tool's enabled, tool's disabled, tool's destroyed");
}

TEST_F(SceneTest, NothingStartsInWhatEnds) {
  struct Waker : Component {
    // The sleeper was never active, so its recorder isn't created yet. Waking it while its parent
    // ends must not create it now.
    void Disabled() override { sleeper->SetActive(true); }
    Ref<SceneObject> sleeper;
  };
  SceneObject* parent = SceneObject::Create("parent");
  SceneObject* sleeper = SceneObject::Create("sleeper", parent);
  sleeper->SetActive(false);
  sleeper->Add<Recorder>();
  parent->Add<Waker>()->sleeper = sleeper;
  parent->DestroyNow();
  Frame();
  EXPECT_EQ(Heard(), "");
}

TEST_F(SceneTest, ChangesInTheMiddleOfAStep) {
  // The first creates a third and ends the second while the step runs.
  struct Meddler : Component {
    void FrameStep() override {
      // In the second frame the victim has gone and its Ref is false, so only one "third" is made.
      if (!victim) return;
      victim->DestroyNow();
      SceneObject::Create("third")->Add<Recorder>();
    }
    Ref<SceneObject> victim;
  };
  Meddler* meddler = SceneObject::Create("first")->Add<Meddler>();
  meddler->victim = SceneObject::Create("second");
  meddler->victim->Add<Recorder>();
  Frame();
  // "second first" is there because first frames come before any frame step. The third is created
  // and enabled at once, but gets its own first frame only in the next one.
  EXPECT_EQ(Heard(), "second created, second enabled, second first, second disabled, second destroyed, third created, third enabled");
  Frame();
  EXPECT_EQ(Heard(), "third first, third frame, third late");
}

TEST_F(SceneTest, ParentsKeepWorldPoses) {
  SceneObject* parent = SceneObject::Create("parent");
  parent->SetPosition({3, 2, 1});
  parent->SetAngle(90);
  parent->SetLocalScale(2);
  SceneObject* child = SceneObject::Create("child");
  child->SetPosition({5, 5, 5});
  // Without a second argument the pose in the world is kept, so the local one has to make up for
  // the parent's turn and its scale of 2.
  child->SetParent(parent);
  EXPECT_LT(Distance(child->Position(), {5, 5, 5}), 1e-4f);
  EXPECT_NEAR(child->Angle(), 0, 1e-3f);
  EXPECT_NEAR(child->Scale().x, 1, 1e-4f);
  parent->SetPosition({4, 2, 1});
  EXPECT_LT(Distance(child->Position(), {6, 5, 5}), 1e-4f);
  // With false the local values are kept instead, and with no parent they become the pose in the
  // world.
  child->SetParent(nullptr, false);
  EXPECT_LT(Distance(child->Position(), child->LocalPosition()), 1e-6f);
}

struct Worker : Component {
  Routine Count(int to) {
    for (int i = 0; i < to; ++i) {
      heard.push_back("step " + std::to_string(i));
      co_await NextFrame();
    }
  }
  Routine Whole() {
    heard.push_back("begin");
    // The inner routine runs as part of this one: its first step comes without a frame in between,
    // and this goes on in the frame in which the inner one finishes.
    co_await Count(2);
    heard.push_back("counted");
    co_await Seconds(0.1);
    heard.push_back("waited");
    co_await EndOfFrame();
    heard.push_back("end of frame");
  }
  Routine EndsItself() {
    co_await NextFrame();
    Object()->DestroyNow();
    // The routine runs on to its next wait although its owner has gone, but is not taken up again
    // after that.
    heard.push_back("after the end");
    co_await NextFrame();
    heard.push_back("never");
  }
  BOOST_DESCRIBE_CLASS(Worker, (Component), (), (), ())
};

TEST_F(SceneTest, RoutinesRunToTheirFirstWaitAtOnceThenOncePerFrame) {
  Worker* worker = SceneObject::Create("worker")->Add<Worker>();
  RoutineHandle whole = worker->StartRoutine(worker->Whole());
  EXPECT_EQ(Heard(), "begin, step 0");
  Frame();
  EXPECT_EQ(Heard(), "step 1");
  Frame();
  EXPECT_EQ(Heard(), "counted");
  // The wait of 0.1 seconds is 6 frames long. After 5 it is still on, and the two that follow
  // leave room for rounding.
  Frame(5);
  EXPECT_EQ(Heard(), "");
  Frame(2);
  EXPECT_EQ(Heard(), "waited, end of frame");
  EXPECT_FALSE(whole.IsRunning());

  worker->StartRoutine(worker->Count(100));
  worker->Object()->SetActive(false);
  worker->Object()->SetActive(true);
  // Drops the "step 0" that Count wrote when it was started, so that only later steps would show.
  Heard();
  Frame(3);
  EXPECT_EQ(Heard(), "") << "inactivity ends routines for good";

  worker->StartRoutine(worker->EndsItself());
  Frame(3);
  EXPECT_EQ(Heard(), "after the end");
}

TEST_F(SceneTest, FreeRoutinesOutliveWhoeverStartsThem) {
  Worker* worker = SceneObject::Create("worker")->Add<Worker>();
  // Static, so that the lambda lasts longer than the routine made from it.
  static constexpr auto count = []() -> Routine {
    for (int i = 0; i < 3; ++i) {
      heard.push_back(std::to_string(i));
      co_await NextFrame();
    }
  };
  RoutineHandle free = StartFreeRoutine(count());
  worker->Object()->DestroyNow();
  Frame();
  EXPECT_EQ(Heard(), "0, 1");
  // A free routine has no owner to end it, but the reset of the stage does, so "2" is never
  // written.
  Stage::Reset();
  Frame();
  EXPECT_EQ(Heard(), "");
  EXPECT_FALSE(free.IsRunning());
}

TEST_F(SceneTest, FixedStepsKnowTheirOwnLength) {
  struct Panel : Component {
    void RealFixedStep() override { moved += Clock::UnscaledDeltaTime(); }
    void PhysicsStep() override { fallen += Clock::DeltaTime(); }
    float moved = 0, fallen = 0;
  };
  Panel* panel = SceneObject::Create("panel")->Add<Panel>();
  for (int i = 0; i < 10; ++i) Stage::RunFrame(0.1, false);
  // Ten frames of 0.1 make one second. Time that doesn't fill a fixed step yet is still missing
  // from the sum, which the tolerance allows for.
  EXPECT_NEAR(panel->moved, 1, 0.021f);
  EXPECT_NEAR(panel->fallen, 1, 0.021f);
  Clock::SetTimeScale(0);
  for (int i = 0; i < 10; ++i) Stage::RunFrame(0.1, false);
  EXPECT_NEAR(panel->moved, 2, 0.021f) << "also while game time stands";
  EXPECT_NEAR(panel->fallen, 1, 0.021f);
  // Outside the fixed steps the length of the whole frame is given again.
  EXPECT_FLOAT_EQ(Clock::UnscaledDeltaTime(), 0.1f);
}

TEST_F(SceneTest, DelayedCallsAndTweensEndWithTheirOwner) {
  Worker* worker = SceneObject::Create("worker")->Add<Worker>();
  // Added before the earlier one, to show that calls come by their time and not in the order in
  // which they were made.
  worker->CallLater(0.05f, [] { heard.push_back("late call"); });
  worker->CallLater(0.02f, [] { heard.push_back("early call"); });
  Tweens::MoveX(worker->Object(), 2, 0.05f).OnComplete([] { heard.push_back("moved"); });
  // Unlike routines, calls and tweens go on while their owner is inactive.
  worker->Object()->SetActive(false);
  Frame(4);
  EXPECT_EQ(Heard(), "early call, late call, moved");
  EXPECT_EQ(worker->Position().x, 2);

  worker->CallLater(0.01f, [] { heard.push_back("no"); });
  Tweens::Delay(worker->Object(), 0, [] { heard.push_back("no"); });
  // The owner is only marked here, while both calls fall due within the next frames. Neither may
  // come.
  worker->Object()->Destroy();
  Frame(3);
  EXPECT_EQ(Heard(), "");
}

TEST_F(SceneTest, TweensRepeatAndMeetTheirEnds) {
  SceneObject* object = SceneObject::Create("object");
  std::vector<float> values;
  // One way takes 1/30 of a second, so 2 frames. Two ways, there and back, take 4 and end at 0
  // again.
  Tweens::Value(object, 0, 1, 1.0f / 30, [&](float v) { values.push_back(v); }).SetThereAndBack(2).OnComplete([] { heard.push_back("done"); });
  Frame(4);
  EXPECT_EQ(Heard(), "done");
  EXPECT_EQ(values.back(), 0);
  for (int ease = 0; ease <= int(Ease::InOutBounce); ++ease) {
    EXPECT_NEAR(Eased(Ease(ease), 0), 0, 1e-4f) << ease;
    EXPECT_NEAR(Eased(Ease(ease), 1), 1, 1e-4f) << ease;
    // Looks for a jump at the middle, where curves that ease both in and out pass from one half to
    // the other.
    EXPECT_NEAR(Eased(Ease(ease), 0.5f - 1e-4f), Eased(Ease(ease), 0.5f + 1e-4f), 0.01f) << ease;
  }
}

TEST_F(SceneTest, AFailureEndsOnlyTheStepThatHasIt) {
  struct Clumsy : Component {
    void FrameStep() override {
      heard.push_back("tries");
      // The Ref was never set, so using it throws and the line below isn't reached. The step is
      // tried again in the next frame all the same.
      missing->SetActive(false);
      heard.push_back("never");
    }
    Ref<SceneObject> missing;
  };
  QuietLog quiet;
  std::vector<std::string> lines;
  int listener = AddLogListener([&](const LogEntry& entry) { lines.push_back(entry.message); });
  Worker* worker = SceneObject::Create("clumsy")->Add<Clumsy>()->Object()->Add<Worker>();
  Event<> event;
  // Fails while the event is raised; the handler added after it must still be called.
  event.Add([&] { worker->Find<Clumsy>()->missing->SetActive(true); });
  event.Add([] { heard.push_back("heard"); });
  Tweens::Delay(worker->Object(), 0, [] { throw std::runtime_error("a tween's end"); });
  worker->CallLater(0, [] { throw std::runtime_error("a call"); });
  worker->CallLater(0, [] { heard.push_back("called"); });
  Frame(2);
  event.Raise();
  EXPECT_EQ(Heard(), "tries, called, tries, heard");
  // The frame step, the tween, the call and the event handler. The frame step fails in both frames
  // but is logged once.
  EXPECT_EQ(lines.size(), 4u) << "each once";
  EXPECT_NE(lines[0].find("Clumsy: there is no SceneObject"), std::string::npos) << lines[0];
  // The listener writes to a local list, so it has to go before the test returns.
  RemoveLogListener(listener);
}

TEST_F(SceneTest, EventsRaiseOverASnapshot) {
  Event<int> event;
  Worker* worker = SceneObject::Create("worker")->Add<Worker>();
  int first = 0;
  // The handler removes itself by its number, which is known only once Add returns. It therefore
  // captures `first` by reference.
  first = event.Add([&](int value) {
    heard.push_back("first " + std::to_string(value));
    event.Remove(first);
    // Added during the raise with 1, so it is first called with 2.
    event.Add(worker, [](int value) { heard.push_back("bound " + std::to_string(value)); });
  });
  event.Raise(1);
  event.Raise(2);
  worker->Object()->Destroy();
  // The owner is only marked, as no frame has ended since, yet its handler is no longer called.
  event.Raise(3);
  EXPECT_EQ(Heard(), "first 1, bound 2");
}

}  // namespace
