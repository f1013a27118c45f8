/*
 * Sails a ship between minX and maxX, turning it at either end. Now and then it draws a new speed,
 * but only out of view, so no sudden change is seen.
 */
#include "game/toys/decor/ship_mover.h"
#include "engine/base/random.h"
#include "engine/scene/authored.h"
#include "engine/scene/clock.h"

void ShipMover::Created() {
  Object()->Add<ViewWatcher>()->onChanged.Add(this, [this](bool isInView) { canSwapDirection = !isInView; });
}

void ShipMover::FrameStep() {
  if (timeUntilSwitch > 0) timeUntilSwitch -= Clock::DeltaTime();
  // A timer that runs out in view waits here until the ship is out of sight. It starts at 0, so an
  // unseen ship gets its first speed at once.
  if (timeUntilSwitch <= 0 && canSwapDirection) {
    if (!switchSpeedAfterTime.empty()) timeUntilSwitch = Random::Pick(switchSpeedAfterTime);
    if (!speeds.empty()) SetSpeed(Random::Pick(speeds));
  }
  Vec3 place = Object()->LocalPosition();
  // Tests only the end it is heading for. A ship slightly past maxX turns once and doesn't flip
  // again on the way back.
  if (currentSpeed > 0 ? place.x >= maxX : currentSpeed < 0 && place.x <= minX) SetSpeed(-currentSpeed);
  place.x += currentSpeed * Clock::FrameShare();
  Object()->SetLocalPosition(place);
}

void ShipMover::SetSpeed(float speed) {
  currentSpeed = speed;
  Vec3 scale = Object()->LocalScale();
  // The picture heads left at a positive scale, so equal signs mean the wrong heading: speed 2 at
  // scale 1 gives scale -1. Speed 0 keeps the heading.
  if (speed * scale.x <= 0) return;
  scale.x = -scale.x;
  Object()->SetLocalScale(scale);
}

REGISTER_COMPONENT(ShipMover)
