/*
 * Cuts the short form once, when a text arrives, and afterwards only switches between the two
 * strings. Each switch marks the height as stale, and the next frame step fits the row to the text
 * then shown.
 */
#include "sdk/debug/expandable_row.h"
#include "engine/base/text.h"

void ExpandableRow::Init(std::string newText) {
  full_text = std::move(newText);
  short_text = full_text.substr(0, full_text.find('\n'));
  if (const std::u16string units = ToUtf16(short_text); units.size() > longest) {
    // A high surrogate in the last kept place would lose its other half, so the cut then falls one
    // unit earlier.
    const bool cutsPair = (units[longest - 1] & 0xfc00) == 0xd800;
    short_text = FromUtf16(units.substr(0, longest - cutsPair)) + "...";
  }
  Show();
}

void ExpandableRow::Toggle() {
  show_full = !show_full;
  Show();
}

void ExpandableRow::Show() {
  text->SetText(show_full ? full_text : short_text);
  update_size = true;
}

void ExpandableRow::FrameStep() {
  if (std::exchange(update_size, false)) Object()->Find<UiRect>()->SetHeight(text->PreferredHeight() + room);
}
