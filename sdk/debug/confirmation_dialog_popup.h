#pragma once
#include <functional>
#include "engine/ui/ui_text.h"

/// Asks before something is done that can't be undone.
class ConfirmationDialogPopup : public Component {
 public:
  using Answer = std::function<void()>;
  void Present(std::string question, std::string cancel, std::string confirm, Answer onCancel, Answer onConfirm);
  void Cancel() { Close(on_cancel); }
  void Confirm() { Close(on_confirm); }

  Ref<UiText> label, cancel_label, confirm_label;

  BOOST_DESCRIBE_CLASS(ConfirmationDialogPopup, (Component), (Cancel, Confirm, label, cancel_label, confirm_label), (), ())

 private:
  void Close(const Answer& answer);
  Answer on_cancel, on_confirm;                  // may be none
};
