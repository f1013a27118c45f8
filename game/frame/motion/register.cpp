/*
 * Hands the motion components to ClassRegistry, grouped by kind: depth and floor, following,
 * pulsing, effects and self-ending ones, and a few helpers. A type named here must be declared by
 * a header above, so a new one needs both its include and a place in a list.
 */
#include "game/frame/motion/register.h"
#include "engine/scene/authored.h"
#include "game/frame/motion/blinking_light.h"
#include "game/frame/motion/destroy_timer.h"
#include "game/frame/motion/follow_object.h"
#include "game/frame/motion/markers.h"
#include "game/frame/motion/parallax.h"
#include "game/frame/motion/particles_controller.h"
#include "game/frame/motion/pulse.h"
#include "game/frame/motion/scale_by_z.h"
#include "game/frame/motion/shadow.h"

void RegisterMotion() {
  ClassRegistry::Add<ScaleByZ, Shadow, PutObjectOnGround, VerticalParallax, HorizontalParallax>();
  ClassRegistry::Add<FollowObject, MirrorTargetMovement, GoToTarget, LockEulerAngles>();
  ClassRegistry::Add<PulsateButton, PulsateAnimation, UIPulsate, SpinAnimation, BlinkingLight>();
  ClassRegistry::Add<ParticlesController, DestroyTimer, DestroySelf, DestroyIfInvisible>();
  ClassRegistry::Add<TriggerCameraMovement, AnimationGenerator, UnparentOnAwake>();
}
