/*
 * Checks the order and the threads that TaskQueue promises. Tasks under one key run one after
 * another, and their answers are held until DeliverResults is called on the main thread. Wait()
 * lets tasks finish without delivering, while Drain() also delivers and goes on with what the
 * answers start.
 */
#include "engine/data/task_queue.h"
#include <gtest/gtest.h>
#include <algorithm>
#include <thread>
#include "tests/unit/quiet_log.h"

using namespace std::chrono_literals;

TEST(TaskQueue, KeepsTheOrderOfEachKeyAndOfTheAnswers) {
  QuietLog quiet;
  constexpr int KEYS = 8, TASKS = 200;
  std::vector<int> ran[KEYS], answered;
  std::thread::id main = std::this_thread::get_id();
  for (int i = 0; i < TASKS; ++i) {
    for (int key = 0; key < KEYS; ++key) {
      TaskQueue::Run("key" + std::to_string(key), [&ran, key, i] {
        ran[key].push_back(i);                    // no lock: one key never runs twice at a time
        // A task that throws must neither stop its key nor lose its answer; both are still counted
        // in full below.
        if (i == 50) throw std::runtime_error("expected by the test");
      }, [&, i, key] {
        EXPECT_EQ(std::this_thread::get_id(), main);
        // Numbers the answers in the order of the Run calls: i = 2 with key 3 gives 2 * 8 + 3 =
        // 19, so a sorted list proves that order across keys.
        answered.push_back(i * KEYS + key);
      });
    }
  }
  TaskQueue::Wait();
  EXPECT_TRUE(answered.empty());
  TaskQueue::DeliverResults();
  ASSERT_EQ(answered.size(), size_t(KEYS * TASKS));
  EXPECT_TRUE(std::ranges::is_sorted(answered));
  for (auto& order : ran) {
    EXPECT_EQ(order.size(), size_t(TASKS));
    EXPECT_TRUE(std::ranges::is_sorted(order));
  }
}

TEST(TaskQueue, WaitsOnlyForWhatWasStartedBefore) {
  std::atomic<bool> waiting = false, release = false;
  std::shared_ptr<Task> late = std::make_shared<Task>([&] {
    for (int i = 0; i < 5000 && !release; ++i) std::this_thread::sleep_for(1ms);   // ends even if Wait() waits for it
  });
  TaskQueue::Run("a", [&] {
    while (!waiting) std::this_thread::sleep_for(1ms);
    std::this_thread::sleep_for(50ms);                                              // by now the main thread is in Wait()
    TaskQueue::Start("", late);
  });
  // Set before Wait(), because the task under "a" loops until it sees this and Wait() would never
  // return.
  waiting = true;
  TaskQueue::Wait();
  EXPECT_FALSE(late->HasEnded());
  release = true;
  TaskQueue::Drain();
  EXPECT_TRUE(late->HasEnded());
}

TEST(TaskQueue, OutsideThreadsReachTheMainThread) {
  std::thread::id answeredOn;
  std::thread([&] { TaskQueue::OnMainThread([&] { answeredOn = std::this_thread::get_id(); }); }).join();
  // A default id belongs to no thread, so the function hasn't run yet.
  EXPECT_EQ(answeredOn, std::thread::id());
  TaskQueue::DeliverResults();
  EXPECT_EQ(answeredOn, std::this_thread::get_id());
}

TEST(TaskQueue, DrainRunsWhatTheAnswersStart) {
  int rounds = 0;
  // Captures itself and rounds by reference, so both must live until Drain() returns.
  std::function<void()> again = [&] {
    if (++rounds < 5) TaskQueue::Run("a", [] { std::this_thread::sleep_for(1ms); }, again);
  };
  again();
  TaskQueue::Drain();
  EXPECT_EQ(rounds, 5);
}
