#pragma once
#include <array>
#include <memory>
#include <string>
#include <string_view>
#include <vector>
#include "engine/data/asset.h"
#include "engine/data/json.h"
#include "engine/scene/tween.h"

/// How a value arrives at a key from the one before it.
struct KeyEase {
  Ease ease = Ease::Linear;
  bool step = false;                       // it keeps the old value until this key

  /// "linear", "in", "out", "inout", "sine", "back", "elastic", "bounce" or "step"; nothing is linear.
  static bool Read(std::string_view name, KeyEase& into);
  float Share(float t) const { return step ? 0 : ease == Ease::Linear ? t : Eased(ease, t); }
};

/// The authored states of an `Animator`, shared by all who play them. Its path is that of the file below
/// content/resources/animations, without ".json"; docs/timelines.md describes the format.
class Timelines {
 public:
  static std::shared_ptr<const Timelines> LoadAsset(const std::string& path);
  static bool Exists(const std::string& path);
  static std::shared_ptr<const Timelines> Read(const Json& json, const std::string& file);

  using Values = std::array<float, 4>;
  struct Key {
    float time = 0;
    Values values{};
    KeyEase ease;
    Json content;                          // of a track that sets a described value
  };
  struct Track {
    enum class Kind { X, Y, Z, Angle, Scale, ScaleX, ScaleY, Active, Color, Field };
    std::string object;                    // path below the animator's object; empty: itself
    Kind kind = Kind::X;
    std::string component, field;          // "SpriteRenderer", "sprite"
    int line = 0;                          // in the file
    std::vector<Key> keys;
    Values At(float time) const;
    int KeyAt(float time) const;           // the last one that has come
  };
  struct Call {
    float time = 0;
    std::string object, operation, argument;
  };
  struct Condition {
    enum class Test { Trigger, Equal, Unequal, Above, Below } test = Test::Trigger;
    std::string value;
    float number = 0;
  };
  struct Transition {
    int to = 0;
    bool atEnd = false;                    // not before the state has come to its end
    std::vector<Condition> when;           // all of them
  };
  struct State {
    std::string name;
    float length = 0;                      // seconds
    bool loop = false;
    float speed = 1;
    std::vector<Track> tracks;
    std::vector<Call> calls;               // by time
    std::vector<Transition> next;
    // Another state's tracks mix in while a value goes from one number to another.
    int blendWith = -1;
    std::string blendBy;
    float blendFrom = 0, blendTo = 1;
  };

  int Find(std::string_view state) const;  // -1 when absent

  std::string file;                        // for messages
  std::vector<State> states;
  std::vector<Transition> always;          // from any state
};
using TimelinesAsset = Asset<Timelines>;
