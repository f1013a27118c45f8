// A player earns coins while the system ends the process at any moment. The player is this same program, started anew
// with KILL_TEST_FOLDER set; it says each number of coins once it has been saved.
#include <gtest/gtest.h>
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>
#include <random>
#include "engine/data/preferences.h"
#include "engine/data/task_queue.h"
#include "engine/scene/stage.h"
#include "sdk/save/saved_data.h"
#include "tests/unit/engine_data/temporary_folder.h"
#include "tests/unit/quiet_log.h"

namespace {

constexpr double FRAME = 0.05;                // seconds of the game, played as fast as the disk allows
constexpr int SAYS = 3;                       // where the player says what it has saved

TEST(KilledGame, Player) {
  const char* folder = std::getenv("KILL_TEST_FOLDER");
  if (!folder) return;                        // it plays only for the next test
  Files::SetPlayerFolder(folder);
  SavedData::Init();
  int coins = SavedData::GetInt("Coins");
  for (int frame = 0;; ++frame) {
    if (frame % 50 == 0) {
      // An autosave comes a second after the first change, with the coins of its own frame.
      TaskQueue::Wait();
      int saved = frame ? coins - int(1 / FRAME) - 2 : coins;
      if (write(SAYS, &saved, sizeof saved) != sizeof saved) return;
    }
    TaskQueue::DeliverResults();
    Stage::RunFrame(FRAME, false);
    SavedData::SetInt("Coins", ++coins);
    SavedData::Update();
    Preferences::Step(FRAME);
    usleep(200);
  }
}

TEST(KilledGame, LosesNothingOlderThanASecond) {
  QuietLog quiet;
  TemporaryFolder folder;
  std::mt19937 dice(3);
  std::string player;
  int saved = 0;
  for (int round = 0, rounds = std::getenv("LONG") ? 600 : 60; round < rounds; ++round) {
    int line[2], word = 0;
    ASSERT_EQ(pipe(line), 0);
    pid_t child = fork();
    if (child == 0) {
      dup2(line[1], SAYS);
      setenv("KILL_TEST_FOLDER", folder.path.c_str(), 1);
      execl("/proc/self/exe", "player", "--gtest_filter=KilledGame.Player", "--gtest_brief=1", nullptr);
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

    Preferences::Reload();
    SavedData::Init();
    TaskQueue::Drain();
    if (player.empty()) player = SavedData::player_id;
    ASSERT_EQ(SavedData::player_id, player) << "round " << round;
    ASSERT_GE(SavedData::GetInt("Coins"), saved) << "round " << round;
  }
  EXPECT_GT(saved, 0) << "no player lived long enough to save";
}

}  // namespace
