/*
 * Runs work on up to four detached threads and hands the answers back for the main thread. Start
 * puts a task into `ready`, or into `waiting` behind an earlier one of its key. A worker runs it
 * without the lock, then End lets the next of that key through and puts the task among `answers`
 * if it has a `done`. DeliverResults calls those on the thread it is called from. One lock guards
 * all of the queue.
 */
#include "engine/data/task_queue.h"
#include <algorithm>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <set>
#include <thread>
#include <unordered_map>
#include <utility>
#include <vector>
#include "engine/base/log.h"

namespace {
using TaskPointer = std::shared_ptr<Task>;
constexpr int WORKERS = 4;

struct Queue {
  std::mutex lock;
  std::condition_variable workCame, workEnded;
  std::deque<TaskPointer> ready;
  // An entry with nothing in it still marks its key as busy. It goes only when the last task of
  // the key has ended, which is what Wait(key) and WaitForFiles look for.
  std::unordered_map<std::string, std::deque<TaskPointer>> waiting;      // behind the running task of each busy key
  // Sorted, so that the first is the oldest task still open; Wait relies on it.
  std::set<uint64_t> open;                                               // numbers of what hasn't ended
  std::vector<TaskPointer> answers;
  uint64_t lastNumber = 0;
  int workers = 0;
};

// Never destroyed: the workers hold on to it until the process ends.
Queue& GetQueue() {
  static auto* queue = new Queue;
  return *queue;
}
}  // namespace

/// What a worker thread does, with access to the tasks.
struct TaskWorker {
  static void Live() {
    Queue& queue = GetQueue();
    std::unique_lock hold(queue.lock);
    for (;;) {
      queue.workCame.wait(hold, [&] { return !queue.ready.empty(); });
      TaskPointer task = std::move(queue.ready.front());
      queue.ready.pop_front();
      // The work runs unlocked, so other workers go on and the work itself may start tasks.
      hold.unlock();
      task->RunWork();
      hold.lock();
      End(queue, std::move(task));
      queue.workEnded.notify_all();
    }
  }

  // Needs the lock held. A task without a key finds no entry here, as Start never makes one for
  // the empty key.
  static void End(Queue& queue, TaskPointer task) {
    queue.open.erase(task->number);
    if (auto followers = queue.waiting.find(task->key); followers != queue.waiting.end()) {
      if (followers->second.empty()) {
        queue.waiting.erase(followers);
      } else {
        queue.ready.push_back(std::move(followers->second.front()));
        followers->second.pop_front();
        queue.workCame.notify_one();
      }
    }
    task->ended = true;
    if (task->done) queue.answers.push_back(std::move(task));
  }
};

void Task::RunWork() {
  Guarded("a task for '" + key + "'", work);
  work = nullptr;                          // what it held is freed here, not on the main thread
}

TaskPointer TaskQueue::Run(std::string key, std::function<void()> work, std::function<void()> done) {
  auto task = std::make_shared<Task>(std::move(work), std::move(done));
  Start(std::move(key), task);
  return task;
}

void TaskQueue::Start(std::string key, TaskPointer task) {
  Queue& queue = GetQueue();
  std::lock_guard hold(queue.lock);
  task->key = std::move(key);
  task->number = ++queue.lastNumber;
  queue.open.insert(task->number);
  if (!task->key.empty()) {
    // Of three tasks with the key "a", the first makes the entry and goes on to `ready`; the
    // second and third line up in it until End moves them over one at a time.
    auto [followers, isFirst] = queue.waiting.try_emplace(task->key);
    if (!isFirst) {
      followers->second.push_back(std::move(task));
      return;
    }
  }
  queue.ready.push_back(std::move(task));
  // `open` already counts this task. The first finds 1 > 0 and gets a thread; if it has ended
  // before the second starts, 1 > 1 fails and the same thread serves again.
  if (queue.workers < WORKERS && queue.open.size() > size_t(queue.workers)) {
    ++queue.workers;
    std::thread(TaskWorker::Live).detach();
  }
  queue.workCame.notify_one();
}

void TaskQueue::OnMainThread(std::function<void()> call) {
  auto task = std::make_shared<Task>(nullptr, std::move(call));
  Queue& queue = GetQueue();
  std::lock_guard hold(queue.lock);
  // The number places it among the other answers, but it isn't entered in `open`: there is no work
  // to wait for.
  task->number = ++queue.lastNumber;
  task->ended = true;
  queue.answers.push_back(std::move(task));
}

void TaskQueue::DeliverResults() {
  Queue& queue = GetQueue();
  std::vector<TaskPointer> answers;
  {
    std::lock_guard hold(queue.lock);
    // Taken out under the lock but called without it, since an answer may start tasks itself.
    answers.swap(queue.answers);
  }
  std::ranges::sort(answers, {}, [](const TaskPointer& task) { return task->number; });
  for (TaskPointer& task : answers) Guarded("a task's answer", std::exchange(task->done, nullptr));
}

void TaskQueue::Wait() {
  Queue& queue = GetQueue();
  std::unique_lock hold(queue.lock);
  uint64_t last = queue.lastNumber;
  // Later tasks don't prolong the wait: with `last` 7 and 5 and 9 open, it ends once 5 is gone.
  queue.workEnded.wait(hold, [&] { return queue.open.empty() || *queue.open.begin() > last; });
}

void TaskQueue::Wait(const std::string& key) {
  Queue& queue = GetQueue();
  std::unique_lock hold(queue.lock);
  queue.workEnded.wait(hold, [&] { return !queue.waiting.contains(key); });
}

void TaskQueue::WaitForFiles() {
  Queue& queue = GetQueue();
  std::unique_lock hold(queue.lock);
  queue.workEnded.wait(hold, [&] { return queue.waiting.empty(); });
}

void TaskQueue::Drain() {
  Queue& queue = GetQueue();
  for (;;) {
    Wait();
    DeliverResults();
    std::lock_guard hold(queue.lock);
    // Both are checked under one lock, because an answer just delivered may have started new work
    // or queued another answer.
    if (queue.open.empty() && queue.answers.empty()) return;
  }
}
