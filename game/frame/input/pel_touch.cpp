/*
 * Follows one finger in pixels and in world units, and decides a single time whether its beginning
 * was a swipe. `touch` has to be refreshed before each update, since the positions and the swipe's
 * direction are worked out from it.
 */
#include "game/frame/input/pel_touch.h"
#include "engine/scene/clock.h"

namespace {
constexpr double SWIPE_TEST_TIME = 0.05;       // seconds after the landing
}

PelTouch::PelTouch(const Touch& touch, Camera* camera) : touch(touch), camSpace(camera), startTime(Clock::Time()) {
  UpdatePos();
  startPos = pos;
  prevPos = screenPos;
  started = true;
}

PelTouch::PelTouch(Vec2 screenPosition, Camera* camera) : PelTouch(Touch{0, screenPosition, {}, TouchPhase::Began}, camera) {}

void PelTouch::UpdatePos() {
  if (camSpace) pos = camSpace->ToWorld(touch.position);
  screenPos = currentPos = Vec3(touch.position);
  // The constructor's own call ends here: startPos and prevPos aren't set yet, so nothing can be
  // measured.
  if (!started) return;
  if (!swipeTested && Clock::Time() - startTime > SWIPE_TEST_TIME) {
    swipeTested = true;
    swipeDistance = Distance(startPos.XY(), pos.XY());
    if (swipeDistance >= swipeDistanceThreshold) {
      // prevPos is still that of the last update here, so it may only be moved on below.
      swipeDirection = (prevPos - currentPos).XY().Normalized();
      gesture = TouchGesture::Swipe;
    }
  }
  prevPos = screenPos;
}

void PelTouch::Cancel() {
  touch.phase = TouchPhase::Canceled;
  active = false;
}
