/*
 * Lays sparkles along the way that the element's origin takes through the world. Each drawing
 * first drops those whose time is up, then adds new ones at even steps, and draws them all smaller
 * and fainter with age.
 */
#include "game/frame/ui/ui_trail.h"
#include "engine/scene/authored.h"
#include "engine/scene/clock.h"

namespace {
constexpr float SMALLEST_SCALE = 0.1f;         // of the gap: something that shrinks away doesn't leave endless sparkles
}

void UiTrail::Disabled() {
  UiGraphic::Disabled();
  sparks.clear();
  // Without this, an element that is enabled again elsewhere would draw a trail across the jump.
  last.reset();
}

void UiTrail::Draw(Painter& painter, const Mat34& world, const Color& tint) {
  if (pictures.empty()) return;
  const double now = Clock::Time();
  std::erase_if(sparks, [&](const Spark& spark) { return now - spark.start >= time; });
  const float step = gap * std::max(world.x.Length(), SMALLEST_SCALE);
  if (!last) last = world.origin;
  // With a step of 40, a move of 100 leaves sparkles at 0 and 40 and `last` at 80; the other 20
  // count towards the next drawing.
  for (; Distance(*last, world.origin) >= step; *last += (world.origin - *last).Normalized() * step) {
    Mat34 place = world * Mat34::From({}, Quat::FromAngle(float(count * 77)), {1, 1, 1});
    place.origin = *last;
    sparks.push_back({place, now, count++});
  }
  for (const Spark& spark : sparks) {
    const float left = 1 - float(now - spark.start) / time, half = size / 2 * left;
    const Color light = color * tint;
    const Picture& picture = *pictures[size_t(spark.number) % pictures.size()];
    painter.Stretch(picture, {-half, -half, half * 2, half * 2}, spark.place, {light.WithAlpha(light.a * left)});
  }
}

REGISTER_COMPONENT(UiTrail)
