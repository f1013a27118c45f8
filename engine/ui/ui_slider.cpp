/*
 * Turns a finger's place into a value and shows the value by setting the anchors of the moving
 * parts. ShareAt and Stretch do this for sliders and scrollbars alike, and both turn the share
 * round for backward directions, so values themselves know no direction. A slider's value runs
 * between its two ends; a scrollbar's is the share of the way its handle has free. Setting a
 * changed value shows it before the event is raised.
 */
#include "engine/ui/ui_slider.h"

// Sliders and scrollbars move their parts by anchors, so the parts follow every change of size.

namespace {

bool IsHorizontal(UiDirection direction) { return direction == UiDirection::Right || direction == UiDirection::Left; }
bool IsBackwards(UiDirection direction) { return direction == UiDirection::Left || direction == UiDirection::Down; }

/// Where a finger is along the room in which a part moves, 0..1 and beyond.
float ShareAt(const UiRect* part, const UiRect* own, UiDirection direction, Vec2 pixels) {
  // Measured in the parent of the part, as its anchors are shares of that one; without a part the
  // control's own rectangle serves.
  const UiRect* room = part && part->ParentRect() ? part->ParentRect() : own;
  Rect area = room->LocalArea();
  Vec2 at = room->FromScreen(pixels) - area.Min();
  float share = IsHorizontal(direction) ? at.x / std::max(area.width, 1e-3f) : at.y / std::max(area.height, 1e-3f);
  return IsBackwards(direction) ? 1 - share : share;
}

/// Stretches a part from one share of its parent to another.
void Stretch(UiRect* part, UiDirection direction, float from, float to) {
  if (!part) return;
  // Backwards, 0 to 0.3 becomes 0.7 to 1. The pair holds both results before either variable is
  // overwritten.
  if (IsBackwards(direction)) std::tie(from, to) = std::pair(1 - to, 1 - from);
  Vec2 min = part->AnchorMin(), max = part->AnchorMax();
  (IsHorizontal(direction) ? min.x : min.y) = from;
  (IsHorizontal(direction) ? max.x : max.y) = to;
  part->SetAnchors(min, max);
}

}  // namespace

// ---- Sliders ----

void UiSlider::Created() {
  UiControl::Created();
  // Brings the authored value into range and places the parts, without an event.
  SetValueSilently(value);
}

float UiSlider::Share() const { return InverseLerp(least, most, value); }

void UiSlider::SetValue(float newValue) {
  float before = value;
  SetValueSilently(newValue);
  // Compared after rounding and clamping: with whole numbers, going from 3 to 3.2 raises nothing.
  if (value == before) return;
  onChanged.Raise(value);
  changed.Run();
}

void UiSlider::SetValueSilently(float newValue) {
  // The ends are sorted for the clamp, so a slider may also run from a higher `least` to a lower
  // `most`.
  value = std::clamp(whole ? std::round(newValue) : newValue, std::min(least, most), std::max(least, most));
  Show();
}

void UiSlider::Show() {
  Stretch(filled.Get(), direction, 0, Share());
  Stretch(handle.Get(), direction, Share(), Share());
}

void UiSlider::Follow(const PointerEvent& event) {
  if (IsInteractable()) SetValue(LerpFree(least, most, Clamp01(ShareAt(handle ? handle.Get() : filled.Get(), Box(), direction, event.position))));
}

void UiSlider::OnPointerDown(const PointerEvent& event) {
  UiControl::OnPointerDown(event);
  Follow(event);
}
void UiSlider::OnDragBegin(const PointerEvent& event) { Follow(event); }
void UiSlider::OnDrag(const PointerEvent& event) { Follow(event); }

// ---- Scrollbars ----

void UiScrollbar::OnPointerDown(const PointerEvent& event) {
  UiControl::OnPointerDown(event);
  // With share 0.4 and value 0.5 the handle covers 0.3 to 0.7. A press at 0.4 holds it at 0.1; one
  // at 0.9 misses it and centres it there as far as the end allows.
  float at = ShareAt(handle.Get(), Box(), direction, event.position), start = value * (1 - share);
  grabbedAt = at - start;
  if (grabbedAt >= 0 && grabbedAt <= share) return;
  grabbedAt = share / 2;                         // beside the handle: it jumps there
  OnDrag(event);
}
void UiScrollbar::OnDragBegin(const PointerEvent& event) { OnDrag(event); }
void UiScrollbar::OnDrag(const PointerEvent& event) {
  // A handle that fills the bar has no way to go, and the division below would be by zero.
  if (!IsInteractable() || share >= 1) return;
  SetValue((ShareAt(handle.Get(), Box(), direction, event.position) - grabbedAt) / (1 - share));
}

void UiScrollbar::SetValue(float newValue) {
  newValue = Clamp01(newValue);
  if (value == newValue) return;
  value = newValue;
  Show();
  onChanged.Raise(value);
}

void UiScrollbar::Set(float newValue, float newShare) {
  value = Clamp01(newValue);
  share = Clamp01(newShare);
  Show();
}

void UiScrollbar::Show() { Stretch(handle.Get(), direction, value * (1 - share), value * (1 - share) + share); }
