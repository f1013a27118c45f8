/*
 * Destroys objects when a time has run out, counted from a request or from the start, or when
 * their drawable goes out of view.
 */
#include "game/frame/motion/destroy_timer.h"
#include "engine/render/drawable.h"
#include "engine/scene/authored.h"
#include "engine/scene/clock.h"

void DestroyTimer::DestroyIn(float seconds) {
  time = seconds;
  begin = true;
}

void DestroyTimer::FrameStep() {
  if (!begin) return;
  timer += Clock::DeltaTime();
  if (timer >= time) Object()->Destroy();
}

void DestroySelf::FrameStep() {
  // Exactly 0 passes, so such an object ends in its first step.
  if (timer < 0) return;
  timer -= Clock::DeltaTime();
  if (timer <= 0) Object()->Destroy();
}

void DestroyIfInvisible::LateStep() {
  const Drawable* shown = Find<Drawable>();
  const bool isVisible = shown && shown->IsVisible();
  // Only the change from seen to unseen counts: what begins off screen lives until it has been in
  // view and left it.
  if (wasVisible && !isVisible) Object()->Destroy();
  wasVisible = isVisible;
}

REGISTER_COMPONENT(DestroyTimer, DestroySelf, DestroyIfInvisible)
