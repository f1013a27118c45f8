#pragma once
#include <string>
#include "engine/ui/ui_image.h"
#include "engine/ui/ui_text.h"

/// A console row that switches something on and off. The switch stays so over restarts.
class SwitchRow : public Component {
 public:
  void Press();
  void Enabled() override { Show(); }

  Ref<UiText> title, buttonLabel;
  Ref<UiImage> status;

  BOOST_DESCRIBE_CLASS(SwitchRow, (Component), (Press, title, buttonLabel, status), (), ())

 protected:
  void Show();
  bool IsOn() const;
  virtual std::string Title() const = 0;
  virtual std::string SaveKey() const = 0;
  virtual void Changed() {}
};
