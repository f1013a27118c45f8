/*
 * Runs an Animator through timelines read from JSON and checks what it does to a child object.
 * SetUp builds "Slide" with the animator and its child "Seat" with a Rider, whose members the
 * tracks and calls reach by name. Tests set triggers and numbers or call Play, let time pass with
 * Run, and then look at the seat, the rider and the state.
 */
#include "engine/scene/animator.h"
#include <gtest/gtest.h>
#include "engine/scene/authored.h"
#include "engine/scene/stage.h"
#include "tests/unit/quiet_log.h"

// Content finds it by its plain name.
class Rider : public Component, public Tintable {
 public:
  void Land(std::string how) { heard += how + " "; }
  void Leave() { Object()->DestroyNow(); }
  void Fall() { throw std::runtime_error("too fast"); }
  Color GetColor() const override { return color; }
  void SetColor(const Color& value) override { color = value; }

  std::string mood = "calm", heard;
  Color color;
  // Tracks and calls name these members, as in "Rider.mood" and "Seat:Land(start)", so they must
  // be listed here.
  BOOST_DESCRIBE_CLASS(Rider, (Component), (mood, Land, Leave, Fall), (), ())
};

namespace {

constexpr const char* SLIDE = R"json({"states": {
  "rest": {"next": [{"to": "slide", "when": ["Go", "Speed > 1"]}]},
  "slide": {"tracks": {"Seat": {"x": [[0, 0], [1, 4]], "y": 7, "active": [[0, true], [0.9, false]], "color": [[0, "#ffffff"], [1, "#000000"]],
                                "Rider.mood": [[0, "glad"], [0.5, "thrilled"]]}},
            "calls": [[0, "Seat:Land(start)"], [1, "Seat:Land(end)"]], "then": "rest"},
  "spin": {"loop": true, "length": 1, "tracks": {".": {"angle": [[0, 0], [1, 90]]}}, "calls": [[0.5, "Seat:Land(half)"]],
           "blend": {"with": "tilted", "by": "Speed", "to": 2}},
  "tilted": {"tracks": {".": {"angle": 180}}},
  "end": {"calls": [[0.1, "Seat:Leave"], [0.2, "Seat:Leave"]]},
  "fall": {"calls": [[0.1, "Seat:Fall"], [0.1, "Seat:Land(after)"]]}}})json";

class AnimatorTest : public testing::Test {
 protected:
  static void SetUpTestSuite() {
    ClassRegistry::Add<Rider>();
    RegisterAnimators();
  }
  void SetUp() override {
    SceneObject* slide = SceneObject::Create("Slide");
    seat = SceneObject::Create("Seat", slide);
    rider = seat->Add<Rider>();
    animator = slide->Add<Animator>();
    animator->animations = TimelinesAsset(Timelines::Read(Json::Parse(SLIDE), "slide"));
  }
  void TearDown() override { Stage::Reset(); }
  static void Run(float seconds) {
    // Frames of 0.05 seconds. The added half rounds to the nearest count, so 0.45f gives 9 frames
    // even if the product falls just short of 9.
    for (int i = 0; i < int(seconds * 20 + 0.5f); ++i) Stage::RunFrame(0.05);
  }
  // A Ref, as the state "end" destroys the seat and the test then asks whether it is gone.
  Ref<SceneObject> seat;
  Rider* rider = nullptr;
  Animator* animator = nullptr;
};

}  // namespace

TEST_F(AnimatorTest, MovesSwapsAndCallsThenPutsThingsBack) {
  Run(0.1f);
  EXPECT_TRUE(animator->IsState("rest"));
  animator->SetTrigger("Go");
  Run(0.1f);
  EXPECT_TRUE(animator->IsState("rest")) << "both conditions are needed";
  // The trigger set above is still waiting, so the state changes as soon as the speed passes 1.
  animator->SetFloat("Speed", 1.5f);
  Run(0.05f);
  ASSERT_TRUE(animator->IsState("slide"));
  EXPECT_EQ(animator->GetFloat("Go"), 0) << "the trigger is used up";

  // Half a second into the slide x is halfway from 0 to 4, while the mood, which can't be blended,
  // changes at its key.
  Run(0.5f);
  EXPECT_NEAR(seat->LocalPosition().x, 2, 0.01f);
  EXPECT_EQ(seat->LocalPosition().y, 7);
  EXPECT_NEAR(rider->color.r, 0.5f, 0.01f);
  EXPECT_EQ(rider->mood, "thrilled");
  EXPECT_EQ(rider->heard, "start ");
  // Now at 0.95, past the key at 0.9 that switches the seat off. The call at 1 still reaches it.
  Run(0.45f);
  EXPECT_FALSE(seat->IsActiveSelf());
  Run(0.1f);
  EXPECT_EQ(rider->heard, "start end ");
  EXPECT_TRUE(animator->IsState("rest"));
  EXPECT_EQ(seat->LocalPosition(), Vec3());
  EXPECT_TRUE(seat->IsActiveSelf());
  EXPECT_EQ(rider->mood, "calm");
}

TEST_F(AnimatorTest, LoopsBlendsAndStandsWhereItIsPut) {
  int loops = 0;
  animator->onStateComplete.Add([&](const std::string& state) { loops += state == "spin"; });
  animator->Play("spin");
  // The loop ends at 1 and 2. The call at 0.5 has come twice, as 2.5 is not reached yet, and the
  // angle is 0.45 * 90.
  Run(2.45f);
  EXPECT_EQ(loops, 2);
  EXPECT_EQ(rider->heard, "half half ");
  EXPECT_NEAR(animator->Object()->LocalAngle(), 0.45f * 90, 0.1f);
  animator->SetFloat("Speed", 1);
  Run(0.05f);
  // A speed of 1 is half of the blend's 2, so 45 from the spin and 180 from the tilt count
  // equally: 112.5.
  EXPECT_NEAR(animator->Object()->LocalAngle(), (45 + 180) / 2.0f, 0.1f);

  // Without speed the timeline stays where Play puts it, and a blend of 0 leaves the spin alone:
  // 0.25 * 90 = 22.5.
  animator->speed = 0;
  animator->SetFloat("Speed", 0);
  EXPECT_TRUE(animator->Play("spin", 0.25f));
  Run(1);
  EXPECT_NEAR(animator->Object()->LocalAngle(), 22.5f, 0.1f);
}

TEST_F(AnimatorTest, ACallMayEndWhatItCalls) {
  QuietLog quiet;
  animator->Play("end");
  // The first call destroys the seat, so the second, at 0.2, finds no target and must do no harm.
  Run(1);
  EXPECT_FALSE(seat);
  EXPECT_FALSE(animator->Play("nowhere"));
  EXPECT_TRUE(animator->IsState("end"));
}

TEST_F(AnimatorTest, ACallThatFailsEndsOnlyItself) {
  QuietLog quiet;
  animator->Play("fall");
  Run(0.2f);
  // Both calls are due at 0.1, and the second is made although the first throws.
  EXPECT_EQ(rider->heard, "after ");
}
