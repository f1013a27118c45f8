#pragma once
#include <string>
#include <vector>
#include "engine/base/wall_clock.h"
#include "engine/data/files.h"
#include "engine/scene/event.h"

/// A named copy of the player's progress.
struct GameSnapshot {
  DateTime creation_date;                        // local
  std::string name;
};

/// Keeps copies of all that the game has saved, each in a folder of its own, and brings them back. What was downloaded or belongs to
/// the device stays as it is.
class GameSnapshotController {
 public:
  static constexpr const char* FOLDER_NAME_GAME_SNAPSHOTS = "game_snapshots";

  /// A name of one folder: nothing that leads elsewhere.
  static bool IsValidName(std::string_view name);
  /// One of the same name is replaced.
  static void CreateSnapshot(const std::string& name);
  /// False when it isn't there, and nothing has changed, or when not all of it could be copied.
  static bool Load(const GameSnapshot& snapshot);
  static void ResetSavedData();
  static void RemoveSnapshot(const GameSnapshot& snapshot);
  static std::vector<GameSnapshot> GetSnapshots();

  static inline Event<> OnSnapshotDeletedEvent;
  /// Other progress took the place of the one that was played. Whoever holds saved values reads them anew.
  static inline Event<> OnSavedDataReplaced;

 private:
  static std::string Folder(const std::string& name);
  static std::vector<Files::Entry> GetCachedFiles();
  static void Clear();
};
