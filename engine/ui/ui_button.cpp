/*
 * Clicks pass a check of interactability, then play the sound, then reach the listeners: those
 * added in code first, the authored action last.
 */
#include "engine/ui/ui_button.h"

// ---- Buttons ----

void UiButton::OnPointerClick(const PointerEvent&) { Click(); }

void UiButton::Click() {
  if (!IsInteractable()) return;
  PlaySound();
  onClick.Raise();
  click.Run();
}

// ---- Toggles ----

void UiToggle::Created() {
  UiControl::Created();
  Show();
}

void UiToggle::OnPointerClick(const PointerEvent&) {
  // A click can't switch off the chosen toggle of an exclusive set; SetOn(false) still can.
  if (!IsInteractable() || (isOn && exclusiveIn)) return;
  PlaySound();
  SetOn(!isOn);
}

void UiToggle::SetOn(bool value) {
  if (isOn == value) return;
  SetOnSilently(value);
  // The others report going off before this one reports going on.
  if (value && exclusiveIn)
    for (UiToggle* other : exclusiveIn->FindAllInChildren<UiToggle>())
      if (other != this && other->exclusiveIn == exclusiveIn) other->SetOn(false);
  onChanged.Raise(value);
  changed.Run();
}

void UiToggle::SetOnSilently(bool value) {
  isOn = value;
  Show();
}

void UiToggle::Show() {
  if (mark) mark->SetActive(isOn);
  if (offMark) offMark->SetActive(!isOn);
}
