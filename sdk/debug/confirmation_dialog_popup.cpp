#include "sdk/debug/confirmation_dialog_popup.h"
#include "engine/scene/authored.h"

REGISTER_COMPONENT(ConfirmationDialogPopup)

void ConfirmationDialogPopup::Present(std::string question, std::string cancel, std::string confirm, Answer onCancel, Answer onConfirm) {
  label->SetText(std::move(question));
  cancel_label->SetText(std::move(cancel));
  confirm_label->SetText(std::move(confirm));
  on_cancel = std::move(onCancel);
  on_confirm = std::move(onConfirm);
  Object()->SetActive(true);
}

void ConfirmationDialogPopup::Close(const Answer& answer) {
  const Answer given = answer;
  on_cancel = on_confirm = nullptr;
  Object()->SetActive(false);
  if (given) given();
}
