#pragma once
#include <cmath>
#include <unordered_map>
#include "engine/scene/scene_object.h"

BOOST_DEFINE_ENUM_CLASS(TimerState, None, Counting, Completed)

/// Keeps a creature that has just left a toy or a bed from jumping straight back in.
class CoolDownTimer : public Component {
 public:
  /// Refuses this object for the time given, and every object for the usual time.
  void StartTimer(const SceneObject* object, float customTimeValue = NAN);
  bool IsCoolDownCompleteForObject(const SceneObject* object) const;
  void Reset();                                // everything may be used at once
  void Complete();

  void FrameStep() override;

  float time = 2.5f;                           // seconds
  TimerState state = TimerState::None;

  BOOST_DESCRIBE_CLASS(CoolDownTimer, (Component), (time), (), ())

 private:
  std::unordered_map<uint64_t, float> timerObjects;      // seconds left, by the object's id
  float globalCooldown = 0;                              // seconds left for all others
};
