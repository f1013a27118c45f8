#include "sdk/ui/scene_object_optimiser.h"

void SceneObjectOptimiserBase::Reinitialize() {
  Camera* camera = Camera::Main();
  camTransform = camera ? camera->Object() : nullptr;
  halfWidth = camera ? camera->HalfWidth() : 0;
  boundDistance = halfWidth + halfWidth * VISIBILITY_MULTIPLIER;
}

void SceneObjectOptimiserBase::FrameStep() {
  if (!camTransform) return;
  float distance = Position().x - camTransform->Position().x;
  inCameraView = distance < boundDistance && distance > -boundDistance;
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
  if (!inCameraView) particles->Stop();
  else if (!particles->IsPlaying()) particles->Play();
}
