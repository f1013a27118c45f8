#include "sdk/save/saved_data.h"
#include <ctime>
#include <set>
#include "engine/base/log.h"
#include "engine/base/random.h"
#include "engine/base/text.h"
#include "engine/data/files.h"
#include "engine/data/preferences.h"
#include "engine/data/task_queue.h"
#include "engine/device/device.h"
#include "engine/device/settings.h"
#include "engine/net/http.h"
#include "sdk/save/shared_keys.h"
#include "sdk/util/math_utils.h"
#include "sdk/util/system_utils.h"
#include "sdk/util/time_utils.h"

namespace {

constexpr const char* QUEUE = "saved data";                // writes run one after another
constexpr const char* DATA_PATH_KEY = "android_persistentDataPath";
constexpr const char* HAS_BACKUP_KEY = "PlayerPref_has_backup";
constexpr const char* NUMBER_IN_FILE_KEY = "save_number_in_file";          // the game never leaves an older save in the file
/// These live in the preferences alone.
const std::set<std::string> PREFERENCE_ONLY = {DATA_PATH_KEY, HAS_BACKUP_KEY, NUMBER_IN_FILE_KEY, SharedKeys::SFX, SharedKeys::MUSIC, SharedKeys::GAME_LAUNCHED};
constexpr const char* SAVES[] = {SavedData::SAVED_DATA_FILE, SavedData::SAVED_DATA_FILE_TEMP, SavedData::SAVED_DATA_FILE_BACKUP};
constexpr uintmax_t ROOM_FOR_BLANKS = 1 << 20;             // bytes; an almost full disk keeps what counts
constexpr double FIRST_RETRY = 2, LONGEST_RETRY = 60;      // seconds

int Number(const SavedPairs& save, const char* key = SavedData::SAVE_NUMBER_KEY) {
  return save.Find(key) ? ParseInt(*save.Find(key)).value_or(0) : 0;
}

/// The greater, the better: whole ones, then newer ones. Saves of older versions have no number, but the seconds played.
std::tuple<bool, int, int> Worth(const SavedPairs& save) {
  return {save.isWhole, Number(save), Number(save) ? 0 : Number(save, "total_play_time")};
}

std::optional<SavedPairs> ReadSave(const std::string& path, std::string& error) {
  std::optional<std::string> text = Files::Read(path);
  return text ? SaveFile::Read(*text, error) : std::nullopt;
}

struct SaveOnDisk {
  std::string path;
  SavedPairs pairs;
};

/// The newest one that is whole; of equals the first. `problems` hears of the others.
std::optional<SaveOnDisk> FindBest(const std::string& folder, std::vector<std::string>& problems) {
  std::optional<SaveOnDisk> best;
  for (const char* name : SAVES) {
    std::string path = folder + "/" + name, error;
    if (!Files::Exists(path)) continue;
    if (name == SavedData::SAVED_DATA_FILE_BACKUP && best && best->pairs.isWhole) break;       // it came before, whatever its number
    std::optional<SavedPairs> read = ReadSave(path, error);
    if (!read || !read->isWhole) problems.push_back(Text("SavedData::GetSavedData: Failed To read ", path, " ", error));
    if (read && (!best || Worth(*read) > Worth(best->pairs))) best = {path, std::move(*read)};
  }
  return best;
}

/// Makes room on a full disk. The best save keeps its name: an older one never takes the file's place.
bool KeepOnlyBest(const std::string& folder) {
  std::vector<std::string> problems;
  const std::optional<SaveOnDisk> best = FindBest(folder, problems);
  if (!best) return false;
  LogWarning("the disk is full: giving up the save file's copies");
  return std::ranges::all_of(SAVES, [&](const char* name) {
    const std::string path = folder + "/" + name;
    return path == best->path || Files::Remove(path);
  });
}

/// On the worker. What went wrong, or "".
std::string WriteChecked(std::string text, const std::string& folder) {
  std::string main = folder + "/" + SavedData::SAVED_DATA_FILE, fresh = folder + "/" + SavedData::SAVED_DATA_FILE_TEMP,
              backup = folder + "/" + SavedData::SAVED_DATA_FILE_BACKUP;
  const int64_t time = std::time(nullptr) * 1'000'000'000;              // whole seconds, which every disk keeps
  SaveFile::Seal(text, time);
  if (Files::FreeSpace(folder) > ROOM_FOR_BLANKS) SaveFile::Pad(text);
  bool isFull = false, isWritten = Files::Write(fresh, text, &isFull);
  if (!isWritten && isFull) isWritten = KeepOnlyBest(folder) && Files::Write(fresh, text);
  if (!isWritten) return "could not write";
  std::string error;
  std::optional<std::string> written = Files::Read(fresh);
  if (!written) return "SavedData::IsJsonFileValid: saved data doesn't exists";
  SaveFile::Read(*written, error);
  if (!error.empty()) return "SavedData::IsJsonFileValid: " + error;
  // Only the names change, as a copy may find no room: should the game end in between, a start finds the new save where it is.
  // The first one stays in two copies, if they fit.
  bool replaced = Files::Exists(main) ? Files::Move(main, backup) && Files::Move(fresh, main) : Files::Copy(fresh, main) || Files::Move(fresh, main);
  Files::SetChangeTime(main, time);
  return replaced && Files::Sync(folder) ? "" : "could not replace the file";
}

SavedPairs ReadPreferences() {
  SavedPairs save;
  for (const std::string& key : Preferences::Keys())
    if (!PREFERENCE_ONLY.contains(key)) save.Set(key, Preferences::Get(key));
  return save;
}

void AddMissing(SavedPairs& save, const SavedPairs& from) {
  for (const SavedPairs::Pair& pair : from.All())
    if (!save.Find(pair.key)) save.Set(pair.key, pair.value);
}

/// A file that the game can't have left so was edited by somebody, or put there: it becomes the newest save.
void AcceptFile(const std::string& folder) {
  const std::string path = folder + "/" + SavedData::SAVED_DATA_FILE;
  std::string problem;
  std::optional<SavedPairs> save = Files::Exists(path) ? ReadSave(path, problem) : std::nullopt;
  if (!save) return;
  const std::string* player = save->Find("player_id");
  const bool isOwn = Number(*save) >= Preferences::GetInt(NUMBER_IN_FILE_KEY) && (!player || *player == Preferences::Get("player_id", *player));
  if (save->isWhole ? isOwn : save->time == Files::ChangeTime(path)) return;             // with its own time it was damaged by the disk
  LogWarning("somebody has changed the save file, or the disk has: it counts as it is");
  // What a few lines written by hand lack is in the preferences, and so is a friend whose name the disk has damaged.
  if (isOwn || !player) AddMissing(*save, ReadPreferences());
  save->Set(SavedData::SAVE_NUMBER_KEY, Text(Preferences::GetInt(SavedData::SAVE_NUMBER_KEY) + 1));
  problem = WriteChecked(SaveFile::Write(*save), folder);
  if (!problem.empty()) LogError(Text("can't go on from '", path, "': ", problem));
}

}  // namespace

