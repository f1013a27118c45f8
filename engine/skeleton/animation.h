#pragma once
#include <cstdint>
#include <string>
#include <vector>
#include "engine/base/math.h"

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
  friend class AnimationReader;
  friend class AnimationMixer;
  friend class SkeletonData;

  enum class Curve : uint8_t { Linear, In, Out, InOut, Sine, Back, Elastic, Bounce, Step };
  static float Eased(Curve curve, float t);

  // All keys of all timelines lie in flat lists; a timeline is a stretch of them.
  struct Timeline {
    uint16_t target = 0;                   // channel (bone * 6 + property), or slot
    uint16_t first = 0, count = 0;         // its keys
  };
  struct Key {
    float time = 0, value = 0;
    Curve curve = Curve::Linear;           // of the way to this key
  };
  struct ColorKey {
    float time = 0;
    Color value;
    Curve curve = Curve::Linear;
  };
  struct NameKey {
    float time = 0;
    int attachment = -1;                   // SkeletonData's number of the name; -1: nothing
  };
  struct OrderKey {
    float time = 0;
    std::vector<uint16_t> slots;           // from back to front; empty: the order at rest
  };
  std::vector<Timeline> channels, colors, attachments;
  std::vector<Key> keys;
  std::vector<ColorKey> colorKeys;
  std::vector<NameKey> nameKeys;
  std::vector<OrderKey> orderKeys;
};
