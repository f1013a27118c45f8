#include "engine/app/only_game.h"
#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>
#include "tests/unit/engine_data/temporary_folder.h"
#include "tests/unit/quiet_log.h"

TEST(OnlyGame, ASecondStartCallsTheFirstForward) {
  QuietLog quiet;
  TemporaryFolder folder;
  ASSERT_TRUE(OnlyGame::Enter(folder.path, ""));
  auto startAnother = [&](bool enters) -> pid_t {
    pid_t child = fork();
    if (child) return child;
    OnlyGame::Leave();                           // the copy of the first one's hold
    _exit(OnlyGame::Enter(folder.path, "game://shop") == enters ? 0 : 1);
  };
  auto waitFor = [](pid_t child) {
    int status = -1;
    waitpid(child, &status, 0);
    return status;
  };
  pid_t second = startAnother(false);
  std::optional<std::string> link;
  for (int i = 0; i < 300 && !link; ++i, usleep(10'000)) link = OnlyGame::Caller();
  EXPECT_EQ(link, "game://shop");
  EXPECT_EQ(waitFor(second), 0);
  usleep(300'000);
  EXPECT_FALSE(OnlyGame::Caller()) << "it is told once";

  // The first one was just ending: the second takes over.
  pid_t third = startAnother(true);
  usleep(100'000);
  OnlyGame::Leave();
  EXPECT_EQ(waitFor(third), 0);
}
