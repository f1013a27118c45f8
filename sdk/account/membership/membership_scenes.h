#pragma once
#include <string>

/// Opens and closes the scenes that lie over the running game; `SubscriptionManager` names them.
struct MembershipScenes {
  /// Adds a scene to those that are loaded, unless it is there or on its way.
  static void Open(const std::string& name);
  static bool IsOpen(const std::string& name);
  /// One of them is on its way.
  static bool IsAnyComing();
  static void Close(const std::string& name);
};
