#pragma once
#include <functional>
#include <map>
#include <memory>
#include <vector>
#include "engine/data/describe.h"
#include "engine/skeleton/animated_skeleton.h"

/// The tracks of a creature's skeleton. Toys and others play on `Movement`, or number their tracks themselves.
BOOST_DEFINE_ENUM_CLASS(AnimationTrack, Movement, Emotion, Eat)

/// One animation with the track on which it plays.
struct SpineAni {
  SpineAni() = default;
  SpineAni(AnimationReference refAni, AnimationTrack track) : track(track), refAni(std::move(refAni)) {}

  AnimationTrack Track() const { return track; }
  int Ind() const { return int(track); }
  const AnimationReference& RefAni() const { return refAni; }
  bool operator==(const SpineAni&) const = default;

  AnimationTrack track = AnimationTrack::Movement;
  AnimationReference refAni;
};
BOOST_DESCRIBE_STRUCT(SpineAni, (), (track, refAni))

/// Holds, slows and resumes what one track plays. Queued animations run at their own speed until one is played anew.
class SpineTrack {
 public:
  explicit SpineTrack(int ind) : index(ind) {}

  void setAnimation(const TrackEntry& entry);
  void pause() { track.SetTimeScale(0); }
  void continueT() { track.SetTimeScale(timeScale); }
  void setTimeScale(float scale);

  TrackEntry track;                      // played last
  const int index;
  float timeScale = 1;                   // for all that will be played
};
using SpineTrackPtr = std::shared_ptr<SpineTrack>;

/// Plays animations on the tracks of one skeleton: creatures, toys, machines and mini-games all move by it.
class SpineAnimationsController {
 public:
  explicit SpineAnimationsController(AnimatedSkeleton* skeleton) : skeletonAnimation(skeleton) {}

  // ---- Now. Replaces what the track plays and drops what waits there ----
  TrackEntry PlayAnimation(const SpineAni& ani, bool loop);
  /// An end time above 0 cuts the animation short.
  TrackEntry PlayAnimation(const AnimationReference& animation, int trackIndex, bool loop, float endTime = 0);
  TrackEntry PlayAnimationAtRandomTime(const SpineAni& ani, bool loop);
  void PlayRandomAnimation(const std::vector<SpineAni>& list, bool loop);

  // ---- Behind what the track plays. Delay 0: when that has come to its end; else seconds after its start ----
  TrackEntry AddToPlaySequence(const AnimationReference& animation, int trackIndex, bool loop, float delay = 0);
  TrackEntry AddToPlaySequence(const SpineAni& ani, bool loop, float delay = 0);
  /// Either call may be empty. `completeCallback` comes at the end of every loop.
  TrackEntry AddToPlaySequence(const SpineAni& ani, std::function<void()> completeCallback, std::function<void()> startCallback,
                               float delay = 0, bool loop = false);

  /// Made at the first call.
  SpineTrackPtr GetTrackByIndex(int ind);
  void ClearTrack(const SpineTrackPtr& track);
  /// The same, softly: what its animations did to the skeleton fades within a moment.
  void ResetTrack(const SpineTrackPtr& track);

  /// An entry that the owner watches: it sets and clears it.
  TrackEntry trackableEntry;

  AnimatedSkeleton* Skeleton() const { return skeletonAnimation.Get(); }

 private:
  SkeletonRef skeletonAnimation;
  std::map<int, SpineTrackPtr> tracks;
};
using SpineControllerPtr = std::shared_ptr<SpineAnimationsController>;
