#pragma once
#include <memory>
#include <string>
#include <vector>
#include "engine/data/asset.h"
#include "engine/data/json.h"
#include "engine/scene/tween.h"

/// Authored states of an `Animator`, shared by all who play them. See docs/timelines.md for the file.
class Timelines {
 public:
  static std::shared_ptr<const Timelines> LoadAsset(const std::string& path);
  static std::shared_ptr<const Timelines> Read(const Json& json, std::string& error);

  struct Key {
    float time = 0;
    float values[4] = {};
    Ease ease = Ease::Linear;              // of the way to this key
    bool step = false;                     // keeps the old value until this key
    Json content;                          // of tracks that set a described value
  };
  struct Track {
    enum class Kind { X, Y, Z, Position, Angle, Scale, ScaleX, ScaleY, Active, Color, Value };
    std::string object;                    // path from the animator's object; empty: itself
    Kind kind = Kind::X;
    std::string component, field;          // of Value: "SpriteRenderer", "sprite"
    std::vector<Key> keys;
  };
  struct Call {
    float time = 0;
    std::string object, operation, argument;
  };
  struct Clip {
    std::vector<Track> tracks;
    std::vector<Call> calls;               // by time
    float length = 0;
  };
  struct Condition {
    enum class Is { Trigger, True, False, Equal, Above, Below };
    std::string value;
    Is is = Is::Trigger;
    float number = 0;
  };
  struct Transition {
    std::string to;
    std::vector<Condition> when;           // all of them
    bool atEnd = false;                    // only once the state has come to its end
    float fade = 0;
  };
  struct State {
    std::string name;
    Clip clip;
    Clip blendTo;                          // mixed in by `blendBy`, from `blendFrom` (none) to `blendUpTo` (wholly)
    std::string blendBy;
    float blendFrom = 0, blendUpTo = 1;
    bool loop = false;
    float speed = 1;
    std::vector<Transition> next;
  };
  std::vector<State> states;
  std::vector<Transition> always;          // from any state
};
using AnimationsAsset = Asset<Timelines>;
