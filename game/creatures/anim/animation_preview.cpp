/*
 * Plays one chosen animation on a skeleton, starting afresh with a new controller when the
 * animation or its looping changes, while a new `timeScale` takes effect without a restart.
 */
#include "game/creatures/anim/animation_preview.h"
#include "engine/scene/authored.h"

void AnimationPreview::FrameStep() {
  if (animation && (!(played == animation) || playedLoop != loop)) Replay();
  if (track) track->setTimeScale(timeScale);
}

void AnimationPreview::Replay() {
  if (controller) controller->ResetTrack(track);
  controller = std::make_shared<SpineAnimationsController>(Find<SkeletonRenderer>());
  controller->PlayAnimation(animation, int(AnimationTrack::Movement), loop);
  track = controller->GetTrackByIndex(int(AnimationTrack::Movement));
  played = animation;
  playedLoop = loop;
}

REGISTER_COMPONENT(AnimationPreview)
