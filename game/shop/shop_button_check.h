#pragma once
#include "engine/ui/ui_button.h"

// For scenes to use, though none does yet.

/// Keeps a button of an offer switched off that can't be claimed here.
class ShopButtonCheck : public Component {
 public:
  void Enabled() override { claimButton->SetInteractable(false); }

  Ref<UiButton> claimButton;
  std::string id;                              // of the offer

  BOOST_DESCRIBE_CLASS(ShopButtonCheck, (Component), (claimButton, id), (), ())
};
