#pragma once
#include <optional>
#include <string>

/// One running game to a player's folder: two would write over each other's progress. A second start calls the first
/// one forward and hands it the link with which it was started.
class OnlyGame {
 public:
  /// False when another game runs on this folder; this one should then end.
  static bool Enter(const std::string& playerFolder, const std::string& link);
  /// The link of a start that was turned away since the last call, or "" for one without.
  static std::optional<std::string> Caller();
};
