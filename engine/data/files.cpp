/*
 * Reads, writes, moves and lists files through POSIX calls and std::filesystem, and works out the
 * folders they lie in. The folder paths sit in one shared structure, read and changed under its
 * mutex; the file operations themselves take no lock. Write fills a neighbour ending in ".new" and
 * renames it into place, and Copy goes the same way, while Append writes into the file itself.
 * Failed logs a problem and returns false, so a caller can return its result directly.
 */
#include "engine/data/files.h"
#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>
#include <algorithm>
#include <cerrno>
#include <cstdlib>
#include <cstring>
#include <filesystem>
#include <mutex>
#include "engine/base/log.h"
#include "engine/base/text.h"

namespace fs = std::filesystem;

namespace {
constexpr int64_t SECOND = 1'000'000'000;  // in the times of files

// An empty `player` or `data` means not worked out yet. `data` is derived from `player`, so it has
// to be cleared whenever that changes.
struct Places {
  std::mutex lock;
  std::string player, data, content = "content";
};
Places& GetPlaces() {
  static auto* places = new Places;        // workers may write until the very end
  return *places;
}

// A variable that is set but empty counts as unset. With neither of the two the folder is relative
// to the working directory.
std::string DefaultPlayerFolder() {
  const char* shared = std::getenv("XDG_DATA_HOME");
  if (shared && *shared) return Text(shared, "/bimblies");
  const char* home = std::getenv("HOME");
  return home && *home ? Text(home, "/.local/share/bimblies") : "bimblies";
}

// "/a//" becomes "/a"; the size check keeps "/" itself.
std::string WithoutSlash(std::string folder) {
  while (folder.size() > 1 && folder.back() == '/') folder.pop_back();
  return folder;
}

// The caller must hold the lock, since this may fill in `player`.
const std::string& PlayerFolder(Places& places) {
  if (places.player.empty()) places.player = DefaultPlayerFolder();
  return places.player;
}

// The default for `why` reads errno at the moment of the call, so nothing that could change errno
// may run between the failure and this.
bool Failed(std::string_view what, const std::string& path, std::string_view why = std::strerror(errno)) {
  LogError(Text("can't ", what, " '", path, "': ", why));
  return false;
}

bool Failed(std::string_view what, const std::string& path, const std::error_code& why) { return Failed(what, path, why.message()); }

/// An open file that closes itself.
struct Handle {
  // Negative after a failed open, when there is nothing to close. A copy of the handle would close
  // the number twice.
  int number;
  ~Handle() { if (number >= 0) close(number); }
};

// One write may take only a part: of 10 bytes with 4 taken, the other 6 go into the next round.
// After a failure errno still tells the caller why.
bool WriteAll(int file, std::string_view content) {
  while (!content.empty()) {
    ssize_t written = write(file, content.data(), content.size());
    if (written < 0 && errno == EINTR) continue;
    if (written < 0) return false;
    content.remove_prefix(size_t(written));
  }
  return true;
}

// Parent folders are made only when the first open reports ENOENT. A problem in making them can be
// ignored, because the second open then fails and leaves its own errno for the message.
int OpenForWriting(const std::string& path, int how) {
  int file = open(path.c_str(), O_WRONLY | O_CREAT | O_CLOEXEC | how, 0644);
  if (file >= 0 || errno != ENOENT) return file;
  std::error_code ignored;
  fs::create_directories(fs::path(path).parent_path(), ignored);
  return open(path.c_str(), O_WRONLY | O_CREAT | O_CLOEXEC | how, 0644);
}
}  // namespace

void Files::SetPlayerFolder(std::string folder) {
  Places& places = GetPlaces();
  std::lock_guard hold(places.lock);
  places.player = WithoutSlash(std::move(folder));
  places.data.clear();
}

void Files::SetContentFolder(std::string folder) {
  std::lock_guard hold(GetPlaces().lock);
  GetPlaces().content = WithoutSlash(std::move(folder));
}