// ---- Start ----

void SavedData::Init() {
  TaskQueue::Wait(QUEUE);      // a write still under way would land on top of what is read now
  pairs.Clear();
  player_id.clear();
  has_modifications = false;
  session_num = 1;
  total_play_time = first_launch_timestamp = retry_delay = 0;
  first_launch_version_code = last_launch_version_code = error_counter = 0;

  std::string here = Files::DataFolder(), folder = Preferences::Get(DATA_PATH_KEY, here);
  Preferences::Set(DATA_PATH_KEY, here);
  if (folder != here) {
    onRecovered.Raise("data_path_changed");
    Preferences::Delete(NUMBER_IN_FILE_KEY);             // of another file
  }
  AcceptFile(here);
  ReadFiles(here);
  if (pairs.IsEmpty() && folder != here) ReadFiles(folder);            // else it may be another player's by now
  const bool hasFile = !pairs.IsEmpty(), isKnown = hasFile || Preferences::Get(HAS_BACKUP_KEY, "0") != "0";
  if (!hasFile && isKnown) onRecovered.Raise(Files::Exists(folder + "/" + SAVED_DATA_FILE) ? "file_parse_failed" : "file_does_not_exist");
  ReadMirror();
  if (isKnown) LoadPlayer();
  else MakePlayer();

  int version = SystemUtils::ConvertVersionStringToCode(Device::Version());
  SetInt("last_launch_version_code", version);
  Preferences::Set(HAS_BACKUP_KEY, "1");
  Save();
  initialized = true;
}

