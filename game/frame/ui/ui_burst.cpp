/*
 * Draws a burst from numbers that are rolled once. Play rolls direction, speed, turn, size and
 * picture of each spark and notes the time; Draw moves nothing on, but works out each place from
 * the burst's age alone.
 */
#include "game/frame/ui/ui_burst.h"
#include "engine/base/random.h"
#include "engine/scene/authored.h"
#include "engine/scene/clock.h"

void UiBurst::Enabled() {
  UiGraphic::Enabled();
  if (playsAtStart) Play();
}

void UiBurst::Play() {
  sparks.clear();
  for (int i = 0; i < count; ++i) {
    // Each spark gets its own slice of the circle and a random place in it, so that no side stays
    // bare: with 12 sparks, number 3 flies at 90 to 117 degrees.
    float way = (float(i) + Random::Range(0.0f, 0.9f)) / float(count) * 2 * PI;
    // Draw uses this index again, so `pictures` must not shrink while a burst runs.
    sparks.push_back({Vec2(std::cos(way), std::sin(way)) * Random::Range(speed.x, speed.y), Random::Range(0.0f, 360.0f),
                      Random::Range(-360.0f, 360.0f), size * Random::Range(0.6f, 1.2f), uint8_t(Random::Range(0, int(pictures.size())))});
  }
  startTime = Clock::Time();
}

void UiBurst::Draw(Painter& painter, const Mat34& world, const Color& tint) {
  float age = float(Clock::Time() - startTime);
  if (age >= time || pictures.empty()) return;
  float left = 1 - age / time;
  // Full strength for the first half of the time, then an even fade.
  Color light = (color * tint).WithAlpha((color * tint).a * std::min(1.0f, left * 2));
  // The speed falls evenly to zero, so a spark covers half of velocity times time: 800 a second
  // over 0.7 seconds ends 280 units out, before gravity.
  for (const Spark& spark : sparks) {
    // It slows down on its way out, and sinks a little.
    Vec2 at = spark.velocity * (time / 2 * (1 - left * left)) - Vec2(0, gravity / 2 * age * age);
    float half = spark.size / 2 * std::min(1.0f, left * 1.6f);
    Mat34 place = world * Mat34::From(Vec3(at), Quat::FromAngle(spark.angle + spark.spin * age), {1, 1, 1});
    painter.Stretch(*pictures[spark.picture], {-half, -half, half * 2, half * 2}, place, {light});
  }
}

REGISTER_COMPONENT(UiBurst)
