/*
 * Switches a lamp and the darkness around it on each touch. The lights themselves hold the state:
 * Toggle reads the first and sets all to the opposite.
 */
#include "game/toys/decor/lamp.h"
#include "engine/scene/animator.h"
#include "engine/scene/authored.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/audio/ui_sounds.h"

void Lamp::Enabled() {
  touchableEvent->TouchStartEvent.Add(this, [this] { Toggle(); });
  darkOverlay->SetActive(false);
}

void Lamp::Disabled() {
  // Balances the Add in Enabled. A handler left behind would toggle twice per touch after the next
  // Enabled, and nothing would seem to happen.
  if (touchableEvent) touchableEvent->TouchStartEvent.RemoveOwner(this);
}

void Lamp::Toggle() {
  SoundController::PlayUISound(UISounds::ButtonExit, {.volume = 0.45f, .pitch = 0.85f});
  const bool wasOn = glow.front()->IsActiveSelf();
  darkOverlay->SetActive(wasOn);
  if (wasOn) darkOverlay->Find<Animator>()->Play("fall");      // softly: quick taps would make half the screen flash
  for (const Ref<SceneObject>& light : glow) light->SetActive(!wasOn);
}

REGISTER_COMPONENT(Lamp)
