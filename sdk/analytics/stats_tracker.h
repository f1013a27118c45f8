#pragma once
#include <string>

/// Calls the ad layer's tracking addresses, when the configuration wants it.
class StatsTracker {
 public:
  /// Adds platform, bundle id and version where the address doesn't hold them yet.
  static void CallUrl(std::string url);
};
