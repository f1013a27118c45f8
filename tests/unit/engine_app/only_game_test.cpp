/*
 * Forks a child that enters first, then lets the parent's own start in the same folder hand its
 * link over to that child. A pipe keeps the two in step: "1" says that the child has entered, "2"
 * that it has had the link. The child can't report through gtest here, so its verdict is its exit
 * code.
 */
#include "engine/app/only_game.h"
#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>
#include "tests/unit/engine_data/temporary_folder.h"
#include "tests/unit/quiet_log.h"

TEST(OnlyGame, ASecondStartCallsTheFirstForward) {
  QuietLog quiet;
  TemporaryFolder folder;
  int steps[2];
  ASSERT_EQ(pipe(steps), 0);
  const pid_t first = fork();
  if (!first) {
    bool isRight = OnlyGame::Enter(folder.path, "");
    isRight &= write(steps[1], "1", 1) == 1;
    std::optional<std::string> link;
    for (int i = 0; i < 300 && !link; ++i, usleep(10'000)) link = OnlyGame::Caller();
    usleep(300'000);
    isRight &= link == "game://shop" && !OnlyGame::Caller();         // it is told once
    isRight &= write(steps[1], "2", 1) == 1;
    // The child lingers 100 ms after its "2", so that the parent's last Enter begins while the
    // child is still there.
    usleep(100'000);
    _exit(isRight ? 0 : 1);
  }
  close(steps[1]);                               // or its early end would leave us waiting
  char step;
  ASSERT_EQ(read(steps[0], &step, 1), 1);
  EXPECT_FALSE(OnlyGame::Enter(folder.path, "game://shop"));
  ASSERT_EQ(read(steps[0], &step, 1), 1);
  EXPECT_TRUE(OnlyGame::Enter(folder.path, "")) << "the first one was just ending";
  int status = -1;
  waitpid(first, &status, 0);
  EXPECT_EQ(status, 0);
}
