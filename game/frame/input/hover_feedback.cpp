/*
 * Turns the Hovering flag into a size: while it is set and hovering is allowed, a share runs up to
 * 1, otherwise back to 0. The share goes through the controller's curve and a short smoothing,
 * then scales the multiplier noted at creation.
 */
#include "game/frame/input/hover_feedback.h"
#include "engine/scene/authored.h"
#include "engine/scene/clock.h"
#include "game/frame/input/hover_feedback_controller.h"
#include "game/frame/motion/scale_by_z.h"

namespace {

constexpr float SWELL_SPEED = 4;               // whole swells a second
constexpr float SMOOTH_TIME = 0.02f;

float Swell(float share) {
  return HoverFeedbackController::instance ? HoverFeedbackController::instance->Swell(share) : share;
}

}  // namespace

void HoverFeedback::Created() {
  if (!scaleByZ) scaleByZ = Find<ScaleByZ>();
  if (scaleByZ) startZScale = scaleByZ->scaleMultiplier;
}

void HoverFeedback::HoverUnder(const PelTouchPtr& touch) {
  hoverTouch = touch;
  Hovering = true;
}

void HoverFeedback::FrameStep() {
  // Ends only a hover that was tied to a finger; one that was set through the flag lasts until the
  // flag is cleared.
  if (hoverTouch && hoverTouch->HasEnded()) {
    Hovering = false;
    hoverTouch = nullptr;
  }
  const bool swells = Hovering && CanHover;
  if (!scaleByZ || (!swells && animationTime == 0 && smoothScale == 0)) return;

  animationTime = Clamp01(animationTime + (swells ? SWELL_SPEED : -SWELL_SPEED) * Clock::DeltaTime());
  // The way back mirrors the curve: at 0.25 it takes 1 - Swell(0.75), so shrinking also starts as
  // the curve begins.
  const float target = swells ? Swell(animationTime) : 1 - Swell(1 - animationTime);
  smoothScale = SmoothDamp(smoothScale, target, scaleVelocity, SMOOTH_TIME, Clock::DeltaTime());
  // Smoothing only comes near 0. Setting it to exactly 0 restores the starting multiplier below
  // and lets the test above skip later frames.
  if (animationTime == 0 && std::abs(smoothScale) < 1e-4f) smoothScale = scaleVelocity = 0;
  scaleByZ->scaleMultiplier = startZScale * (1 + smoothScale * scaleStrength);
}

REGISTER_COMPONENT(HoverFeedback)
