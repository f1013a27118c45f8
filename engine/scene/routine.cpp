/*
 * Runs coroutines and delayed calls that are spread over frames, kept in two file-wide deques.
 * Routines::Start runs a routine to its first wait; from then on StepAll asks IsOver whether the
 * wait has passed, and Resume runs the routine to its next one. Step does this during the frame
 * and then makes the delayed calls that are due, while StepEndOfFrame sets a flag under which only
 * waits for the frame's end can pass.
 */
#include "engine/scene/routine.h"
#include <deque>
#include "engine/base/log.h"
#include "engine/scene/clock.h"
#include "engine/scene/routines.h"

namespace {

using Handle = std::coroutine_handle<Routine::promise_type>;

struct Running {
  uint64_t id = 0;
  EntityRef owner;
  std::vector<Handle> stack;      // the innermost routine last
  Routine::Wait wait;
  uint64_t waitsSince = 0;        // frame
  bool waitsFromEnd = false;      // the wait began after drawing
  bool stopped = false;
  // Set while Resume is inside this entry; its frames must not be destroyed then, as one of them
  // is executing.
  bool resuming = false;

  void Free() {
    while (!stack.empty()) {
      stack.back().destroy();
      stack.pop_back();
    }
  }
};

struct DelayedCall {
  EntityRef owner;
  double time = 0;
  std::function<void()> call;
};

// References into a deque survive additions at its end, which routines make while they run.
std::deque<Running> all;
std::deque<DelayedCall> calls;
uint64_t lastId = 0;
bool atEndOfFrame = false;

/// Runs one to its next wait. False once it is over.
bool Resume(Running& running) {
  running.resuming = true;
  while (!running.stopped && !running.stack.empty()) {
    Handle top = running.stack.back();
    top.resume();
    // A routine that threw gets here too, since unhandled_exception returns normally: it counts as
    // finished, and the one that awaited it goes on.
    if (top.done()) {
      top.destroy();
      running.stack.pop_back();
      continue;
    }
    if (Handle inner = std::exchange(top.promise().inner, nullptr)) {
      running.stack.push_back(inner);
      continue;
    }
    running.wait = std::move(top.promise().wait);
    running.waitsSince = Clock::Frame();
    running.waitsFromEnd = atEndOfFrame;
    break;
  }
  running.resuming = false;
  // Stop was called from within the routine and left its frames to be destroyed here, now that
  // none of them executes.
  if (running.stopped) running.Free();
  return !running.stack.empty();
}

bool IsOver(const Running& running) {
  using Kind = Routine::Wait::Kind;
  // A wait begun during the steps of frame 7 passes at the end of frame 7; one begun at the end of
  // frame 7 passes at the end of frame 8.
  if (running.wait.kind == Kind::EndOfFrame) return atEndOfFrame && (running.waitsSince < Clock::Frame() || !running.waitsFromEnd);
  // Even Seconds(0) lasts until a later frame.
  if (atEndOfFrame || running.waitsSince == Clock::Frame()) return false;
  switch (running.wait.kind) {
    case Kind::Seconds: return Clock::Time() >= running.wait.until;
    case Kind::RealSeconds: return Clock::UnscaledTime() >= running.wait.until;
    case Kind::Until: {
      bool holds = true;                   // one that fails lets the routine go on, or it would wait for ever
      Guarded("a routine's condition", [&] { holds = running.wait.condition(); });
      return holds;
    }
    default: return true;
  }
}

void StepAll() {
  // Routines started meanwhile land behind this count and are left for the next pass; Start has
  // already run them to their first wait.
  size_t count = all.size();
  for (size_t i = 0; i < count; ++i)
    if (!all[i].stopped && !all[i].stack.empty() && IsOver(all[i])) Resume(all[i]);
  std::erase_if(all, [](const Running& running) { return running.stack.empty() && !running.resuming; });
}

void Stop(Running& running) {
  running.stopped = true;
  if (!running.resuming) running.Free();
}

}  // namespace

void Routine::promise_type::unhandled_exception() {
  LogFailure("a routine");
}

Routine::promise_type::Pause Routine::promise_type::await_transform(Wait next) {
  wait = std::move(next);
  return {};
}

Routine::promise_type::Pause Routine::promise_type::await_transform(Routine next) {
  // Takes the handle out, or the destructor of next would destroy the frame that Resume is about
  // to run.
  inner = std::exchange(next.handle, nullptr);
  return {};
}

Routine::Wait NextFrame() { return {}; }
Routine::Wait Seconds(double gameSeconds) { return {Routine::Wait::Kind::Seconds, Clock::Time() + gameSeconds, {}}; }
Routine::Wait RealSeconds(double seconds) { return {Routine::Wait::Kind::RealSeconds, Clock::UnscaledTime() + seconds, {}}; }
Routine::Wait EndOfFrame() { return {Routine::Wait::Kind::EndOfFrame, 0, {}}; }

bool RoutineHandle::IsRunning() const { return id && Routines::IsRunning(id); }
void RoutineHandle::Stop() { if (id) Routines::Stop(id); }

RoutineHandle StartFreeRoutine(Routine routine) { return Routines::Start(nullptr, std::move(routine)); }

RoutineHandle Routines::Start(const Entity* owner, Routine routine) {
  RoutineHandle handle;
  // The handle keeps id 0, so it names nothing, and the unstarted routine is destroyed with the
  // parameter.
  if (owner && owner->IsEnding()) return handle;
  Running& running = all.emplace_back();
  running.id = handle.id = ++lastId;
  running.owner = owner;
  running.stack.push_back(std::exchange(routine.handle, nullptr));
  Resume(running);
  return handle;
}

void Routines::Stop(const Entity* owner) {
  for (Running& running : all)
    if (running.owner == EntityRef(owner)) ::Stop(running);
}

void Routines::Stop(uint64_t id) {
  for (Running& running : all)
    if (running.id == id) return ::Stop(running);
}

void Routines::StopAll() {
  for (Running& running : all) ::Stop(running);
}

bool Routines::IsRunning(uint64_t id) {
  for (const Running& running : all)
    if (running.id == id) return !running.stopped && !running.stack.empty();
  return false;
}

size_t Routines::Count() { return all.size() + calls.size(); }

void Routines::Step() {
  StepAll();

  size_t count = calls.size();
  std::vector<size_t> due;
  for (size_t i = 0; i < count; ++i)
    if (calls[i].call && calls[i].time <= Clock::Time()) due.push_back(i);
  // Earliest first, equal times in the order in which they were added: at time 3, calls set for
  // 2.5, 2.0 and 2.5 run as second, first, third.
  std::stable_sort(due.begin(), due.end(), [](size_t a, size_t b) { return calls[a].time < calls[b].time; });
  // Emptying the entry first marks it for erasing. An entry that an earlier call has cancelled is
  // skipped, and one whose owner is gone is dropped without being run.
  for (size_t i : due)
    if (std::function<void()> call = std::exchange(calls[i].call, nullptr); call && calls[i].owner) Guarded("a delayed call", call);
  std::erase_if(calls, [](const DelayedCall& call) { return !call.call; });
}

void Routines::StepEndOfFrame() {
  atEndOfFrame = true;
  StepAll();
  atEndOfFrame = false;
}

void Routines::CallLater(const Entity* owner, float gameSeconds, std::function<void()> call) {
  calls.push_back({owner, Clock::Time() + gameSeconds, std::move(call)});
}

void Routines::CancelCalls(const Entity* owner) {
  for (DelayedCall& call : calls)
    if (call.owner == EntityRef(owner)) call.call = nullptr;
}

