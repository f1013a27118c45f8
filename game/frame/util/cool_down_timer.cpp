/*
 * Holds two kinds of countdown: one for each object by its id, and one that blocks all objects.
 * StartTimer sets both, FrameStep runs them down while the state is Counting, and the check
 * refuses an object while either one lasts.
 */
#include "game/frame/util/cool_down_timer.h"
#include "engine/scene/authored.h"
#include "engine/scene/clock.h"

void CoolDownTimer::StartTimer(const SceneObject* object, float customTimeValue) {
  // NAN stands for no custom time, so that 0 can still be passed as one. With 5 given and a usual
  // time of 2.5, others are free after 2.5 seconds, this object after 5.
  timerObjects[object->Id()] = std::isnan(customTimeValue) ? time : customTimeValue;
  globalCooldown = time;
  state = TimerState::Counting;
}

bool CoolDownTimer::IsCoolDownCompleteForObject(const SceneObject* object) const {
  if (globalCooldown > 0) return false;
  if (timerObjects.empty()) return state != TimerState::Counting;
  auto entry = timerObjects.find(object->Id());
  return entry == timerObjects.end() || entry->second <= 0;
}

void CoolDownTimer::Reset() {
  timerObjects.clear();
  globalCooldown = 0;
  state = TimerState::None;
}

void CoolDownTimer::Complete() {
  state = TimerState::Completed;
  Reset();
}

void CoolDownTimer::FrameStep() {
  if (state != TimerState::Counting) return;
  for (auto& [object, seconds] : timerObjects) seconds -= Clock::DeltaTime();
  std::erase_if(timerObjects, [](const auto& entry) { return entry.second <= 0; });
  if (globalCooldown > 0) globalCooldown -= Clock::DeltaTime();
  if (timerObjects.empty() && globalCooldown <= 0) Complete();
}

REGISTER_COMPONENT(CoolDownTimer)
