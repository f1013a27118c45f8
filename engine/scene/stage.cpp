/*
 * Steps the whole game by one frame in a fixed order: clocks, scene loading, input, fixed steps,
 * frame steps, routines, tweens, late steps, drawing, and last the ending of marked objects. Work
 * registered through AddPhase sits in one list and runs between the component steps, picked out by
 * its phase. Time too short for a fixed step is carried over as debt until a later frame or until
 * Reset clears it.
 */
#include "engine/scene/stage.h"
#include "engine/scene/lifecycle.h"
#include "engine/scene/routines.h"
#include "engine/scene/scene.h"
#include "engine/scene/tween.h"

namespace {

struct Work {
  Phase phase;
  std::function<void(float)> run;
};
// The list is built on first use, so AddPhase also works while other globals are still being
// constructed.
std::vector<Work>& AllWork() {
  static std::vector<Work> work;
  return work;
}

void Run(Phase phase, float deltaTime) {
  for (const Work& work : AllWork())
    if (work.phase == phase) Guarded("a frame", [&] { work.run(deltaTime); });
}

/// One step of a component. What goes wrong in it is its own affair.
template <class Operation, class... Args>
auto Call(Operation operation, Args... args) {
  return [=](Component& component) { Guarded(component.Type().name, [&] { (component.*operation)(args...); }); };
}

double physicsDebt = 0, realFixedDebt = 0;      // time not yet stepped
bool quitting = false;

}  // namespace

void Stage::AddPhase(Phase phase, std::function<void(float)> work) { AllWork().push_back({phase, std::move(work)}); }

void Stage::RunFrame(double realSeconds, bool draw) {
  using Step = Lifecycle::Step;
  // The cap limits how many fixed steps a slow frame can cause; the unscaled clock still gets the
  // true time.
  float frameTime = std::min(float(realSeconds), Clock::LARGEST_FRAME_TIME);
  ++Clock::frame;
  Clock::unscaledDeltaTime = float(realSeconds);
  Clock::unscaledTime += realSeconds;
  Clock::deltaTime = frameTime * Clock::timeScale;
  Clock::time += Clock::deltaTime;
  const float deltaTime = Clock::deltaTime;

  SceneLoader::Step();
  Lifecycle::RunFirstFrames();                 // a finger may come down on what has just appeared
  Run(Phase::Input, deltaTime);
  Lifecycle::RunFirstFrames();

  // Code that reads the clock in a fixed step must see the step's length, not the frame's. Both
  // values are put back after the loops.
  Clock::deltaTime = Clock::unscaledDeltaTime = Clock::PHYSICS_STEP_TIME;
  // Were the step 0.02 s, a debt of 0.05 would give two steps and leave 0.01.
  for (physicsDebt += deltaTime; physicsDebt >= Clock::PHYSICS_STEP_TIME; physicsDebt -= Clock::PHYSICS_STEP_TIME) {
    Lifecycle::ForEach(Step::PHYSICS, false, Call(&Component::PhysicsStep));
    Run(Phase::Simulate, Clock::PHYSICS_STEP_TIME);
  }
  // Fed by frameTime, which timeScale does not touch, so these steps go on at a timeScale of 0.
  for (realFixedDebt += frameTime; realFixedDebt >= Clock::PHYSICS_STEP_TIME; realFixedDebt -= Clock::PHYSICS_STEP_TIME)
    Lifecycle::ForEach(Step::REAL_FIXED, false, Call(&Component::RealFixedStep));
  Clock::deltaTime = deltaTime;
  Clock::unscaledDeltaTime = float(realSeconds);
  Clock::physicsShare = float(physicsDebt) / Clock::PHYSICS_STEP_TIME;

  Lifecycle::RunFirstFrames();
  Lifecycle::ForEach(Step::FRAME, false, Call(&Component::FrameStep));
  Routines::Step();
  Tweens::Step(deltaTime, Clock::unscaledDeltaTime);
  Run(Phase::Animate, deltaTime);
  Lifecycle::ForEach(Step::LATE, false, Call(&Component::LateStep));
  Run(Phase::Follow, deltaTime);
  if (draw) Run(Phase::Draw, deltaTime);
  Routines::StepEndOfFrame();
  Run(Phase::FrameEnd, deltaTime);
  Lifecycle::EndMarked();
}

void Stage::Pause(bool paused) {
  Lifecycle::ForEach(Lifecycle::Step::PAUSE, true, Call(&Component::Paused, paused));
}

void Stage::Focus(bool focused) {
  Lifecycle::ForEach(Lifecycle::Step::FOCUS, true, Call(&Component::Focused, focused));
}

void Stage::Quit() {
  // The flag is set before the steps run, so a Quit called from a Quitting step returns at once.
  if (std::exchange(quitting, true)) return;
  Lifecycle::ForEachInReverse(Lifecycle::Step::QUIT, Call(&Component::Quitting));
  Reset();
}

void Stage::Reset() {
  SceneLoader::UnloadAll();
  Routines::StopAll();
  quitting = false;
  physicsDebt = realFixedDebt = 0;
  Clock::deltaTime = Clock::unscaledDeltaTime = 0;
  Clock::timeScale = 1;
}
