#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>
#include "engine/base/wall_clock.h"

/// Whole files by their full path. Whatever fails answers false or nothing and logs one line that names the file.
/// Safe from any thread, as long as two threads don't write the same file: give those to `TaskQueue` with one key.
class Files {
 public:
  // ---- Places. Set them before anything is read; by default $XDG_DATA_HOME/bimblies and ./content ----

  /// The player's folder: DIR/files holds the files, DIR/preferences.json the preferences.
  static void SetPlayerFolder(std::string folder);
  static void SetContentFolder(std::string folder);
  /// Where the player's files lie, without a slash at the end; made when it is first asked for.
  static std::string DataFolder();
  static std::string DataPath(std::string_view name) { return DataFolder() + "/" + std::string(name); }
  static std::string PreferencesPath();
  /// Something that ships with the game: "resources/app_config.android.json".
  static std::string ContentPath(std::string_view name);

  // ---- Files ----

  static bool Exists(const std::string& path);
  static std::optional<std::string> Read(const std::string& path);
  /// The file has its old content or the new one, never a part. Missing folders are made. `isFull` hears whether it failed
  /// for want of space.
  static bool Write(const std::string& path, std::string_view content, bool* isFull = nullptr);
  static bool Append(const std::string& path, std::string_view content);
  /// `fresh` takes the place of `path`, whose old content becomes `backup`. At every moment `path` is whole.
  static bool Replace(const std::string& fresh, const std::string& path, const std::string& backup);
  static bool Copy(const std::string& from, const std::string& to);
  static bool Move(const std::string& from, const std::string& to);
  /// A file, or a folder with all that it holds. True also when there was none.
  static bool Remove(const std::string& path);

  static bool MakeFolder(const std::string& path);
  /// From here on a power cut can't undo what was moved in it.
  static bool Sync(const std::string& folder);
  /// How many bytes still fit on the disk that holds it.
  static uintmax_t FreeSpace(const std::string& path);
  struct Entry {
    std::string path;            // below the listed folder
    bool isFolder = false;
    bool isLink = false;         // to something else, which isn't looked into
  };
  /// When the file or folder came into being, by the device's own clock; of the last change where the disk keeps no more.
  static std::optional<DateTime> CreationTime(const std::string& path);
  /// When it was written last, in nanoseconds since 1970; 0 when there is none. An edit changes it, a worn disk doesn't.
  static int64_t ChangeTime(const std::string& path);
  /// Where the disk allows it.
  static void SetChangeTime(const std::string& path, int64_t time);
  /// All that lies in the folder, by name; with `deep` also what its folders hold, each folder before its content.
  static std::vector<Entry> List(const std::string& folder, bool deep = false);
};
