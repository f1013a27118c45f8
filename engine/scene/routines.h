#pragma once
#include <functional>
#include "engine/scene/entity.h"
#include "engine/scene/routine.h"

/// Steps all started routines and delayed calls. The game starts and stops them through its components.
class Routines {
 public:
  static RoutineHandle Start(const Entity* owner, Routine routine);      // null: nobody's
  static void Stop(const Entity* owner);
  static void Stop(uint64_t id);
  static void StopAll();
  static bool IsRunning(uint64_t id);
  static size_t Count();                                                 // delayed calls too

  static void CallLater(const Entity* owner, float gameSeconds, std::function<void()> call);
  static void CancelCalls(const Entity* owner);

  static void Step();
  static void StepEndOfFrame();
};
