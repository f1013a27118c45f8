#pragma once
#include "engine/skeleton/animation_state.h"

/// What a `TrackEntry` points to.
struct TrackEntry::Play {
  enum class Stage { Queued, Current, Fading, Over };

  std::shared_ptr<const Animation> animation;      // null: the empty one
  int track = 0;
  bool loop = false;
  Stage stage = Stage::Queued;
  bool dropped = false;                    // by code: raises nothing more
  bool completed = false;                  // at least once, while it was the current one
  bool moved = false;                      // an update has passed since it became current

  float end = 0;                           // seconds
  double time = 0;                         // since the start, over all loops
  double toldUntil = -1;                   // events up to here were raised
  bool startTold = false;
  float timeScale = 1;
  float alpha = 1;
  float mixTime = 0, mixDuration = 0;

  // When it starts, in the time of the one before it.
  float delay = 0;
  double notBefore = 0;                    // that one's time when this was queued
  int loops = 1;                           // of that one, to be waited for

  std::shared_ptr<Play> next;              // queued behind it
  std::shared_ptr<Play> from;              // what it fades from
  // How far each bone turned at last to get here from the plays before, then from the tracks below: to go on the same
  // way round.
  std::vector<float> turns;

  Event<> onStart, onComplete;

  /// Where in the animation it is.
  float AnimationTime() const {
    if (end <= 0) return 0;
    return float(loop ? std::fmod(time, double(end)) : std::min(time, double(end)));
  }
  /// How far it has taken over from what it fades from.
  float Fade() const { return !from || mixTime >= mixDuration ? 1 : std::max(mixTime / mixDuration, 0.0f); }
};