std::string Files::DataFolder() {
  Places& places = GetPlaces();
  std::lock_guard hold(places.lock);
  if (places.data.empty()) {
    places.data = PlayerFolder(places) + "/files";
    // MakeFolder takes no lock, so it may run while this one is held. It isn't tried again until
    // the player folder is set anew, as `data` is then no longer empty.
    MakeFolder(places.data);
  }
  return places.data;
}

std::string Files::PreferencesPath() {
  std::lock_guard hold(GetPlaces().lock);
  return PlayerFolder(GetPlaces()) + "/preferences.json";
}

std::string Files::ContentPath(std::string_view name) {
  std::lock_guard hold(GetPlaces().lock);
  return Text(GetPlaces().content, '/', name);
}

bool Files::Exists(const std::string& path) { return access(path.c_str(), F_OK) == 0; }

std::optional<std::string> Files::Read(const std::string& path) {
  Handle file{open(path.c_str(), O_RDONLY | O_CLOEXEC)};
  struct stat about{};
  if (file.number < 0 || fstat(file.number, &about) < 0) {
    Failed("read", path);
    return std::nullopt;
  }
  // For 100 bytes the buffer has 101: the first read fills 100, the second gets 0 into the spare
  // byte and ends the loop without growing.
  std::string content(size_t(about.st_size) + 1, '\0');                  // one more, to notice the end
  size_t filled = 0;
  for (;;) {
    if (filled == content.size()) content.resize(filled + 4096);         // it grew, or didn't tell its size
    ssize_t count = read(file.number, content.data() + filled, content.size() - filled);
    if (count < 0 && errno == EINTR) continue;
    if (count < 0) {
      Failed("read", path);
      return std::nullopt;
    }
    if (count == 0) break;
    filled += size_t(count);
  }
  content.resize(filled);
  return content;
}

// The file must be written, synced and closed before the rename, which swaps the name in one step.
// Two writers of one path would share the same ".new" file. `isFull` is set only when the writing
// fails, so the caller gives it a start value.
bool Files::Write(const std::string& path, std::string_view content, bool* isFull) {
  std::string fresh = path + ".new";
  {
    Handle file{OpenForWriting(fresh, O_TRUNC)};
    // Without the sync a power cut could leave the new name with no content.
    if (file.number < 0 || !WriteAll(file.number, content) || fdatasync(file.number) < 0) {
      // errno is used here and in Failed before unlink can overwrite it.
      if (isFull) *isFull = errno == ENOSPC || errno == EDQUOT;
      Failed("write", path);
      unlink(fresh.c_str());
      return false;
    }
  }
  if (rename(fresh.c_str(), path.c_str()) == 0) return true;
  Failed("write", path);
  unlink(fresh.c_str());
  return false;
}

// O_APPEND puts each write at the current end of the file. A failure halfway leaves the part that
// was already written.
bool Files::Append(const std::string& path, std::string_view content) {
  Handle file{OpenForWriting(path, O_APPEND)};
  return (file.number >= 0 && WriteAll(file.number, content)) || Failed("append to", path);
}

// When `path` doesn't exist yet, `backup` stays as it was and `fresh` is just renamed.
bool Files::Replace(const std::string& fresh, const std::string& path, const std::string& backup) {
  if (!Exists(fresh)) return Failed("replace", path, Text("there is no '", fresh, "'"));
  if (Exists(path)) {
    // A second name for the old content first: so `path` never lacks a file. After an interrupted run both names may
    // already stand for one content; `rename` then does nothing and leaves the third name, hence the last `unlink`.
    std::string next = backup + ".new";
    unlink(next.c_str());
    // Where no hard link can be made, a full copy serves as the second name.
    if (link(path.c_str(), next.c_str()) < 0 && !Copy(path, next)) return false;
    if (rename(next.c_str(), backup.c_str()) < 0) return Failed("write", backup);
    unlink(next.c_str());
  }
  return rename(fresh.c_str(), path.c_str()) == 0 || Failed("replace", path);
}

