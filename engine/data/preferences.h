#pragma once
#include <string>
#include <string_view>
#include <vector>

/// Small texts by key that outlive the save files: the last line of recovery, and the volume settings.
/// Main thread. A change is visible at once and on the disk about a second later.
class Preferences {
 public:
  static bool Has(std::string_view key);
  static std::vector<std::string> Keys();
  static std::string Get(std::string_view key, std::string_view otherwise = {});
  static int GetInt(std::string_view key, int otherwise = 0);
  static void Set(std::string_view key, std::string_view value);
  static void SetInt(std::string_view key, int value);
  static void Delete(std::string_view key);
  static void DeleteAll();
  /// Starts writing the changes now, on a worker.
  static void Flush();

  /// Called by the frame loop: flushes changes that are a second old.
  static void Step(float unscaledSeconds);
  /// Forgets what is in memory, written or not; the next use reads the file. For another player's folder.
  static void Reload();
};
