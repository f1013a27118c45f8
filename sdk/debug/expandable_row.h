#pragma once
#include "engine/ui/ui_text.h"

/// A row of a console list: the first line of its text, and all of it after a tap.
class ExpandableRow : public Component {
 public:
  void Init(std::string newText);                // an open row stays open
  void Toggle();
  void FrameStep() override;

  Ref<UiText> text;
  std::string full_text, short_text;

  BOOST_DESCRIBE_CLASS(ExpandableRow, (Component), (Toggle, text), (), ())

 protected:
  ExpandableRow(float room, size_t longest) : room(room), longest(longest) {}

 private:
  void Show();

  const float room;                              // added to the text's height
  const size_t longest;                          // of the first line, in 16-bit units
  bool show_full = false, update_size = true;
};
