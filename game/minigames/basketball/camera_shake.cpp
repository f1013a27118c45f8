/*
 * Moves the object to a random offset from its resting place each frame while time is left, then
 * puts it back exactly there.
 */
#include "game/minigames/basketball/camera_shake.h"
#include "engine/base/random.h"
#include "engine/scene/authored.h"
#include "engine/scene/clock.h"

void CameraShake::FrameStep() {
  if (shakeDuration <= 0) return;
  shakeDuration -= Clock::DeltaTime() * decreaseFactor;
  const Vec3 way = Quat::FromAngle(Random::Range(0.0f, 360.0f)) * Vec3(Random::Value() * shakeAmount, 0, 0);
  camTransform->SetLocalPosition(shakeDuration > 0 ? originalPos + way : originalPos);
}

REGISTER_COMPONENT(CameraShake)
