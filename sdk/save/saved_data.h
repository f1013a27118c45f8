#pragma once
#include <string>
#include "engine/scene/event.h"
#include "sdk/save/save_file.h"

/// The one store of everything that is kept: texts by key. A change is at once in memory and in the preferences, and
/// about a second later in the file "saved_data.json". A file is written beside it first and must read back before it
/// takes the place; the one before stays as a backup, while there is room.
///
/// So there are up to four saves: the file, the half-written one, the backup and the preferences. Each carries its number,
/// which grows with the first change after a save. A start reads the newest one that is whole, and never mixes them. Only a
/// file that somebody has edited or put there comes first, whatever its number: it becomes the newest.
///
/// Main thread. `Init` comes first; the root component calls it and then `Update` in every frame.
class SavedData {
 public:
  /// May run again, after the files have been replaced by others.
  static void Init();
  static void Update();
  /// A start hasn't found the save where it should be: the cause.
  static inline Event<const std::string&> onRecovered;

  static std::string GetString(const std::string& key, const std::string& otherwise = {});
  static int GetInt(const std::string& key, int otherwise = 0);
  static double GetDouble(const std::string& key, double otherwise = 0);
  static std::string GetJSON(const std::string& key, const std::string& otherwise = {});
  static void SetString(const std::string& key, std::string value);
  static void SetInt(const std::string& key, int value);
  static void SetDouble(const std::string& key, double value);
  static void SetJSON(const std::string& key, std::string text) { SetString(key, std::move(text)); }
  static bool HasKey(const std::string& key);
  static void DeleteKey(const std::string& key);

  static void SetModified();
  /// What was just won doesn't wait for the autosave, only for the end of its frame: by then all that belongs to it is set.
  static void SaveSoon() { time_since_first_modification = autosave_timeout; }
  /// Starts writing now. With given pairs those are written, and the statistics are taken from them.
  static bool Save(const SavedPairs* given = nullptr);
  /// Writes the store into a folder below the data folder, which must exist.
  static void Export(const std::string& folder);
  /// Deletes all progress: files, preferences and memory.
  static void Clear();
  /// While it is locked, nothing changes any more: what is ending can't write its old values into other progress.
  static void SetLocked(bool value) { is_locked = value; }
  static bool IsLocked() { return is_locked; }
  static void SetAutosaveTimeout(double seconds) { autosave_timeout = seconds; }
  static void SetAutosaveState(bool enabled) { autosave_enabled = enabled; }

  // ---- The player's statistics ----
  static inline std::string player_id;
  static inline bool first_run = false;              // this launch made a new player
  static inline int session_num = 1;                 // launches, this one included
  static inline double total_play_time = 0;          // seconds over all launches
  static inline double first_launch_timestamp = 0;   // seconds since 1970
  static inline int first_launch_version_code = 0;
  static inline int last_launch_version_code = 0;    // of the launch before

  static constexpr const char* SAVED_DATA_FILE = "saved_data.json";
  static constexpr const char* SAVED_DATA_FILE_TEMP = "saved_data_temp.json";
  static constexpr const char* SAVED_DATA_FILE_BACKUP = "saved_data_backup.json";
  static constexpr const char* SAVE_NUMBER_KEY = "save_number";
  static constexpr int ERROR_LIMIT = 5;              // reports sent in one run

 private:
  static void ReadFiles(const std::string& folder);
  static void ReadMirror();
  static void LoadPlayer();
  static void MakePlayer();
  static std::string MakePlayerId();
  static bool SetSaveParameters(const SavedPairs* given);
  static void SaveToFile(std::string text, const std::string& folder);
  static void SendError(const std::string& message);

  static inline SavedPairs pairs;
  static inline bool initialized = false, is_locked = false;
  static inline bool has_modifications = false;
  static inline double time_since_first_modification = 0;
  static inline double autosave_timeout = 1;
  static inline double retry_delay = 0;              // seconds more, after writes that failed
  static inline bool autosave_enabled = true;
  static inline int error_counter = 0;
};
