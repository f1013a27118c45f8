/*
 * Plays, queues and clears animations on the numbered tracks of one skeleton. Each play call goes
 * through GetTrackByIndex, starts the animation in the skeleton's state and hands the new entry to
 * the SpineTrack, which applies its speed. Queued entries go to the caller only, so pausing a
 * track still acts on the entry it was last given.
 */
#include "game/frame/motion/spine_animations_controller.h"
#include "engine/base/random.h"

namespace {
constexpr float RESET_TIME = 0.12f;      // seconds: a creature that stops doesn't twitch
}

void SpineTrack::setAnimation(const TrackEntry& entry) {
  track = entry;
  // A new entry starts at its own speed, so the stored one is set again. This also ends a pause,
  // which changes only the entry and not timeScale.
  track.SetTimeScale(timeScale);
}

void SpineTrack::setTimeScale(float scale) {
  timeScale = scale;
  track.SetTimeScale(scale);
}

SpineTrackPtr SpineAnimationsController::GetTrackByIndex(int ind) {
  SpineTrackPtr& track = tracks[ind];
  if (!track) {
    track = std::make_shared<SpineTrack>(ind);
    // An empty animation gives the track an entry to hold, so it can be paused or slowed before
    // anything has played.
    track->setAnimation(skeletonAnimation->Animations().QueueEmpty(ind));
  }
  return track;
}

TrackEntry SpineAnimationsController::PlayAnimation(const SpineAni& ani, bool loop) {
  return PlayAnimation(ani.refAni, ani.Ind(), loop);
}

TrackEntry SpineAnimationsController::PlayAnimation(const AnimationReference& animation, int trackIndex, bool loop, float endTime) {
  // This must come before Set: on first use it queues an empty animation, which would otherwise
  // wait behind the one just started.
  SpineTrackPtr track = GetTrackByIndex(trackIndex);
  TrackEntry entry = skeletonAnimation->Animations().Set(trackIndex, animation, loop);
  if (endTime > 0) entry.SetAnimationEnd(endTime);
  track->setAnimation(entry);
  return entry;
}

TrackEntry SpineAnimationsController::PlayAnimationAtRandomTime(const SpineAni& ani, bool loop) {
  TrackEntry entry = PlayAnimation(ani, loop);
  // Creatures that start the same loop together don't move in step this way.
  entry.SetTrackTime(Random::Range(0.0f, entry.Duration()));
  return entry;
}

void SpineAnimationsController::PlayRandomAnimation(const std::vector<SpineAni>& list, bool loop) {
  if (!list.empty()) PlayAnimation(Random::Pick(list), loop);
}

TrackEntry SpineAnimationsController::AddToPlaySequence(const AnimationReference& animation, int trackIndex, bool loop, float delay) {
  // Called only so that the track exists and its empty animation stands ahead of this one in the
  // queue.
  GetTrackByIndex(trackIndex);
  return skeletonAnimation->Animations().Queue(trackIndex, animation, loop, delay);
}

TrackEntry SpineAnimationsController::AddToPlaySequence(const SpineAni& ani, bool loop, float delay) {
  return AddToPlaySequence(ani.refAni, ani.Ind(), loop, delay);
}

TrackEntry SpineAnimationsController::AddToPlaySequence(const SpineAni& ani, std::function<void()> completeCallback,
                                                        std::function<void()> startCallback, float delay, bool loop) {
  TrackEntry entry = AddToPlaySequence(ani, loop, delay);
  if (completeCallback) entry.Completed().Add(std::move(completeCallback));
  if (startCallback) entry.Started().Add(std::move(startCallback));
  return entry;
}

void SpineAnimationsController::ClearTrack(const SpineTrackPtr& track) {
  AnimationState& state = skeletonAnimation->Animations();
  state.Clear(track->index);
  // Clearing removes the entry that the track held, so it gets a new empty one.
  track->setAnimation(state.QueueEmpty(track->index));
}

void SpineAnimationsController::ResetTrack(const SpineTrackPtr& track) {
  // Skeletons are posed from rest in every frame, so nothing stays behind once this has faded.
  track->setAnimation(skeletonAnimation->Animations().SetEmpty(track->index, RESET_TIME));
}
