#include "game/frame/input/register.h"
#include "game/frame/input/aspect_ratio.h"
#include "game/frame/input/camera_movement.h"
#include "game/frame/input/collision_base.h"
#include "game/frame/input/dragging.h"
#include "game/frame/input/input_blocker.h"
#include "game/frame/input/input_manager.h"
#include "game/frame/motion/blinking_light.h"
#include "game/frame/motion/destroy_timer.h"
#include "game/frame/motion/follow_object.h"
#include "game/frame/motion/markers.h"
#include "game/frame/motion/parallax.h"
#include "game/frame/motion/particles_controller.h"
#include "game/frame/motion/pulse.h"
#include "game/frame/motion/scale_by_z.h"
#include "game/frame/motion/shadow.h"
#include "game/frame/toys/cool_down_timer.h"
#include "game/frame/toys/register_toys.h"
#include "game/frame/toys/timer.h"
#include "game/toys/hover_feedback_controller.h"

void RegisterTouch() {
  ClassRegistry::Add<InputManager, Collideable, TouchableEvent, CollisionBase, CollisionDetector, Dragging, touch_test>();
  ClassRegistry::Add<CameraMovement, AspectRatioListener, CameraSizeAdjuster>();
  ClassRegistry::Add<Timer, CoolDownTimer, HoverFeedback, HoverFeedbackController>();
  ClassRegistry::Add<ScaleByZ, Shadow, PutObjectOnGround, VerticalParallax, HorizontalParallax>();
  ClassRegistry::Add<FollowObject, MirrorTargetMovement, GoToTarget, LockEulerAngles>();
  ClassRegistry::Add<PulsateButton, PulsateAnimation, UIPulsate, SpinAnimation, BlinkingLight>();
  ClassRegistry::Add<ParticlesController, DestroyTimer, DestroySelf, DestroyIfInvisible>();
  ClassRegistry::Add<TriggerCameraMovement, AnimationGenerator, UnparentOnAwake>();
}
