/*
 * Edits UTF-8 text at a caret that is a byte offset and must stay on the start of a character. A
 * click starts editing and asks for the keyboard; FrameStep then applies the frame's entries in
 * order, until a key or a touch elsewhere ends it. Typing and erasing move the caret first and
 * then call SetValue, which updates the label before listeners hear of it.
 */
#include "engine/ui/ui_field.h"
#include "engine/base/text.h"
#include "engine/device/device.h"
#include "engine/device/keyboard.h"
#include "engine/device/touch.h"
#include "engine/scene/clock.h"
#include "engine/ui/ui_image.h"

namespace {

constexpr float BLINK_TIME = 1.1f;               // seconds for on and off
constexpr const char* DOT = "\u2022";

// Goes back over continuation bytes to the first byte of a character: in "aé", from 3 past byte 2
// to 1. At 0 it stays.
size_t Before(const std::string& text, size_t at) {
  while (at > 0 && (text[--at] & 0xc0) == 0x80) {}
  return at;
}
size_t After(const std::string& text, size_t at) {
  if (at < text.size()) NextCharacter(text, at);
  return at;
}

}  // namespace

void UiField::Created() {
  UiControl::Created();
  Show();
}

void UiField::OnPointerClick(const PointerEvent& event) {
  if (!IsInteractable()) return;
  Edit();
  // Edit comes first, as it puts the caret at the end. A password keeps that caret, since bytes in
  // its row of dots don't match those of the value.
  if (label && kind != UiFieldKind::Password && !value.empty()) caret = std::min(value.size(), label->ByteAt(event.position));
}

void UiField::Edit() {
  if (std::exchange(editing, true)) return;
  caret = value.size();
  blink = 0;
  Keyboard::SetWanted(true, Box()->WorldBounds());
}

void UiField::EndEditing() {
  // The flag is cleared before the event, so a listener that disables the field doesn't end the
  // editing twice.
  if (!std::exchange(editing, false)) return;
  Keyboard::SetWanted(false);
  if (caretImage) caretImage->SetActive(false);
  onEndEdit.Raise(value);
}

void UiField::Disabled() {
  UiControl::Disabled();
  EndEditing();
}

void UiField::SetValue(std::string newValue) {
  if (value == newValue) return;
  SetValueSilently(std::move(newValue));
  onChanged.Raise(value);
}

void UiField::SetValueSilently(std::string newValue) {
  value = std::move(newValue);
  // A shorter text may leave the caret beyond its end, where inserting would throw.
  caret = std::min(caret, value.size());
  Show();
}

void UiField::Insert(const std::string& typed) {
  std::string fitting;
  // Counted in characters, not bytes: a `longest` of 5 with "né" leaves room for 3. Zero or less
  // means no limit.
  int room = longest > 0 ? longest - int(DecodeUtf8(value).size()) : 1 << 30;
  for (size_t at = 0; at < typed.size() && room > 0;) {
    char32_t character = NextCharacter(typed, at);
    bool isDigit = character >= '0' && character <= '9';
    // Line breaks and other control characters in pasted text are dropped, and what is dropped
    // uses up no room.
    if (character < 32 || (kind == UiFieldKind::Number && !isDigit && character != '-' && character != '.')) continue;
    AppendCharacter(fitting, character);
    --room;
  }
  if (fitting.empty()) return;
  std::string changed = value;
  changed.insert(caret, fitting);
  caret += fitting.size();
  SetValue(std::move(changed));
}

void UiField::FrameStep() {
  if (!editing) return;
  for (const Touch& touch : Touches::All()) {
    const PointerEvent* press = touch.phase == TouchPhase::Began ? Pointers::Find(touch.finger) : nullptr;
    if (press && !(press->pressed && press->pressed->IsChildOf(Object()))) return EndEditing();
  }
  for (const Keyboard::Entry& entry : Keyboard::Entries()) {
    if (!editing) return;                        // a listener may have ended it
    blink = 0;
    // In the switch, `continue` goes on to the next entry. Only Backspace and Delete break out,
    // with the bytes to erase between `from` and `to`; at the text's edge these are equal and
    // nothing is raised.
    size_t from = caret, to = caret;
    switch (entry.key) {
      case Key::Other: Insert(entry.text); continue;
      case Key::Paste: Insert(Device::Clipboard()); continue;
      case Key::Copy: if (kind != UiFieldKind::Password) Device::SetClipboard(value); continue;
      case Key::Left: caret = Before(value, caret); continue;
      case Key::Right: caret = After(value, caret); continue;
      case Key::Home: caret = 0; continue;
      case Key::End: caret = value.size(); continue;
      case Key::Enter: case Key::Escape: case Key::Tab: return EndEditing();
      case Key::Backspace: from = Before(value, caret); break;
      case Key::Delete: to = After(value, caret); break;
    }
    if (from == to) continue;
    std::string changed = value;
    changed.erase(from, to - from);
    caret = from;
    SetValue(std::move(changed));
  }
  ShowCaret();
}

void UiField::Show() {
  std::string shown = value;
  if (kind == UiFieldKind::Password) {
    shown.clear();
    // One dot for each character, however many bytes it has.
    for (size_t i = DecodeUtf8(value).size(); i-- > 0;) shown += DOT;
  }
  if (label) {
    label->rich = false;                         // what is typed is no tag
    label->SetText(shown);
  }
  if (hint) hint->SetActive(value.empty());
}

void UiField::ShowCaret() {
  if (!label) return;
  if (!caretImage) {
    caretImage = SceneObject::Create("Caret", label->Object());
    UiImage* image = caretImage->Add<UiImage>();
    image->color = label->color;
    image->raycastTarget = false;
  }
  size_t at = caret;
  // The label holds dots of three bytes each: behind "né" the caret is at byte 3 of the value, but
  // at byte 6 of the label.
  if (kind == UiFieldKind::Password) at = DecodeUtf8(std::string_view(value).substr(0, caret)).size() * std::string_view(DOT).size();
  Rect place = label->CaretAt(at);
  UiRect* rect = caretImage->Find<UiRect>();
  rect->SetPivot({0, 0});
  rect->SetSize({4, place.height});
  rect->SetAnchoredPosition(place.Min() - label->Box()->LocalArea().Center());
  // Each key sets `blink` to 0, so the caret stays visible while typing; it shows for the first
  // 0.55 seconds of each round.
  blink = Repeat(blink + Clock::UnscaledDeltaTime(), BLINK_TIME);
  caretImage->SetActive(blink < BLINK_TIME / 2);
}
