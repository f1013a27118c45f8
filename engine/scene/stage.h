#pragma once
#include <functional>
#include "engine/scene/clock.h"

/// The places in a frame where other parts of the engine do their work, in this order. Physics steps
/// (`PhysicsStep`, then Simulate) come between Input and the frame steps.
enum class Phase {
  Input,        // touches, keys, interface events
  Simulate,     // once a physics step, after the components' own
  Animate,      // timelines, skeletons, particles: after frame steps, routines and tweens
  Follow,       // after the late steps: what must see final poses, such as interface layout
  Draw,
  FrameEnd      // after drawing and the routines that wait for it
};

/// Runs the frame: everything that happens in the game happens inside `RunFrame`, in one thread and in one order.
class Stage {
 public:
  static void AddPhase(Phase phase, std::function<void(float deltaTime)> work);
  static void RunFrame(double realSeconds, bool draw = true);

  static void Pause(bool paused);          // the system put the game aside; no frames run meanwhile
  static void Focus(bool focused);
  /// Quit steps in reverse order of the frame steps, then every object ends.
  static void Quit();
  /// Ends everything at once: what comes next begins anew.
  static void Reset();
};
