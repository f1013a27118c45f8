/*
 * Checks components that move, scale or switch off objects by themselves as frames pass. Each test
 * places objects in the TouchTest room, steps time with Frame or Wait at 60 frames a second, and
 * reads the transforms or active flags left behind. Followers get a few frames before their leader
 * moves, because they keep the distance they start with.
 */
#include "game/frame/motion/follow_object.h"
#include "game/frame/motion/parallax.h"
#include "game/frame/motion/particles_controller.h"
#include "game/frame/motion/pulse.h"
#include "game/frame/motion/scale_by_z.h"
#include "game/frame/motion/shadow.h"
#include "tests/unit/game_touch/touch_test.h"

namespace {

class MotionTest : public TouchTest {};

TEST_F(MotionTest, DepthMakesSmallerAndShadowsStayOnTheFloor) {
  SceneObject* ball = Make("Ball", {2, 6, 4});
  ball->Add<ScaleByZ>()->scaleMultiplier = 2;
  Shadow* shadow = Make("Shadow")->Add<Shadow>();
  shadow->target = ball;
  Frame();
  // Depth 4 gives a factor of 0.9, which the multiplier doubles to 1.8.
  EXPECT_NEAR(ball->LocalScale().x, 2 * 0.9f, 1e-4f);
  // The shadow takes x from the ball and its height from the ball's depth, 4 / 2.7475 = 1.456; the
  // ball's own height of 6 plays no part. It lies 0.01 behind the ball.
  EXPECT_LT(Distance(shadow->Position(), {2, 4 / 2.7475f, 4.01f}), 1e-4f);

  // The offset is shared by all instances, so it is reset here. Each twin then takes the next step
  // of 0.0001, which keeps objects of equal depth apart.
  ScaleByZ::offs = 0;
  SceneObject* twins[2];
  for (SceneObject*& twin : twins) {
    twin = Make("Twin");
    twin->Add<ScaleByZ>()->incrementOffset = true;
  }
  Frame();
  EXPECT_EQ(twins[0]->Position().z, 0);
  EXPECT_NEAR(twins[1]->Position().z, 1e-4f, 1e-7f);
}

TEST_F(MotionTest, FollowersKeepTheirDistance) {
  SceneObject* leader = Make("Leader", {5, 0, 0});
  SceneObject* mirror = Make("Mirror", {1, 0, 0});
  mirror->Add<MirrorTargetMovement>()->target = leader;
  mirror->Find<MirrorTargetMovement>()->weight = 0.5f;
  SceneObject* riser = Make("Riser");
  riser->Add<VerticalParallax>()->target = leader;
  GoToTarget* seeker = Make("Seeker")->Add<GoToTarget>();
  seeker->Init(leader, 0.5f);
  seeker->Enable();
  Frame(2);
  EXPECT_EQ(mirror->Position().x, 1);                        // nothing has moved yet
  leader->SetPosition({7, 4, 0});
  Frame();
  // The leader went by (2, 4); half of that added to (1, 0) gives (2, 2).
  EXPECT_EQ(mirror->Position(), Vec3(2, 2, 0));
  EXPECT_EQ(riser->Position().y, 2);
  leader->SetPosition({7, 1, 0});
  Wait(0.4f);
  EXPECT_EQ(riser->Position().y, 2);                         // never sinks
  // Init gave the seeker 0.5 s, and at about 0.45 s it hasn't set off.
  EXPECT_EQ(seeker->Position().x, 0);
  Wait(3);
  EXPECT_EQ(seeker->Position(), leader->Position());
}

TEST_F(MotionTest, HintsPulseWhileTheyShow) {
  SceneObject* hint = Make("Hint");
  hint->SetLocalScale(0.6f);
  hint->Add<PulsateAnimation>();
  Wait(0.5f);
  EXPECT_GT(hint->LocalScale().x, 0.7f);
  hint->SetActive(false);
  EXPECT_EQ(hint->LocalScale().x, 0.6f);
}

TEST_F(MotionTest, ParticleGroupSleepsWhenItsLastHasFlown) {
  SceneObject* burst = Make("Burst");
  ParticlesController* group = burst->Add<ParticlesController>();
  for (float duration : {0.2f, 0.6f}) {
    ParticleSystem* system = SceneObject::Create("Part", burst)->Add<ParticleSystem>();
    system->duration = duration;
    system->lifetime = {0.1f, 0.3f};
    group->particles.push_back(system);
  }
  Frame();
  EXPECT_FALSE(burst->IsActive());
  group->Play();
  // The longer system emits for 0.6 s and its last particle may live 0.3 s more, so the group is
  // awake at 0.8 s and asleep at 1 s.
  Wait(0.8f);
  EXPECT_TRUE(burst->IsActive());
  Wait(0.2f);
  EXPECT_FALSE(burst->IsActive());
}

}  // namespace