bool Files::Copy(const std::string& from, const std::string& to) {
  std::optional<std::string> content = Read(from);
  return content && Write(to, *content);
}

// A rename can't cross from one file system to another; that fails and is logged.
bool Files::Move(const std::string& from, const std::string& to) {
  return rename(from.c_str(), to.c_str()) == 0 || Failed("move", from);
}

bool Files::Remove(const std::string& path) {
  std::error_code problem;
  fs::remove_all(path, problem);
  return !problem || Failed("remove", path, problem);
}

bool Files::MakeFolder(const std::string& path) {
  std::error_code problem;
  fs::create_directories(path, problem);
  return !problem || Failed("make the folder", path, problem);
}

bool Files::Sync(const std::string& folder) {
  Handle file{open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC)};
  if (file.number >= 0 && (fsync(file.number) == 0 || errno == EINVAL)) return true;         // some file systems sync no folders
  return Failed("sync", folder);
}

uintmax_t Files::FreeSpace(const std::string& path) {
  std::error_code problem;
  // On an error `space` sets its numbers to the largest uintmax_t, so a caller sees plenty of room
  // and not none.
  return fs::space(path, problem).available;            // all there is, where it can't be told
}

std::optional<DateTime> Files::CreationTime(const std::string& path) {
  struct statx about{};
  if (statx(AT_FDCWD, path.c_str(), 0, STATX_BTIME | STATX_MTIME, &about) < 0) {
    Failed("read", path);
    return std::nullopt;
  }
  // `stx_mask` tells which of the requested times the file system really filled in.
  const statx_timestamp& time = about.stx_mask & STATX_BTIME ? about.stx_btime : about.stx_mtime;
  static const DateTime EPOCH = *DateTime::From(1970, 1, 1, 0, 0, 0, DateTime::Kind::Utc);
  // A TimeSpan counts steps of 100 ns: 250,000,000 ns become 2,500,000.
  return (EPOCH + TimeSpan{time.tv_sec * TimeSpan::SECOND + time.tv_nsec / 100}).ToLocal();
}

int64_t Files::ChangeTime(const std::string& path) {
  struct stat about{};
  return stat(path.c_str(), &about) == 0 ? about.st_mtim.tv_sec * SECOND + about.st_mtim.tv_nsec : 0;
}

void Files::SetChangeTime(const std::string& path, int64_t time) {
  // The first entry is the access time, which UTIME_OMIT leaves alone. For the second,
  // 1,500,000,000 splits into 1 s and 500,000,000 ns.
  const timespec times[] = {{.tv_nsec = UTIME_OMIT}, {.tv_sec = time_t(time / SECOND), .tv_nsec = long(time % SECOND)}};
  utimensat(AT_FDCWD, path.c_str(), times, 0);
}

std::vector<Files::Entry> Files::List(const std::string& folder, bool deep) {
  std::vector<Entry> entries;
  std::error_code problem;
  for (fs::directory_iterator at(folder, problem), end; !problem && at != end; at.increment(problem)) {
    std::error_code ignored;
    // `is_directory` follows links, so links are sorted out first; otherwise a link to a parent
    // folder would lead the deep listing round in circles.
    const bool isLink = at->is_symlink(ignored);
    entries.push_back({at->path().filename().string(), !isLink && at->is_directory(ignored), isLink});
  }
  // What was found before the problem is still returned.
  if (problem) Failed("list", folder, problem);
  std::ranges::sort(entries, {}, &Entry::path);
  if (!deep) return entries;
  std::vector<Entry> all;
  for (Entry& entry : entries) {
    all.push_back(entry);
    if (!entry.isFolder) continue;
    // Each level puts its own folder in front: "c" becomes "b/c" and then "a/b/c".
    for (Entry& inner : List(folder + "/" + entry.path, true)) all.push_back({entry.path + "/" + inner.path, inner.isFolder, inner.isLink});
  }
  return all;
}
