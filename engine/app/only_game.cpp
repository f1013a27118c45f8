// The lock is the system's: it ends with the process, however that ends. The call is a file beside it, which the running
// game takes away.
#include "engine/app/only_game.h"
#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>
#include <cerrno>
#include <cstring>
#include <utility>
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/base/wall_clock.h"
#include "engine/data/files.h"

namespace {
constexpr double LONGEST_WAIT = 4;             // seconds; a game that is just ending needs some to save
constexpr int LOOK_EVERY = 20'000;             // microseconds
constexpr double CALLS_EVERY = 0.25;           // seconds

int lockFile = -1;
double nextLook = 0;
std::string callPath;
}  // namespace

bool OnlyGame::Enter(const std::string& playerFolder, const std::string& link) {
  Files::MakeFolder(playerFolder);
  std::string path = playerFolder + "/running";
  callPath = playerFolder + "/come_forward";
  lockFile = open(path.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0644);
  if (lockFile < 0) {
    LogWarning(Text("can't lock '", path, "': ", std::strerror(errno), "; a second game could write over this one"));
    return true;
  }
  bool hasCalled = false;
  for (double end = RealSeconds() + LONGEST_WAIT;; usleep(LOOK_EVERY)) {
    if (flock(lockFile, LOCK_EX | LOCK_NB) == 0) {
      unlink(callPath.c_str());
      return true;
    }
    if (errno != EWOULDBLOCK && errno != EINTR) {
      LogWarning(Text("can't lock '", path, "': ", std::strerror(errno), "; a second game could write over this one"));
      return true;
    }
    if (!hasCalled) hasCalled = Files::Write(callPath, link);
    else if (!Files::Exists(callPath)) break;              // it has heard
    if (RealSeconds() < end) continue;
    LogError(Text("another game that doesn't answer runs on '", playerFolder, "'"));
    break;
  }
  close(std::exchange(lockFile, -1));
  LogInfo("the game runs already");
  return false;
}

std::optional<std::string> OnlyGame::Caller() {
  if (lockFile < 0 || RealSeconds() < nextLook) return std::nullopt;
  nextLook = RealSeconds() + CALLS_EVERY;
  if (!Files::Exists(callPath)) return std::nullopt;
  std::optional<std::string> link = Files::Read(callPath);
  unlink(callPath.c_str());
  return link;
}
