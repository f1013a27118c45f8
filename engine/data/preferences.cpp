// The main thread keeps the values; a second copy belongs to the writing tasks. A flush hands over only what changed,
// so that its cost for a frame doesn't grow with the store.
#include "engine/data/preferences.h"
#include <atomic>
#include <map>
#include <memory>
#include <optional>
#include <utility>
#include <vector>
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/data/files.h"
#include "engine/data/json.h"
#include "engine/data/task_queue.h"

namespace {
constexpr float OLDEST_CHANGE = 1;         // seconds until it is written
constexpr float RETRY_AFTER = 10;          // seconds after a failed write

using Values = std::map<std::string, std::string, std::less<>>;

// Applied in order, so of two changes to one key the later wins.
struct Change {
  std::string key;
  std::optional<std::string> value;        // none: the key is deleted
};

// The writing side of the store. Each queued task holds a share of it, so it outlives a `Reload`
// until the last of them has run.
struct Disk {
  std::string path;
  Values values;                           // touched by this path's tasks only
  bool forgetsBackup = false;              // until a write succeeds: what was deleted must not come back
  // Set by the worker and read on the main thread by `Flush` and `Step`, hence atomic.
  std::atomic<bool> failed = false;

  // "a/b.json" gives "a/b.backup.json".
  std::string BackupPath() const { return path.substr(0, path.rfind('.')) + ".backup.json"; }
  std::string DamagedPath() const { return path.substr(0, path.rfind('.')) + ".damaged.json"; }

  // The changes go into `values` before the file is tried, so they survive a failed write: a retry
  // may come with no changes and still writes everything.
  void Write(bool forgetAll, const std::vector<Change>& changes) {
    if (forgetAll) {
      values.clear();
      forgetsBackup = true;
    }
    for (const Change& change : changes) {
      if (change.value) values[change.key] = *change.value;
      else values.erase(change.key);
    }
    std::string text = "{";
    for (const auto& [key, value] : values) {
      // A size of 1 means that only the brace is there, so the first entry gets no comma.
      text += text.size() > 1 ? ",\n" : "\n";
      Json::AppendQuoted(text, key);
      text += ": ";
      Json::AppendQuoted(text, value);
    }
    text += "\n}\n";
    std::string fresh = path + ".fresh";
    bool isFull = false;
    // The text goes to a file beside the old one first, so a write that fails halfway leaves the
    // old one as it was. `Replace` is tried only after a full write.
    failed = !Files::Write(fresh, text, &isFull) || !Files::Replace(fresh, path, BackupPath());
    if (failed) Files::Remove(fresh);
    // Only while the main file exists; otherwise the backup may be the last copy left.
    if (isFull && Files::Exists(path)) Files::Remove(BackupPath());        // the next try needs its room
    // After a failure the exchange isn't reached, so the flag stays set for the next try.
    if (!failed && std::exchange(forgetsBackup, false)) Files::Remove(BackupPath());
  }
};

struct Store {
  Values values;
  std::vector<Change> changes;
  bool forgetAll = false;                  // before the changes
  float age = 0;                           // seconds since the first of them
  std::shared_ptr<Disk> disk;              // none until the file was read
};
Store store;

// None when the file can't be read or holds no object. `error` is empty when the text is valid
// JSON of another type, such as a list.
std::optional<Values> ReadValues(const std::string& path) {
  std::optional<std::string> text = Files::Read(path);
  if (!text) return std::nullopt;
  std::string error;
  Json json = Json::Parse(*text, &error);
  if (!json.IsObject()) {
    LogError(Text("the preferences in '", path, "' are damaged: ", error.empty() ? "no object" : error));
    return std::nullopt;
  }
  Values values;
  for (const auto& [key, value] : json.Object()) values[key] = value.Text();
  return values;
}

// Reads the file at first use. Functions that touch `store.values` go through here first.
Store& Loaded() {
  if (store.disk) return store;
  store.disk = std::make_shared<Disk>();
  Disk& disk = *store.disk;
  disk.path = Files::PreferencesPath();
  // After a `Reload`, tasks of the former store may still be writing this file.
  TaskQueue::Wait(disk.path);
  std::optional<Values> found;
  if (Files::Exists(disk.path)) {
    found = ReadValues(disk.path);
    // Out of the way, so that the next write doesn't put the damaged file in place of the good
    // backup.
    if (!found) Files::Move(disk.path, disk.DamagedPath());
  }
  if (!found && Files::Exists(disk.BackupPath())) {
    found = ReadValues(disk.BackupPath());
    if (found) LogWarning("using the last good copy of the preferences");
  }
  // Both copies start out equal, and no task knows this disk yet. From here on only the changes
  // carry values across.
  store.values = disk.values = std::move(found).value_or(Values());
  return store;
}
}  // namespace

bool Preferences::Has(std::string_view key) { return Loaded().values.contains(key); }

std::vector<std::string> Preferences::Keys() {
  std::vector<std::string> keys;
  for (const auto& [key, value] : Loaded().values) keys.push_back(key);
  return keys;
}

std::string Preferences::Get(std::string_view key, std::string_view otherwise) {
  auto found = Loaded().values.find(key);
  return found == store.values.end() ? std::string(otherwise) : found->second;
}

int Preferences::GetInt(std::string_view key, int otherwise) {
  auto found = Loaded().values.find(key);
  return found == store.values.end() ? otherwise : ParseInt(found->second).value_or(otherwise);
}

void Preferences::Set(std::string_view key, std::string_view value) {
  auto found = Loaded().values.find(key);
  if (found == store.values.end()) store.values.emplace(key, value);
  else if (found->second == value) return;
  else found->second = value;
  store.changes.push_back({std::string(key), std::string(value)});
}

void Preferences::SetInt(std::string_view key, int value) { Set(key, Text(value)); }

void Preferences::Delete(std::string_view key) {
  auto found = Loaded().values.find(key);
  if (found == store.values.end()) return;
  store.values.erase(found);
  store.changes.push_back({std::string(key), std::nullopt});
}

void Preferences::DeleteAll() {
  Loaded().values.clear();
  // Pending changes are dropped because the task forgets everything first; what is set after this
  // call is queued anew and survives.
  store.changes.clear();
  store.forgetAll = true;
}

void Preferences::Flush() {
  // A failed write is reason enough to go on without changes, as the disk's copy still holds what
  // didn't get out.
  if (!store.disk || (store.changes.empty() && !store.forgetAll && !store.disk->failed)) return;
  TaskQueue::Run(store.disk->path, [disk = store.disk, forgetAll = store.forgetAll, changes = std::move(store.changes)] {
    disk->Write(forgetAll, changes);
  });
  store.changes = {};
  store.forgetAll = false;
  store.age = 0;
}

void Preferences::Step(float unscaledSeconds) {
  if (!store.disk) return;
  bool changed = !store.changes.empty() || store.forgetAll;
  if (!changed && !store.disk->failed) return;
  store.age += unscaledSeconds;
  // Age also grows while a failed write waits. A change that comes 5 seconds after the failed
  // flush is therefore written at the next step, not after the full 10.
  if (store.age >= (changed ? OLDEST_CHANGE : RETRY_AFTER)) Flush();
}

// Without a disk the next use loads again. Writes already handed over still finish.
void Preferences::Reload() { store = {}; }
