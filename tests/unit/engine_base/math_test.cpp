/*
 * Checks the turning directions, transforms and easing of the math, and the ranges of Random.
 * Rotations are compared by where they take points and not by their angles, because different
 * angles can describe the same turn. The random tests set their own seed, so a failure repeats.
 */
#include "engine/base/math.h"
#include <gtest/gtest.h>
#include "engine/base/random.h"

static void ExpectNear(const Vec3& a, const Vec3& b, float tolerance = 1e-4f) {
  EXPECT_LT(Distance(a, b), tolerance) << a.x << " " << a.y << " " << a.z << " / " << b.x << " " << b.y << " " << b.z;
}

TEST(Math, TurnsCounterClockwiseOnTheScreen) {
  ExpectNear(Quat::FromAngle(90) * Vec3(1, 0, 0), {0, 1, 0});
  EXPECT_NEAR(Quat::FromAngle(-30).Angle(), 330, 1e-3f);
  ExpectNear(Quat::FromEuler({0, 90, 0}) * Vec3(0, 0, 1), {1, 0, 0});
  ExpectNear(Quat::FromEuler({90, 0, 0}) * Vec3(0, 1, 0), {0, 0, 1});
}

TEST(Math, RotationsSurviveTheirAngles) {
  Random::Seed(2);
  for (int i = 0; i < 1000; ++i) {
    // Also straight up and down, where two of the angles turn about one line.
    Vec3 angles{i % 10 ? Random::Range(-180.0f, 180.0f) : 90.0f, Random::Range(0.0f, 360.0f), Random::Range(0.0f, 360.0f)};
    Quat rotation = Quat::FromEuler(angles), again = Quat::FromEuler(rotation.Euler());
    // Two directions that aren't on one line are enough to fix a rotation.
    for (Vec3 v : {Vec3(1, 0, 0), Vec3(0, 1, 0)}) ExpectNear(rotation * v, again * v, 3e-3f);
    ExpectNear(Mat34::From({}, rotation, {1, 1, 1}).Point({1, 2, 3}), rotation * Vec3(1, 2, 3));
    // A rotation and its negated quaternion are the same turn; half way between the two must still
    // be that turn.
    ExpectNear(Quat::Slerp(rotation, again, 0.5f) * Vec3(1, 0, 0), rotation * Vec3(1, 0, 0), 3e-3f);
  }
}

TEST(Math, InvertsTransforms) {
  Mat34 m = Mat34::From({1, 2, 3}, Quat::FromEuler({10, 20, 30}), {2, -3, 0.5f});
  ExpectNear((m * m.Inverse()).Point({4, 5, 6}), {4, 5, 6});
  // A scale of 0 can't be undone, and the result is then the origin rather than infinities or NaN.
  Vec3 lost = Mat34::From({1, 2, 3}, {}, {0, 1, 1}).Inverse().Point({1, 1, 1});
  EXPECT_EQ(lost, Vec3());
}

TEST(Math, SmoothDampArrivesWithoutOvershoot) {
  for (float step : {0.001f, 1 / 60.0f, 0.3f}) {
    float value = 0, velocity = 0, last = 0;
    for (float time = 0; time < 3; time += step, last = value) {
      value = SmoothDamp(value, 10, velocity, 0.3f, step);
      EXPECT_GE(value, last);
      EXPECT_LE(value, 10);
    }
    EXPECT_NEAR(value, 10, 1e-3f);
  }
  float velocity = 0;
  EXPECT_NEAR(SmoothDamp(0, 1000, velocity, 0.3f, 0.01f, 5), 0, 0.051f);      // at most 5 a second
  // Takes the short way, 20 degrees on from 350, and so passes 360 and gives 370, not 10.
  EXPECT_NEAR(SmoothDampAngle(350, 10, velocity, 0, 1), 370, 1e-3f);
}

TEST(Random, KeepsItsBounds) {
  Random::Seed(1);
  uint32_t first = Random::Bits();
  Random::Seed(1);
  EXPECT_EQ(Random::Bits(), first);
  int counts[3] = {};
  for (int i = 0; i < 30000; ++i) {
    float f = Random::Range(-1.0f, 2.0f);
    ASSERT_TRUE(f >= -1 && f <= 2);
    // The upper end is left out for whole numbers: 8 would count past the end of the array. For
    // floats both ends are allowed.
    ++counts[Random::Range(5, 8) - 5];
    ASSERT_FALSE(Random::Chance(0));
    ASSERT_TRUE(Random::Chance(1));
  }
  for (int count : counts) EXPECT_NEAR(count, 10000, 500);
  EXPECT_EQ(Random::Range(3, 3), 3);
  // The width of this range doesn't fit into an int32_t.
  EXPECT_GE(Random::Range(INT32_MIN, INT32_MAX), INT32_MIN);
}
