#include "game/frame/input/painting_finger.h"
#include "engine/device/touch.h"
#include "engine/render/camera.h"
#include "engine/scene/clock.h"

namespace {
constexpr float TREMBLE = 0.03f;               // of the screen's height: so far strays a hand that only lies there
constexpr double STROKE_TIME = 2;              // seconds without any more of it, then it no longer draws
}  // namespace

bool PaintingFinger::TryTake(int touching, Vec2 at) {
  const Touch* touch = touching == finger ? nullptr : Touches::Find(finger);
  if (touch && !touch->HasEnded() && Clock::Time() < drawsUntil) return false;
  finger = touching;
  place = at;
  drawsUntil = 0;
  return true;
}

void PaintingFinger::Step(Vec2 at) {
  if (Distance(at, place) <= TREMBLE * float(Screen::Height())) return;
  place = at;
  drawsUntil = Clock::Time() + STROKE_TIME;
}
