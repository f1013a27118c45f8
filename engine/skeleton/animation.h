#pragma once
#include <cstdint>
#include <string>
#include <vector>
#include "engine/scene/timeline.h"

/// What an animation says at a moment: "step", with a text if it has one.
struct AnimationEvent {
  float time = 0;
  std::string name;
  std::string text;
};

/// Authored movement of a skeleton over some seconds. Touches only the bones and slots that it names, so that
/// others can play beneath it.
class Animation {
 public:
  std::string name;
  float duration = 0;                      // seconds
  float mix = 0;                           // seconds of the fade into it
  int track = 0;                           // the track for which it was written
  std::vector<AnimationEvent> events;      // by time

 private:
  friend class AnimationMixer;
  friend class SkeletonReader;

  struct Key {
    float time = 0, value = 0;
    KeyEase ease;
  };
  struct Timeline {
    uint16_t channel = 0;                  // of the pose: see Skeleton
    uint32_t first = 0, count = 0;         // its stretch of `keys`
  };
  struct AttachmentKey {
    float time = 0;
    uint16_t slot = 0;
    int attachment = -1;                   // SkeletonData's number of the name; -1: nothing
  };
  struct OrderKey {
    float time = 0;
    std::vector<uint16_t> slots;           // from back to front; empty: the order at rest
  };

  float Value(const Timeline& timeline, float time) const;

  std::vector<Timeline> timelines;
  std::vector<Key> keys;                   // of all timelines
  std::vector<AttachmentKey> attachments;  // by slot, then by time
  std::vector<OrderKey> orders;
};