void SavedData::ReadFiles(const std::string& folder) {
  std::vector<std::string> problems;
  std::optional<SaveOnDisk> best = FindBest(folder, problems);
  for (const std::string& problem : problems) SendError(problem);
  if (best) pairs = std::move(best->pairs);
}

/// The preferences are a save as well, newer than the files where the game ended before it had written them. Whichever
/// is taken is taken whole, and the preferences are made equal to it. Those from before there were files are no save beside one.
void SavedData::ReadMirror() {
  SavedPairs mirror = ReadPreferences();
  if (Preferences::Get(HAS_BACKUP_KEY, "0") != "0" && Worth(mirror) > Worth(pairs)) {
    pairs = std::move(mirror);
    return;
  }
  // Before saves had numbers, some values stood in the preferences alone.
  if (!pairs.Find(SAVE_NUMBER_KEY)) AddMissing(pairs, mirror);
  for (const SavedPairs::Pair& pair : mirror.All())
    if (!pairs.Find(pair.key)) Preferences::Delete(pair.key);
  for (const SavedPairs::Pair& pair : pairs.All()) Preferences::Set(pair.key, pair.value);
}

void SavedData::LoadPlayer() {
  first_run = false;
  player_id = GetString("player_id");
  session_num = GetInt("session_num", 0) + 1;
  total_play_time = GetInt("total_play_time", 0);
  first_launch_timestamp = GetDouble("first_launch_timestamp", 0);
  first_launch_version_code = GetInt("first_launch_version_code", 0);
  last_launch_version_code = GetInt("last_launch_version_code", 0);
}

void SavedData::MakePlayer() {
  first_run = true;
  first_launch_timestamp = DateTime::UtcNow().UnixSeconds();
  first_launch_version_code = last_launch_version_code = SystemUtils::ConvertVersionStringToCode(Device::Version());
  LogInfo("SavedData doesn't exist, creating new.");
  player_id = MakePlayerId();
}

/// Three digits of the clock and 13 characters out of 0-9 and A-Z.
std::string SavedData::MakePlayerId() {
  int64_t milliseconds = DateTime::UtcNow().Ticks() / (TimeSpan::SECOND / 1000) % 1000;
  std::string id = PaddedText(milliseconds, 3);
  for (int i = 0; i < 13; ++i) {
    int code = Random::Range(48, 84);
    id += char(code < 58 ? code : code + 7);
  }
  return id;
}

// ---- Values ----

std::string SavedData::GetString(const std::string& key, const std::string& otherwise) {
  const std::string* value = pairs.Find(key);
  return value ? *value : otherwise;
}

int SavedData::GetInt(const std::string& key, int otherwise) {
  const std::string* value = pairs.Find(key);
  if (!value) return otherwise;
  if (std::optional<int> number = ParseInt(*value)) return *number;
  LogError(Text("saved value '", key, "' is no whole number but '", *value, "': using ", otherwise));
  return otherwise;
}

double SavedData::GetDouble(const std::string& key, double otherwise) {
  const std::string* value = pairs.Find(key);
  return value ? MathUtils::ParseDouble(*value, otherwise) : otherwise;
}

std::string SavedData::GetJSON(const std::string& key, const std::string& otherwise) {
  std::string text = GetString(key, otherwise);
  // Older versions kept these texts with a backslash before every quote, so also before the first one.
  size_t quote = text.find('"');
  return quote != text.npos && quote > 0 && text[quote - 1] == '\\' ? Replace(text, "\\\"", "\"") : text;
}

void SavedData::SetString(const std::string& key, std::string value) {
  if (is_locked) return;
  Preferences::Set(key, value);
  pairs.Set(key, std::move(value));
  SetModified();
}

void SavedData::SetInt(const std::string& key, int value) { SetString(key, Text(value)); }
void SavedData::SetDouble(const std::string& key, double value) { SetString(key, Text(value)); }

bool SavedData::HasKey(const std::string& key) {
  if (!initialized) Init();
  return pairs.Find(key);
}

void SavedData::DeleteKey(const std::string& key) {
  if (is_locked) return;
  pairs.Remove(key);
  Preferences::Delete(key);
  SetModified();
}

