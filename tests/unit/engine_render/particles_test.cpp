/*
 * Steps particle systems through time and checks how many particles live and when an effect ends;
 * lines, gradients and curves are checked beside them. Add returns a system on an inactive object,
 * so that a test can set it up before SetActive starts it. Run then advances every system in steps
 * of a tenth of a second, and the seeded random numbers keep the results repeatable.
 */
#include "engine/base/random.h"
#include "engine/render/gradient.h"
#include "engine/render/line_renderer.h"
#include "engine/render/particle_system.h"
#include "tests/unit/engine_render/scene_fixture.h"

class ParticlesTest : public DrawingTest {
 protected:
  void SetUp() override {
    DrawingTest::SetUp();
    Random::Seed(1);
  }
  ParticleSystem* Add(SceneObject* parent = nullptr) {
    SceneObject* object = SceneObject::Create("Effect", parent);
    object->SetActive(false);
    ParticleSystem* system = object->Add<ParticleSystem>();
    system->rate = 0;
    system->lifetime = {0.5f, 0.5f};
    return system;
  }
  static void Run(float seconds) {
    // The margin keeps the rounding errors of the sum from adding a step.
    for (float time = 0; time < seconds - 1e-3f; time += 0.1f) ParticleSystem::StepAll(0.1f);
  }
};

TEST_F(ParticlesTest, SendsOutByRateAndInBursts) {
  ParticleSystem* system = Add();
  system->rate = 10;
  system->rateMultiplier = 2;
  system->lifetime = {10, 10};
  // The first burst sends five at 0.35 and again 0.3 later. The second has a probability of zero.
  system->bursts = {{0.35f, {5, 5}, 2, 0.3f, 1}, {0.5f, {100, 100}, 1, 0, 0}};
  system->Object()->SetActive(true);
  Run(0.3f);
  EXPECT_NEAR(system->ParticleCount(), 6, 1);
  Run(0.7f);
  // Twenty a second for one second, and ten from the bursts.
  EXPECT_NEAR(system->ParticleCount(), 30, 1) << "two bursts of five; the improbable one never";
  Run(2);
  EXPECT_NEAR(system->ParticleCount(), 30, 1) << "its duration is over";
  system->Clear();
  EXPECT_FALSE(system->IsPlaying());
}

TEST_F(ParticlesTest, AGroupEndsWithItsLongestSystem) {
  ParticleSystem* outer = Add();
  outer->duration = 0.3f;
  outer->whenStopped = WhenStopped::Deactivate;
  ParticleSystem* inner = Add(outer->Object());
  inner->duration = 1;
  // Sent out at 0.95 with half a second to live, these last until about 1.45, long after the outer
  // system's own 0.3 seconds.
  inner->bursts = {{0.95f, {3, 3}}};
  inner->Object()->SetActive(true);
  int stopped = 0;
  outer->onStopped.Add([&] { ++stopped; });
  outer->Object()->SetActive(true);
  Run(1.4f);
  EXPECT_TRUE(outer->IsPlaying());
  EXPECT_EQ(stopped, 0);
  Run(0.3f);
  EXPECT_EQ(stopped, 1);
  EXPECT_FALSE(outer->Object()->IsActive());
  outer->Object()->SetActive(true);
  EXPECT_TRUE(outer->IsPlaying()) << "it can play again";
  Run(2);
  EXPECT_EQ(stopped, 2);
}

TEST_F(ParticlesTest, AFinishedEffectRemovesItself) {
  Ref<ParticleSystem> system = Add();
  system->looping = true;
  system->rate = 20;
  system->whenStopped = WhenStopped::Destroy;
  system->Object()->SetActive(true);
  for (int i = 0; i < 30; ++i) Stage::RunFrame(0.1), ParticleSystem::StepAll(0.1f);
  ASSERT_TRUE(system);
  EXPECT_GT(system->ParticleCount(), 5);
  system->Stop();
  // The last particles live for half a second after the stop, so 0.8 seconds are enough for the
  // object to be destroyed, which the Ref shows.
  for (int i = 0; i < 8; ++i) Stage::RunFrame(0.1), ParticleSystem::StepAll(0.1f);
  EXPECT_FALSE(system);
}

TEST_F(ParticlesTest, ClearLinesAreEvenWhereTheyTurn) {
  LineRenderer* line = SceneObject::Create("Line")->Add<LineRenderer>();
  line->points = {{-3, 0}, {0, 3}, {3, 0}, {-3, 0}};
  line->width = 1;
  line->color = {1, 1, 1, 0.5f};
  line->closed = true;
  const Image& image = Frame();
  uint32_t brightest = 0;
  for (uint32_t pixel : image.pixels) brightest = std::max(brightest, pixel & 255);
  // Half-transparent white over black gives 0x80. Where pieces of the line overlapped at a corner
  // it would be brighter.
  EXPECT_EQ(brightest, 0x80u) << "more would be drawn twice";
  EXPECT_EQ(At(0, 0), 0x808080u);
  EXPECT_EQ(At(-1.5f, 1.5f), 0x808080u);
  EXPECT_EQ(At(0, 1.5f), 0u);
}

TEST(GradientAndCurve, HoldTheirEndsAndNeverOvershoot) {
  const Gradient gradient{{{0.2f, {1, 0, 0}}, {0.6f, {0, 0, 1}}}};
  EXPECT_EQ(gradient.At(-1), Color(1, 0, 0));
  EXPECT_FLOAT_EQ(gradient.At(0.4f).b, 0.5f);
  EXPECT_EQ(gradient.At(5), Color(0, 0, 1));
  // The flat stretch between two equal keys is where a smooth curve through the points would rise
  // above 1.
  const Curve curve{{{0, 0}, {0.2f, 1}, {0.6f, 1}, {1, 0}}};
  float before = 0;
  for (float t = 0; t <= 1; t += 0.01f) {
    const float value = curve.At(t);
    EXPECT_GE(value, 0);
    EXPECT_LE(value, 1.0001f);
    EXPECT_LT(std::abs(value - before), 0.1f);
    before = value;
  }
  EXPECT_EQ(curve.At(0.2f), 1);
  // A curve without keys returns the fallback.
  EXPECT_EQ(Curve().At(0.5f, 3), 3);
}
