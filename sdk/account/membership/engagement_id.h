#pragma once
#include <string>

/// Names one stretch of play: a new id with every scene, but for the membership's own, which belong to the visit that
/// led to them.
class EngagementID {
 public:
  static constexpr int LENGTH_OF_ID = 16;
  static constexpr const char* CHARACTERS = "abcdefghijklmnopqrstuvwxyz0123456789";

  /// Once; again it only makes a new id.
  static void Init();
  static const std::string& GetCurrent() { return current; }
  static void GenerateID();
  static bool ShouldRegenerateID(const std::string& sceneName);

  static inline std::string current;       // empty before `Init`
};
