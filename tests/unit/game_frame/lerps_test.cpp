/*
 * Checks the small animations for scale, rotation, position and colour: each has to reach its
 * goal, come to rest and be able to start again where that is asked. They run on frames of a
 * sixtieth of a second, and values are compared with some tolerance because a frame seldom meets
 * the exact moment.
 */
#include "game/frame/ui/lerp_color.h"
#include "game/frame/ui/lerp_position.h"
#include "game/frame/ui/lerp_rotation.h"
#include "tests/unit/game_frame/saved_game.h"

namespace {

class LerpsTest : public SavedGameTest {
 protected:
  static void Run(float seconds) {
    for (int frame = int(seconds * 60); frame > 0; --frame) Stage::RunFrame(1 / 60.0, false);
  }
  // The settings are made while the object is inactive, because a lerp may act on them as soon as
  // it wakes: the one that grows by its curve is at scale 0 right after this call.
  template <class T, class SetUp>
  static T* Make(SetUp&& setUp) {
    SceneObject* object = SceneObject::Create("Thing");
    object->SetActive(false);
    T* lerp = object->Add<T>();
    setUp(*lerp);
    object->SetActive(true);
    return lerp;
  }
};

TEST_F(LerpsTest, APulseGoesThereAndBackAndEnds) {
  auto* pulse = Make<LerpScale>([](LerpScale& it) { it.scaleIncrease = 0.5f; });
  pulse->StartLerp();
  Run(0.2f);
  // The peak is 1 + 0.5 = 1.5 after 0.2 seconds, and the way back is done by 0.5.
  EXPECT_NEAR(pulse->Object()->LocalScale().x, 1.5f, 0.06f);
  Run(0.3f);
  EXPECT_EQ(pulse->lerpState, LerpState::Neutral);
  EXPECT_NEAR(pulse->Object()->LocalScale().x, 1, 0.06f);

  pulse->StartLerp(0.5f);
  Run(0.4f);
  EXPECT_EQ(pulse->Object()->LocalScale().x, 0) << "hidden until its time";
  Run(0.7f);
  EXPECT_NEAR(pulse->Object()->LocalScale().x, 1, 0.06f);
}

TEST_F(LerpsTest, GrowsByItsCurveFromNothing) {
  auto* grown = Make<LerpScale>([](LerpScale& it) { it.lerpState = LerpState::ScaleToCurve; });
  EXPECT_EQ(grown->Object()->LocalScale().x, 0);
  Run(1);
  // Compared with the curve's own end, so the test holds if the curve is changed.
  EXPECT_NEAR(grown->Object()->LocalScale().x, AnimationCurvesHolder::GetCurveByType(AnimationCurves::Spring).At(1), 0.01f);
}

TEST_F(LerpsTest, TurnsEveryTimeItIsAsked) {
  auto* turn = Make<LerpRotation>([](LerpRotation&) {});
  for (float angle : {50.0f, 90.0f}) {
    turn->StartCustomlerp({}, {0, 0, angle}, 0.2f);
    Run(0.1f);
    EXPECT_NE(turn->lerpState, LerpState::Neutral);
    Run(0.8f);
    EXPECT_NEAR(turn->Object()->LocalRotation().Angle(), angle, 0.1f);
    EXPECT_EQ(turn->lerpState, LerpState::Neutral);
  }
}

TEST_F(LerpsTest, RandomMovesStayWithinTheirBoundsAndStopWhenTheyAreDone) {
  auto* moves = Make<LerpWorldPosition>([](LerpWorldPosition& it) { it.bounds = {2, 4}, it.lerpCount = 3; });
  moves->StartRandomLerp();
  std::set<float> places;
  for (int i = 0; i < 60; ++i) {
    Run(1 / 30.0f);
    Vec3 at = moves->Object()->LocalPosition();
    // The bounds are full widths around the middle: 2 and 4 allow 1 and 2 to each side.
    EXPECT_TRUE(std::abs(at.x) <= 1 && std::abs(at.y) <= 2);
    // Each round takes two frames, so this collects from about 1.57 seconds on, after the three
    // moves of 0.4 seconds. A single x means that it rests.
    if (i > 45) places.insert(at.x);
  }
  EXPECT_EQ(places.size(), 1u) << "three times take 1.2 seconds";
}

TEST_F(LerpsTest, FlashesAndComesBackToItsColour) {
  auto* flash = Make<LerpColor>([](LerpColor& it) { it.sprite = it.Object()->Add<SpriteRenderer>(); });
  flash->StartCustomLerp();
  Run(0.2f);
  EXPECT_LT(flash->sprite->GetColor().g, 0.2f);
  Run(1);
  EXPECT_EQ(flash->sprite->GetColor(), Color::WHITE);
}

}  // namespace
