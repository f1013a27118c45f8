#pragma once
#include <string>
#include "engine/ui/ui_button.h"
#include "engine/ui/ui_text.h"
#include "sdk/account/membership/scale_in_panel.h"

enum class HeaderState { none, shrinking, expanding };

/// The signed-in part of the membership screen. It unfolds, and says whether the maker may write to the player.
class SubscribedHeader : public UiPart {
 public:
  void GetConsentState();
  void ShrinkPanel();
  void ExpandPanel();
  static float EaseInFunction(float t);

  void Created() override;
  void FrameStep() override;

  BOOST_DESCRIBE_CLASS(SubscribedHeader, (UiPart), (ShrinkPanel, ExpandPanel), (), (goExpand, btnExpand, btnShrink, toggle))

 private:
  void SwitchButtons();
  void OnToggleEmailValueChanged(bool isOn);
  void OnRequestDone(bool success);

  Ref<UiRect> goExpand;
  Ref<UiButton> btnExpand, btnShrink;
  Ref<UiToggle> toggle;
  float heightExpanded = 0, heightCollapsed = 0;
  HeaderState state = HeaderState::none;
  float size = 0;                                // 1: unfolded
};

/// Grows into view over the membership screen, and goes away.
class AccountPopUp : public Component {
 public:
  void ClosePopUp();

  void RealFixedStep() override;
  void Created() override;

  BOOST_DESCRIBE_CLASS(AccountPopUp, (Component), (ClosePopUp), (), (panel))

 protected:
  bool Open();                                   // false when it is open already

 private:
  ScaleInPanel panel{.panel_appear_speed = 3};
  bool isOpen = false, isVisible = false;
};

/// Asks whether the account shall go; behind the gate it then does.
class DeleteAccountPopUp : public AccountPopUp {
 public:
  void Show();
  void OnClickCancel();
  void OnClickConfirm();

  BOOST_DESCRIBE_CLASS(DeleteAccountPopUp, (AccountPopUp), (Show, OnClickCancel, OnClickConfirm), (), ())

 private:
  static void RequestToken();
  static void OnDeleted(bool successfully_deleted);
};

/// Says by which id the maker knows the account.
class UserSettingsPopUp : public AccountPopUp {
 public:
  void Show();
  void OnClickClose() { ClosePopUp(); }
  void OnClickDelete();

  BOOST_DESCRIBE_CLASS(UserSettingsPopUp, (AccountPopUp), (Show, OnClickClose, OnClickDelete), (), (delete_account_pop_up, pseudo_id))

 private:
  Ref<DeleteAccountPopUp> delete_account_pop_up;
  Ref<UiText> pseudo_id;
};
