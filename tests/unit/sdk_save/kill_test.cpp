// A child plays while the system ends the process at any moment, and the disk loses some of what was written. Whatever
// the next start finds, it shows the newest whole save, and nothing that never was. The player is this same program,
// started anew with KILL_TEST_FOLDER set; it says each step that has been saved.
#include <gtest/gtest.h>
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>
#include <random>
#include "engine/base/text.h"
#include "engine/data/json.h"
#include "engine/data/preferences.h"
#include "engine/data/task_queue.h"
#include "engine/scene/stage.h"
#include "sdk/save/saved_data.h"
#include "tests/unit/engine_data/temporary_folder.h"
#include "tests/unit/quiet_log.h"

namespace {

constexpr double FRAME = 0.05;                // seconds of the game, played as fast as the disk allows
constexpr int SAYS = 3;                       // where the player says what it has saved
constexpr int GIFTS = 12;

// What is saved follows from the step alone: so many coins, and some gifts, each of which comes and goes.

std::string Gift(int step, int gift) { return step >> gift & 1 ? Text("opened ", step >> gift) : ""; }

void Play(int step) {
  SavedData::SetInt("Step", step);
  for (int gift = 0; gift < GIFTS; ++gift) {
    const std::string key = Text("Gift", gift), value = Gift(step, gift);
    if (!value.empty()) SavedData::SetString(key, value);
    else if (SavedData::HasKey(key)) SavedData::DeleteKey(key);
  }
  SavedData::SetInt("Coins", step * 10);
}

void ExpectNoMixture() {
  const int step = SavedData::GetInt("Step");
  EXPECT_EQ(SavedData::GetInt("Coins"), step * 10);
  for (int gift = 0; gift < GIFTS; ++gift) EXPECT_EQ(SavedData::GetString(Text("Gift", gift)), Gift(step, gift)) << "gift " << gift << " of step " << step;
}

/// The step of a whole save, or none.
std::optional<int> StepIn(const std::string& path) {
  if (!Files::Exists(path)) return {};
  std::string text = *Files::Read(path), error;
  const Json json = Json::Parse(text, &error);
  if (!error.empty()) return {};
  if (json.IsObject() && !json["pairs"].IsList()) return ParseInt(json["Step"].Text()).value_or(0);
  std::optional<SavedPairs> pairs = SaveFile::Read(text, error);
  return pairs && pairs->Find("Step") ? ParseInt(*pairs->Find("Step")) : 0;
}

class KilledGame : public testing::Test {
 protected:
  static std::vector<std::string> SaveFiles() {
    std::vector<std::string> paths;
    for (const char* name : {SavedData::SAVED_DATA_FILE, SavedData::SAVED_DATA_FILE_TEMP, SavedData::SAVED_DATA_FILE_BACKUP})
      paths.push_back(Files::DataPath(name));
    return paths;
  }
  /// What it must begin with now.
  int NewestStep() const {
    int newest = (StepIn(preferences) ? StepIn(preferences) : StepIn(backup)).value_or(0);
    for (const std::string& path : SaveFiles()) newest = std::max(newest, StepIn(path).value_or(0));
    return newest;
  }
  static void Start() {
    Preferences::Reload();
    SavedData::Init();
    TaskQueue::Drain();
  }
  static int Rounds() { return std::getenv("LONG") ? 1000 : 50; }

  QuietLog quiet;
  TemporaryFolder folder;
  const std::string preferences = folder.path + "/preferences.json", backup = folder.path + "/preferences.backup.json";
  std::mt19937 dice{3};
};

TEST(KilledGamePlayer, Plays) {
  const char* folder = std::getenv("KILL_TEST_FOLDER");
  if (!folder) return;                        // it plays only for the next test
  Files::SetPlayerFolder(folder);
  SavedData::Init();
  int step = SavedData::GetInt("Step");
  for (int frame = 0;; ++frame) {
    if (frame % 50 == 0) {
      // An autosave comes a second after the first change, with the step of its own frame.
      TaskQueue::Wait();
      int saved = frame ? step - int(1 / FRAME) - 2 : step;
      if (write(SAYS, &saved, sizeof saved) != sizeof saved) return;
    }
    TaskQueue::DeliverResults();
    Stage::RunFrame(FRAME, false);
    Play(++step);
    SavedData::Update();
    Preferences::Step(FRAME);
    usleep(200);
  }
}

TEST_F(KilledGame, GoesOnFromItsNewestSave) {
  std::string player;
  int saved = 0;
  for (int round = 0; round < Rounds(); ++round) {
    SCOPED_TRACE(Text("round ", round));
    int line[2], word = 0;
    ASSERT_EQ(pipe(line), 0);
    pid_t child = fork();
    if (child == 0) {
      dup2(line[1], SAYS);
      setenv("KILL_TEST_FOLDER", folder.path.c_str(), 1);
      execl("/proc/self/exe", "player", "--gtest_filter=KilledGamePlayer.Plays", "--gtest_brief=1", nullptr);
      _exit(1);
    }
    close(line[1]);
    auto listen = [&] { return read(line[0], &word, sizeof word) == sizeof word; };
    EXPECT_TRUE(listen());
    saved = std::max(saved, word);
    usleep(dice() % 30000);
    kill(child, SIGKILL);
    waitpid(child, nullptr, 0);
    while (listen()) saved = std::max(saved, word);
    close(line[0]);

    const int newest = NewestStep();
    Start();
    if (player.empty()) player = SavedData::player_id;
    ASSERT_EQ(SavedData::player_id, player);
    ASSERT_GE(newest, saved);
    ASSERT_EQ(SavedData::GetInt("Step"), newest);
    ExpectNoMixture();
    if (HasFailure()) return;
  }
  EXPECT_GT(saved, 0) << "no player lived long enough to save";
}

TEST_F(KilledGame, GoesOnFromTheNewestSaveThatIsWhole) {
  Start();
  for (int round = 0; round < Rounds(); ++round) {
    SCOPED_TRACE(Text("round ", round));
    // Some saves, the last of which reached only the files or only the preferences.
    int step = SavedData::GetInt("Step");
    for (int saves = 1 + int(dice() % 3); saves > 0; --saves) {
      Play(++step);
      SavedData::Save();
      TaskQueue::Drain();
    }
    const std::string before = *Files::Read(preferences);
    Play(++step);
    if (dice() % 2) {
      SavedData::Save();
      TaskQueue::Drain();
      if (dice() % 2) Files::Write(preferences, before);
    } else {
      Preferences::Flush();
      TaskQueue::Drain();
    }

    std::vector<std::string> paths = SaveFiles();
    paths.insert(paths.end(), {preferences, backup});
    for (const std::string& path : paths) {
      if (!Files::Exists(path)) continue;
      std::string text = *Files::Read(path);
      const size_t end = text.rfind('}') + 1, place = dice() % end;
      switch (dice() % 8) {
        case 0: Files::Remove(path); continue;
        case 1: text.resize(place); break;
        case 2: text.clear(); break;
        case 3: std::fill(text.begin() + std::ptrdiff_t(place), text.begin() + std::ptrdiff_t(std::min(end, place + 512)), '\0'); break;
        default: continue;
      }
      ASSERT_TRUE(Files::Write(path, text));
    }
    const int newest = NewestStep();
    Start();
    ASSERT_EQ(SavedData::GetInt("Step"), newest);
    ExpectNoMixture();
    if (HasFailure()) return;
  }
}

}  // namespace
