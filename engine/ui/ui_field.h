#pragma once
#include <vector>
#include "engine/scene/template.h"
#include "engine/ui/ui_button.h"
#include "engine/ui/ui_text.h"

BOOST_DEFINE_ENUM_CLASS(UiFieldKind, Text, Number, Password)

/// A line of text that the player types.
class UiField : public UiControl, public PointerClickHandler {
 public:
  void OnPointerClick(const PointerEvent& event) override;
  void Created() override;
  void FrameStep() override;
  void Disabled() override;

  const std::string& Value() const { return value; }
  void SetValue(std::string newValue);           // raises `onChanged` when it is a new one
  void SetValueSilently(std::string newValue);
  void Edit();                                   // as if it had been clicked
  void EndEditing();

  Ref<UiText> label;
  Ref<SceneObject> hint;                         // shown while it is empty
  UiFieldKind kind = UiFieldKind::Text;
  int longest = 0;                               // characters; 0: no end
  Event<const std::string&> onChanged, onEndEdit;

  BOOST_DESCRIBE_CLASS(UiField, (UiControl), (label, hint, kind, longest), (), (value))

 private:
  void Show();
  void ShowCaret();
  void Insert(const std::string& typed);

  std::string value;
  size_t caret = 0;                              // in bytes
  bool editing = false;
  float blink = 0;
  Ref<SceneObject> caretImage;
};

/// One of several options, chosen from a list that opens below.
class UiDropdown : public UiControl, public PointerClickHandler {
 public:
  void OnPointerClick(const PointerEvent& event) override;
  void Created() override;
  void FrameStep() override;

  int Value() const { return value; }
  void SetValue(int index);                      // raises `onChanged` when it is a new one
  void SetValueSilently(int index);
  void SetOptions(std::vector<std::string> names);
  void Open();
  void Close();
  bool IsOpen() const;

  Ref<UiText> label;
  Ref<SceneObject> list;                         // shown while it is open; gets the items, usually by a UiLayout
  Template item;                                 // for each option: a button with a text below it
  std::vector<std::string> options;
  Event<int> onChanged;

  BOOST_DESCRIBE_CLASS(UiDropdown, (UiControl), (label, list, item, options), (), (value))

 private:
  void Show();
  int value = 0;
  std::vector<Ref<SceneObject>> items;
};
