#pragma once
#include <string>

/// The membership's own scenes, by the way in which the device is held. They lie over the running game and unload themselves.
struct MembershipScenes {
  /// Adds a scene to those that are loaded, unless it is there or on its way.
  static void Open(const std::string& name);
  static bool IsOpen(const std::string& name);
  static void Close(const std::string& name);
};
