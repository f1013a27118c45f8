#pragma once
#include <coroutine>
#include <cstdint>
#include <functional>
#include <type_traits>
#include <utility>
#include <vector>

/// Work spread over frames. Write an operation that returns Routine, and start it with `Component::StartRoutine`:
///
///     Routine Egg::Hatch(float wait) {   // parameters by value
///       co_await Seconds(wait);
///       Crack();
///       co_await Wobble();               // another routine, to its end
///     }
///
/// It runs to its first wait inside the call that starts it, then is stepped once a frame after all frame steps.
/// It ends with its component, or when the component's object becomes inactive.
class Routine {
 public:
  struct Wait {
    enum class Kind { Frame, Seconds, RealSeconds, EndOfFrame, Until } kind = Kind::Frame;
    double until = 0;
    std::function<bool()> condition;
  };

  struct promise_type {
    Wait wait;
    std::coroutine_handle<promise_type> inner;     // a routine to be run to its end first

    Routine get_return_object() { return Routine(std::coroutine_handle<promise_type>::from_promise(*this)); }
    std::suspend_always initial_suspend() noexcept { return {}; }
    std::suspend_always final_suspend() noexcept { return {}; }
    void return_void() {}
    void unhandled_exception();

    struct Pause {
      bool await_ready() const noexcept { return false; }
      void await_suspend(std::coroutine_handle<>) const noexcept {}
      void await_resume() const noexcept {}
    };
    Pause await_transform(Wait wait);
    Pause await_transform(Routine inner);
  };

  Routine(Routine&& other) noexcept : handle(std::exchange(other.handle, nullptr)) {}
  Routine& operator=(Routine&& other) noexcept { std::swap(handle, other.handle); return *this; }
  ~Routine() { if (handle) handle.destroy(); }

 private:
  friend class Routines;
  explicit Routine(std::coroutine_handle<promise_type> handle) : handle(handle) {}
  std::coroutine_handle<promise_type> handle;
};

Routine::Wait NextFrame();
Routine::Wait Seconds(double gameSeconds);
Routine::Wait RealSeconds(double seconds);
/// After drawing.
Routine::Wait EndOfFrame();
/// Tested once a frame, first in the next one. Capture by reference: a routine's variables live as long as it waits.
/// (g++ 12 destroys a copied text or list twice when the function stands within the co_await.)
template <class Condition>
Routine::Wait Until(Condition condition) {
  static_assert(std::is_trivially_copyable_v<Condition>, "capture by reference, or only plain values");
  return {Routine::Wait::Kind::Until, 0, condition};
}

/// Starts one that belongs to nobody: it outlives whoever starts it and every scene, until its own end or the game's.
class RoutineHandle StartFreeRoutine(Routine routine);

/// Names a started routine, to stop it or to ask whether it still runs.
class RoutineHandle {
 public:
  bool IsRunning() const;
  void Stop();
 private:
  friend class Routines;
  uint64_t id = 0;
};
