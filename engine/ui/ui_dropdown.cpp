/*
 * Shows the chosen option in a label and folds out a list of buttons, made when first needed and
 * reused later. Clicking one closes the list, then sets the value to its index.
 */
#include "engine/device/touch.h"
#include "engine/ui/ui_field.h"

void UiDropdown::Created() {
  UiControl::Created();
  if (list) list->SetActive(false);
  Show();
}

void UiDropdown::OnPointerClick(const PointerEvent&) {
  if (!IsInteractable()) return;
  PlaySound();
  if (IsOpen()) Close();
  else Open();
}

void UiDropdown::SetValue(int index) {
  // Compared after clamping: with three options, 7 becomes 2 and raises nothing if 2 was chosen
  // already.
  int before = value;
  SetValueSilently(index);
  if (value != before) onChanged.Raise(value);
}

void UiDropdown::SetValueSilently(int index) {
  value = std::clamp(index, 0, std::max(0, int(options.size()) - 1));
  Show();
}

void UiDropdown::SetOptions(std::vector<std::string> names) {
  options = std::move(names);
  // Fewer options may move the value to the last one, without an event.
  SetValueSilently(value);
  if (IsOpen()) Open();
}

void UiDropdown::Show() {
  if (label) label->SetText(size_t(value) < options.size() ? options[value] : "");
}

bool UiDropdown::IsOpen() const { return list && list->IsActiveSelf(); }

void UiDropdown::Open() {
  if (!list) return;
  list->SetActive(true);
  for (size_t i = 0; i < options.size(); ++i) {
    // Each button keeps its index for good, so `items` must never be reordered.
    if (i == items.size()) {
      UiButton* made = item.Instantiate<UiButton>(list.Get());
      if (!made) return;
      made->onClick.Add(this, [this, i] {
        Close();
        SetValue(int(i));
      });
      items.push_back(made->Object());
    }
    if (UiText* text = items[i] ? items[i]->FindInChildren<UiText>() : nullptr) text->SetText(options[i]);
  }
  // Surplus buttons are hidden, not destroyed.
  for (size_t i = 0; i < items.size(); ++i)
    if (items[i]) items[i]->SetActive(i < options.size());
}

void UiDropdown::Close() { if (list) list->SetActive(false); }

void UiDropdown::FrameStep() {
  if (!IsOpen()) return;
  for (const Touch& touch : Touches::All()) {
    const PointerEvent* press = touch.phase == TouchPhase::Began ? Pointers::Find(touch.finger) : nullptr;
    if (!press) continue;
    SceneObject* on = press->pressed.Get();
    // The list may lie outside this object, so both are checked. A press on the dropdown itself
    // must not close it here, or the click that follows would open it again.
    if (!on || !(on->IsChildOf(Object()) || on->IsChildOf(list.Get()))) Close();
  }
}
