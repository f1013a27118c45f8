#pragma once
#include <atomic>
#include <cstdint>
#include <functional>
#include <memory>
#include <string>

/// Work for another thread, then an answer on the main thread. The work gets copies of what it needs:
/// scene objects belong to the main thread.
class Task {
 public:
  Task(std::function<void()> work, std::function<void()> done = {}) : work(std::move(work)), done(std::move(done)) {}

  /// The work has run; `done` may still have to be delivered.
  bool HasEnded() const { return ended; }

 private:
  friend class TaskQueue;
  friend struct TaskWorker;
  void RunWork();

  std::function<void()> work, done;
  std::string key;
  uint64_t number = 0;            // in the order of starting
  std::atomic<bool> ended = false;
};

/// Runs tasks on a few worker threads. Those with the same key run one after another, in the order of starting;
/// one that fails (by an exception, which is logged) doesn't hold up the next.
///
///     TaskQueue::Run(path, [=] { Files::Write(path, text); }, [] { ShowSaved(); });
class TaskQueue {
 public:
  /// An empty key stands for no order at all. From any thread; `done` runs inside `DeliverResults`.
  static std::shared_ptr<Task> Run(std::string key, std::function<void()> work, std::function<void()> done = {});
  /// Starts a task that was made before; once only.
  static void Start(std::string key, std::shared_ptr<Task> task);

  /// For threads that aren't ours, such as those of outside services: has the call made on the main thread, with the results.
  static void OnMainThread(std::function<void()> call);

  /// Called by the frame loop at the start of a frame: calls `done` of what has ended, in the order of starting.
  static void DeliverResults();
  /// Waits for all tasks started before this call. The results still wait to be delivered.
  static void Wait();
  /// Waits only for the tasks of one key.
  static void Wait(const std::string& key);
  /// Waits for all tasks that have a key, as those that write files do.
  static void WaitForFiles();
  /// At quit: runs and delivers everything, also what the answers start.
  static void Drain();
};
