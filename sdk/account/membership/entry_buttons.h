#pragma once
#include <functional>
#include "engine/ui/ui_button.h"
#include "engine/ui/ui_canvas.h"
#include "sdk/account/membership/panel_ad_controller.h"

/// Base of the round buttons that lead to the membership: shrinks under the finger and springs back.
class MembershipEntryButton : public UiPart, public PointerPressHandler, public PointerClickHandler {
 public:
  void OnPointerDown(const PointerEvent& event) override;
  void OnPointerUp(const PointerEvent& event) override;
  void Created() override;

  BOOST_DESCRIBE_CLASS(MembershipEntryButton, (UiPart), (), (), ())

 protected:
  Vec3 originalScale{1, 1, 1};
};

/// Shows the membership screen from within the game.
class SubscribedInfoButton : public MembershipEntryButton {
 public:
  void OnPointerClick(const PointerEvent& event) override;

  BOOST_DESCRIBE_CLASS(SubscribedInfoButton, (MembershipEntryButton), (), (), ())
};

/// Leads through the gate to the sign-in. Away while somebody is signed in.
class SubscriptionLoginButton : public MembershipEntryButton {
 public:
  static constexpr float subscribedInfoHiddenY = 88;

  void ShowParentsGate();
  void OnSceneEnd();                             // out of the way, with the info beside it
  PanelAdController* PanelAd() const { return panelAdController.Get(); }

  void OnPointerClick(const PointerEvent&) override { ShowParentsGate(); }
  void Created() override;
  void Enabled() override;
  void FirstFrame() override;

  static inline Ref<SubscriptionLoginButton> instance;

  BOOST_DESCRIBE_CLASS(SubscriptionLoginButton, (MembershipEntryButton), (ShowParentsGate, OnSceneEnd), (), (subscribedInfo))

 private:
  Routine FindPanelAd();

  Ref<UiRect> subscribedInfo;
  Ref<PanelAdController> panelAdController;
};

/// Asks the player to sign in, or to go on without.
class SubscriptionLoginPopUp : public Component {
 public:
  void SetContinueMethod(std::function<void()> action) { on_clicked_continue = std::move(action); }
  void OnCLickContinue() { ClosePopUp(); }
  void OnCLickLogin();
  void ClosePopUp();

  void Created() override;

  static inline bool is_opened = false;

  BOOST_DESCRIBE_CLASS(SubscriptionLoginPopUp, (Component), (OnCLickContinue, OnCLickLogin, ClosePopUp), (), (mainCanvas, canvasScaler))

 private:
  void OnSceneClosed();

  std::function<void()> on_clicked_continue;
  Ref<SceneObject> mainCanvas;
  Ref<UiCanvas> canvasScaler;
};

/// Moves the sign-in element aside.
class SubscriptionGridController : public Component {
 public:
  void Created() override;

  BOOST_DESCRIBE_CLASS(SubscriptionGridController, (Component), (), (), (subscriptionLoginUI))

 private:
  Ref<UiRect> subscriptionLoginUI;
};

/// The membership screen's old sign-in button: it hides itself.
class LoginButton : public Component {
 public:
  void Created() override { Object()->SetActive(false); }

  BOOST_DESCRIBE_CLASS(LoginButton, (Component), (), (), ())
};

/// Puts the membership's entry into a scene: the template "SubscriptionPanel", beside this object.
class StartSceneController : public Component {
 public:
  void FirstFrame() override;

  BOOST_DESCRIBE_CLASS(StartSceneController, (Component), (), (), (disable_default_subscription_panel))

 private:
  bool disable_default_subscription_panel = false;       // its button stays as the template has it
};
