/*
 * Switches skeletons and particles by the object's horizontal distance from the camera. The base
 * step refreshes `inCameraView`, so the derived steps call it before they read the flag.
 */
#include "sdk/ui/scene_object_optimiser.h"
#include "engine/scene/authored.h"

void SceneObjectOptimiserBase::FrameStep() {
  // With a half width of 10, anything nearer than 15 is in view. Without a camera the flag keeps
  // its last value.
  if (camera) inCameraView = std::abs(Position().x - camera->Position().x) < camera->HalfWidth() * (1 + VISIBILITY_MULTIPLIER);
}

void SpineObjectOptimiser::FirstFrame() {
  SceneObjectOptimiserBase::FirstFrame();
  if (!skeleton) skeleton = Find<SkeletonRenderer>();
}

void SpineObjectOptimiser::FrameStep() {
  SceneObjectOptimiserBase::FrameStep();
  if (!skeleton || skeleton->IsEnabled() == inCameraView) return;
  skeleton->SetEnabled(inCameraView);
  if (!inCameraView) return;
  // What began out of view is nearly faded in already.
  TrackEntry current = skeleton->Animations().Current(0);
  if (current) current.SetMixTime(0.95f * current.MixDuration());
}

void ParticleSystemOptimiser::FrameStep() {
  SceneObjectOptimiserBase::FrameStep();
  if (!particles) return;
  if (inCameraView) particles->Play();
  else particles->Stop();
}

REGISTER_COMPONENT(SpineObjectOptimiser, ParticleSystemOptimiser)
