/*
 * Passes a component's requests on to its object, to Lifecycle and to Routines, which hold the
 * state and the rules of order.
 */
#include "engine/scene/component.h"
#include "engine/scene/lifecycle.h"
#include "engine/scene/routines.h"

const std::string& Component::Name() const { return object->Name(); }

void Component::SetEnabled(bool value) {
  // Setting the present value again does nothing, so Enabled and Disabled aren't repeated.
  if (enabled != value) Lifecycle::ChangeEnabled(this, value);
}
bool Component::IsActiveAndEnabled() const { return enabled && object->IsActive(); }

RoutineHandle Component::StartRoutine(Routine routine) {
  // On an inactive object the routine is dropped and the handle is empty; CallLater has no such
  // test.
  if (!object->IsActive()) return {};
  return Routines::Start(this, std::move(routine));
}
void Component::StopRoutines() { Routines::Stop(this); }
void Component::CallLater(float gameSeconds, std::function<void()> call) { Routines::CallLater(this, gameSeconds, std::move(call)); }
void Component::CancelCalls() { Routines::CancelCalls(this); }

Vec3 Component::Position() const { return object->Position(); }
void Component::SetPosition(const Vec3& world) { object->SetPosition(world); }

void Component::Destroy() { Lifecycle::MarkToEnd(this); }
void Component::DestroyNow() { Lifecycle::EndNow(this); }