// ---- Saving ----

void SavedData::SetModified() {
  if (has_modifications) return;
  has_modifications = true;
  time_since_first_modification = 0;
  SetInt(SAVE_NUMBER_KEY, GetInt(SAVE_NUMBER_KEY) + 1);    // from here on the preferences are newer than the file
}

void SavedData::Update() {
  double time = TimeUtils::capped_unscaled_delta_time();
  total_play_time += time;
  if (!has_modifications) return;
  time_since_first_modification += time;
  if (autosave_enabled && time_since_first_modification >= autosave_timeout + retry_delay) Save();
}

bool SavedData::SetSaveParameters(const SavedPairs* given) {
  if (given) {
    auto value = [&](const char* key) { return given->Find(key) ? *given->Find(key) : std::string(); };
    std::optional<int> session = ParseInt(value("session_num")), played = ParseInt(value("total_play_time")),
                       version = ParseInt(value("first_launch_version_code"));
    std::optional<double> launched = ParseDouble(value("first_launch_timestamp"));
    if (!session || !played || !version || !launched || !given->Find("player_id")) {
      LogError("Failed parsing save parameters");
      return false;
    }
    player_id = value("player_id");
    session_num = *session;
    total_play_time = *played;
    first_launch_timestamp = *launched;
    first_launch_version_code = *version;
  }
  SetString("player_id", player_id);
  SetInt("session_num", session_num);
  SetInt("total_play_time", int(std::nearbyint(total_play_time)));
  SetDouble("first_launch_timestamp", first_launch_timestamp);
  SetInt("first_launch_version_code", first_launch_version_code);
  return true;
}

bool SavedData::Save(const SavedPairs* given) {
  if (is_locked) return false;
  if (!SetSaveParameters(given)) {
    LogError("Failed saving data.");
    return false;
  }
  if (given) {
    SavedPairs numbered = *given;
    numbered.Set(SAVE_NUMBER_KEY, GetString(SAVE_NUMBER_KEY));
    SaveToFile(SaveFile::Write(numbered), Files::DataFolder());
  } else {
    SaveToFile(SaveFile::Write(pairs), Files::DataFolder());
  }
  Preferences::Flush();
  has_modifications = false;
  return true;
}

void SavedData::SaveToFile(std::string text, const std::string& folder) {
  auto failure = std::make_shared<std::string>();
  const int number = GetInt(SAVE_NUMBER_KEY);
  TaskQueue::Run(
      QUEUE, [text = std::move(text), folder, failure]() mutable { *failure = WriteChecked(std::move(text), folder); },
      [failure, folder, number] {
        if (folder != Files::DataFolder()) {             // a copy of the store, which nothing depends on
          if (!failure->empty()) LogError(Text("can't save a copy in '", folder, "': ", *failure));
          return;
        }
        if (failure->empty()) {
          retry_delay = 0;
          if (number <= GetInt(SAVE_NUMBER_KEY)) Preferences::SetInt(NUMBER_IN_FILE_KEY, number);      // else all was cleared since
          return;
        }
        // It isn't saved, so it still has to be: a little later each time.
        if (retry_delay == 0) SendError(*failure);
        retry_delay = std::clamp(retry_delay * 2, FIRST_RETRY, LONGEST_RETRY);
        SetModified();
      });
}

void SavedData::Export(const std::string& folder) { SaveToFile(SaveFile::Write(pairs), Files::DataPath(folder)); }

void SavedData::Clear() {
  TaskQueue::Wait(QUEUE);
  for (const char* name : SAVES) {
    std::string path = Files::DataPath(name);
    if (!Files::Exists(path)) continue;
    Files::Remove(path);
    LogInfo(Text("Data cleared from ", name));
  }
  Preferences::DeleteAll();
  pairs.Clear();
}

void SavedData::SendError(const std::string& message) {
  LogError(message);
  if (error_counter >= ERROR_LIMIT) return;
  ++error_counter;
  std::string base = Settings::Text("backend_url");
  if (base.empty()) return;
  Http::Get(Text(base, "/v3/insert/temp_event?title=test&bundle_id=", Http::Escape(SystemUtils::GetBundleID()),
                 "&param1=saved_data_error_v2&param2=error_message&event_data=", Http::Escape(message)));
}
