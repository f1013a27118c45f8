/*
 * Copies the player's files into a named folder and back. Saving, loading and clearing share one
 * list of files, GetCachedFiles, so what a snapshot leaves out is also what Clear spares. Both
 * directions first wait for the task queue, since a write still under way could otherwise land in
 * the middle of the copying. After a load or a reset SavedData is read anew before the event tells
 * the others to do the same.
 */
#include "sdk/debug/game_snapshots.h"
#include <algorithm>
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/data/task_queue.h"
#include "sdk/save/saved_data.h"

namespace {
/// Paths with any of these in them are left out.
constexpr const char* files_exclude_paths[] = {GameSnapshotController::FOLDER_NAME_GAME_SNAPSHOTS, "app_config", "games_data.json", "cache/", "Engine/",
                                               "GoogleService-Info", "vungle_cache/", "no_backup/"};
}  // namespace

// Folder("..") would be the data folder itself and Folder("") the folder of all snapshots, and
// both Create and Remove delete what Folder gives them.
bool GameSnapshotController::IsValidName(std::string_view name) {
  const auto isInvalid = [](unsigned char letter) { return letter < 32 || letter == '/' || letter == '\\'; };
  return !Trim(name).empty() && Trim(name) != "." && Trim(name) != ".." && std::ranges::none_of(name, isInvalid);
}

std::string GameSnapshotController::Folder(const std::string& name) { return Files::DataPath(Text(FOLDER_NAME_GAME_SNAPSHOTS, "/", name)); }

/// Below the player's folder, each folder before what is in it; links are left alone.
std::vector<Files::Entry> GameSnapshotController::GetCachedFiles() {
  std::vector<Files::Entry> found = Files::List(Files::DataFolder(), true);
  std::erase_if(found, [](const Files::Entry& entry) {
    // The slash lets a pattern such as "cache/" match the folder itself, listed as "cache", and
    // not just what lies in it. The match may be anywhere in the path.
    const std::string path = entry.path + (entry.isFolder ? "/" : "");
    return entry.isLink || std::ranges::any_of(files_exclude_paths, [&](const char* excluded) { return path.find(excluded) != std::string::npos; });
  });
  return found;
}

void GameSnapshotController::CreateSnapshot(const std::string& name) {
  if (Trim(name).empty()) return LogWarning("GameSnapshotController::CreateSnapshotLocal Empty game snapshot name provided");
  if (!IsValidName(name)) return LogWarning(Text("'", name, "' is no name for a game snapshot"));
  const std::string folder = Folder(name);
  TaskQueue::Wait();                             // for what is still being written
  // The old folder goes first, so that no file of an earlier snapshot is left among the new ones.
  if (!Files::Remove(folder) || !Files::MakeFolder(folder)) return;
  for (const Files::Entry& entry : GetCachedFiles()) {
    const std::string copy = folder + "/" + entry.path;
    entry.isFolder ? Files::MakeFolder(copy) : Files::Copy(Files::DataPath(entry.path), copy);
  }
  // Comes after the copying, so that the current values take the place of any older saved file
  // copied under the same name.
  SavedData::Export(Text(FOLDER_NAME_GAME_SNAPSHOTS, "/", name));              // as it is now, not as it was saved last
  TaskQueue::Wait();
}

bool GameSnapshotController::Load(const GameSnapshot& snapshot) {
  const std::string folder = Folder(snapshot.name);
  if (!IsValidName(snapshot.name) || !Files::Exists(folder)) {
    LogWarning("Failed loading Game Snapshot. Path doesn't exist.");
    return false;
  }
  // Past the checks: from here on the present progress is gone.
  Clear();
  // With &= the copy is made even when an earlier one failed, so one bad file doesn't keep the
  // rest from coming back.
  bool isWhole = true;
  for (const Files::Entry& entry : Files::List(folder, true))
    if (!entry.isFolder && !entry.isLink) isWhole &= Files::Copy(folder + "/" + entry.path, Files::DataPath(entry.path));
  SavedData::Init();
  OnSavedDataReplaced.Raise();
  return isWhole;
}

void GameSnapshotController::ResetSavedData() {
  Clear();
  SavedData::Init();
  OnSavedDataReplaced.Raise();
}

void GameSnapshotController::Clear() {
  TaskQueue::Wait();
  SavedData::Clear();
  for (const Files::Entry& entry : GetCachedFiles())
    if (!entry.isFolder) Files::Remove(Files::DataPath(entry.path));
}

void GameSnapshotController::RemoveSnapshot(const GameSnapshot& snapshot) {
  // The order matters: a name that isn't valid must not reach Files::Remove.
  if (IsValidName(snapshot.name) && Files::Remove(Folder(snapshot.name))) return OnSnapshotDeletedEvent.Raise();
  LogError("GameSnapshotController:RemoveSnapshot, Failed removing snapshot directory. Reason: see above");
}

std::vector<GameSnapshot> GameSnapshotController::GetSnapshots() {
  const std::string folder = Files::DataPath(FOLDER_NAME_GAME_SNAPSHOTS);
  std::vector<GameSnapshot> snapshots;
  if (!Files::Exists(folder)) return snapshots;
  // A folder whose creation time can't be read is still listed, with the earliest date.
  for (const Files::Entry& entry : Files::List(folder))
    if (entry.isFolder) snapshots.push_back({Files::CreationTime(folder + "/" + entry.path).value_or(DateTime::MIN), entry.path});
  return snapshots;
}
