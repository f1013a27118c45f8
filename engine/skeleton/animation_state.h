#pragma once
#include <memory>
#include <string_view>
#include <vector>
#include "engine/scene/event.h"
#include "engine/skeleton/skeleton.h"

/// One play of an animation: queued, running, or over. Keep it as long as you like: once it is over it says how far
/// it came, and changes to it do nothing. An empty one answers like one that is over.
class TrackEntry {
 public:
  TrackEntry() = default;
  explicit operator bool() const { return play != nullptr; }
  bool operator==(const TrackEntry&) const = default;

  const std::string& Name() const;         // empty for the empty animation
  int Track() const;
  bool IsQueued() const;                   // waits behind another
  bool IsCurrent() const;                  // plays on its track now
  bool IsComplete() const;                 // has come to its end, at least once

  float Duration() const;                  // of the animation, seconds
  float TrackTime() const;                 // since it started, at its own speed; over all loops
  void SetTrackTime(float seconds);
  float TimeScale() const;
  void SetTimeScale(float factor);         // 0 holds it
  void SetAnimationEnd(float seconds);     // complete there, or begin anew
  float MixTime() const;                   // of the fade from the one before
  void SetMixTime(float seconds);
  float MixDuration() const;
  void SetMixDuration(float seconds);
  float Alpha() const;
  void SetAlpha(float share);              // how much it shows over the tracks below

  // Raised while the state moves on, after all tracks have moved; never inside the call that set the animation.
  // What was replaced or cleared by code raises nothing more.
  Event<>& Started() const;                // became current
  Event<>& Completed() const;              // at the end of every loop

 private:
  friend class AnimationState;
  friend class AnimationMixer;
  struct Play;
  explicit TrackEntry(std::shared_ptr<Play> play) : play(std::move(play)) {}
  std::shared_ptr<Play> play;
};

/// Plays animations on numbered tracks; higher tracks lie over lower ones. A new animation fades in from the one before,
/// or from what the other tracks show, by its authored mix. Rotations turn the shorter way.
class AnimationState {
 public:
  explicit AnimationState(SkeletonAsset data);
  AnimationState(const AnimationState&) = delete;
  ~AnimationState();

  /// Now; drops what was queued. An unknown name is logged and plays the empty animation.
  TrackEntry Set(int track, std::string_view animation, bool loop);
  TrackEntry Set(int track, const AnimationReference& animation, bool loop) { return Set(track, animation.name, loop); }
  /// Behind the last one of the track. Delay 0: when that one completes (a looping one: its current loop); above 0:
  /// seconds after that one's start; below 0: so long before its end.
  TrackEntry Queue(int track, std::string_view animation, bool loop, float delay = 0);
  TrackEntry Queue(int track, const AnimationReference& animation, bool loop, float delay = 0) {
    return Queue(track, animation.name, loop, delay);
  }
  /// The empty animation shows the tracks below, after a fade.
  TrackEntry SetEmpty(int track, float mixDuration = 0);
  TrackEntry QueueEmpty(int track, float mixDuration = 0, float delay = 0);
  void Clear(int track);                   // at once, without a fade; drops what was queued
  void ClearAll();

  TrackEntry Current(int track) const;     // empty when nothing plays there

  /// Moves all tracks on, then raises their events.
  void Update(float seconds);
  /// Poses the skeleton.
  void Apply(Skeleton& skeleton) const;

  Event<const TrackEntry&> onStart, onComplete;
  Event<const TrackEntry&, const AnimationEvent&> onEvent;

 private:
  friend class AnimationMixer;
  using Play = TrackEntry::Play;
  using PlayPointer = std::shared_ptr<Play>;
  enum class Moment { Start, Complete, Event };
  struct Message {
    PlayPointer play;
    Moment moment;
    const AnimationEvent* event;
  };

  PlayPointer Make(int track, std::string_view animation, bool loop) const;
  PlayPointer MakeEmpty(int track, float mixDuration) const;
  static void Drop(PlayPointer play);      // and all that is queued behind it
  TrackEntry SetNow(PlayPointer play);
  TrackEntry Enqueue(PlayPointer play, float delay);
  void Begin(PlayPointer play);            // makes it the current one, fading from the one before
  void Advance(PlayPointer play, float seconds);
  void CollectMessages(const PlayPointer& play, double until);

  SkeletonAsset data;
  std::vector<PlayPointer> tracks;         // what is current; null: nothing
  std::vector<Message> messages;
  bool raising = false;
  bool moved = false;                      // an update has passed: the skeleton was seen
};
