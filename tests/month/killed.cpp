#include "tests/month/killed.h"
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>
#include <cstdio>
#include <random>
#include "engine/base/text.h"
#include "engine/data/files.h"
#include "engine/data/preferences.h"
#include "engine/data/task_queue.h"
#include "engine/device/settings.h"
#include "sdk/save/saved_data.h"
#include "sdk/save/shared_keys.h"
#include "tests/month/visit.h"

// The game says after each frame what its store holds, so that this program knows every progress that ever was.

namespace {

constexpr double OLDEST = 1.25;                // seconds after which a change must be on the disk
constexpr int MOST_CHANGES = 30;               // frames with changes until the kill
constexpr unsigned MOST_DELAY = 10000;         // microseconds after the last of them

struct Message {
  static constexpr int NO_CHANGE = -1, MAY_LEAVE = -2;       // it asks, since nobody could know what leaving keeps until it is over
  double time = 0;                             // seconds since the start
  int length = NO_CHANGE;                      // of the progress that follows
};

/// All but what belongs to the device, or counts starts, seconds and saves.
std::string ReadProgress() {
  static const std::set<std::string> OTHERS = {
      SharedKeys::SFX, SharedKeys::MUSIC, SharedKeys::GAME_LAUNCHED, SavedData::SAVE_NUMBER_KEY, "android_persistentDataPath",
      "PlayerPref_has_backup", "save_number_in_file", "session_num", "total_play_time"};
  std::vector<std::string> keys = Preferences::Keys();
  std::ranges::sort(keys);
  std::string progress;
  for (const std::string& key : keys)
    if (!OTHERS.contains(key)) progress += key + "=" + Preferences::Get(key) + "\n";
  return progress;
}

void Send(int to, const void* data, size_t length) {
  if (write(to, data, length) != ssize_t(length)) _exit(1);            // nobody listens any more
}

bool Receive(int from, void* data, size_t length) {
  for (size_t done = 0; done < length;) {
    const ssize_t count = read(from, static_cast<char*>(data) + done, length - done);
    if (count <= 0) return false;
    done += size_t(count);
  }
  return true;
}

/// Runs it in a process of its own, as on a phone; it writes to the end of a pipe, of which the other end is returned.
std::pair<pid_t, int> Begin(const std::function<void(int)>& run) {
  int line[2];
  if (pipe(line) != 0) return {0, -1};
  const pid_t child = fork();
  if (child == 0) {
    close(line[0]);
    run(line[1]);
    _exit(0);
  }
  close(line[1]);
  return {child, line[0]};
}

/// What the next start begins with.
std::string Start(const std::string& folder) {
  const auto [child, line] = Begin([&](int to) {
    Files::SetPlayerFolder(folder);
    SavedData::Init();
    const std::string progress = ReadProgress();
    TaskQueue::Drain();
    Send(to, progress.data(), progress.size());
  });
  std::string progress;
  for (char letter; Receive(line, &letter, 1);) progress += letter;
  close(line);
  waitpid(child, nullptr, 0);
  return progress;
}

void Play(const std::string& folder, int visit, int to) {
  sigset_t leaveSignal;
  sigemptyset(&leaveSignal);
  sigaddset(&leaveSignal, SIGUSR1);
  pthread_sigmask(SIG_BLOCK, &leaveSignal, nullptr);         // for the threads to come, too
  Player player;
  double time = 0;
  std::string last;
  player.onFrame = [&](double seconds) {
    Message message{time += seconds};
    std::string now = ReadProgress();
    if (now != last) message.length = int(now.size());
    Send(to, &message, sizeof message);
    if (now == last) return;
    Send(to, now.data(), now.size());
    last = std::move(now);
  };
  Player::Start start{.dataFolder = folder, .contentFolder = Files::ContentPath(""), .frameRate = 20, .seed = uint64_t(visit + 1)};
  start.clock = Text("2026-05-01T", PaddedText(8 + visit % 12, 2), ":00:00");
  if (player.Begin(start)) Visit(player, true).Play(visit);
  // Whoever still lives is put aside, by which all is kept at once, and then ends without a word, too.
  const Message question{time, Message::MAY_LEAVE};
  Send(to, &question, sizeof question);
  int answer = 0;
  sigwait(&leaveSignal, &answer);
  player.Run("pause", {});
  player.onFrame(0);
  player.onFrame(OLDEST);
}

void PrintDifference(const std::string& found, const std::string& wanted) {
  const std::vector<std::string> a = Split(found, '\n'), b = Split(wanted, '\n');
  for (const std::string& line : a)
    if (std::ranges::find(b, line) == b.end()) std::printf("  found    %s\n", line.c_str());
  for (const std::string& line : b)
    if (std::ranges::find(a, line) == a.end()) std::printf("  instead  %s\n", line.c_str());
}

}  // namespace

bool KillVisits(const std::string& folder, int visits) {
  if (!Settings::Load("")) return false;
  std::mt19937 dice(5);
  std::string found = Start(folder);
  for (int visit = 0; visit < visits; ++visit) {
    struct Known {
      double time;
      std::string progress;
    };
    std::vector<Known> known = {{0, found}};
    double lived = 0;
    const auto [game, line] = Begin([&](int to) { Play(folder, visit, to); });
    int changes = int(dice() % MOST_CHANGES);
    for (Message message; Receive(line, &message, sizeof message);) {
      lived = message.time;
      if (message.length == Message::MAY_LEAVE) kill(game, SIGUSR1), changes = std::numeric_limits<int>::max();
      if (message.length < 0) continue;
      known.push_back({message.time, std::string(size_t(message.length), ' ')});
      if (!Receive(line, known.back().progress.data(), size_t(message.length))) known.pop_back();
      if (changes-- > 0) continue;
      usleep(dice() % MOST_DELAY);
      kill(game, SIGKILL);
    }
    close(line);
    int status = 0;
    waitpid(game, &status, 0);
    if (status != 0 && !(WIFSIGNALED(status) && WTERMSIG(status) == SIGKILL)) return std::printf("visit %d ended by itself\n", visit + 1), false;

    found = Start(folder);
    const auto at = std::ranges::find(known.rbegin(), known.rend(), found, &Known::progress);
    if (at == known.rend()) {
      std::printf("visit %d, killed after %.2f s: the next start finds a mixture\n", visit + 1, lived);
      PrintDifference(found, known.back().progress);
      return false;
    }
    if (at == known.rbegin() || std::prev(at)->time > lived - OLDEST) continue;
    std::printf("visit %d, killed after %.2f s: the next start misses what came after %.2f s\n", visit + 1, lived, std::prev(at)->time);
    PrintDifference(found, std::prev(at)->progress);
    return false;
  }
  std::printf("%d visits were killed, and nothing was lost\n", visits);
  return true;
}
