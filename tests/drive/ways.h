#pragma once
#include <map>
#include <string>
#include <vector>
#include "engine/base/math.h"

class SceneObject;

/// Where everything that shows was, from frame to frame, to be compared with how it went at another frame rate.
class Ways {
 public:
  explicit Ways(double start = 0) : start(start) {}
  /// After each frame, which ended at that second.
  void Note(double now);
  /// Compares with what this file holds, or writes it where there is none. The result names what went other ways, or "".
  std::string Compare(const std::string& file) const;

 private:
  struct Stay {                            // a while at one place
    float from = 0, to = 0;                // seconds
    Vec2 at;                               // tenths of the screen's height
  };
  using Way = std::vector<Stay>;
  using ByName = std::map<std::string, std::vector<Way>>;        // several things may have the same name

  static Vec2 PlaceOf(const SceneObject& object);
  static bool Passes(const std::vector<Way>& ways, float time, Vec2 at, float slack);
  /// What in `ways` was somewhere without being there in `others`, each with its first such place.
  static std::vector<std::string> FindStrays(const ByName& ways, const ByName& others, float slack, const char* which);
  std::string ToText() const;
  static Ways FromText(const std::string& text);

  double start;
  ByName ways;
  std::map<uint64_t, std::pair<std::string, size_t>> known;      // by the object's id: its name, and which of these it is
  float longestFrame = 0, last = 0;
};
