#pragma once
#include "engine/ui/ui_button.h"
#include "sdk/account/membership/panel_ad_controller.h"

class StartMenuManager;

/// The title's way to the membership: one button where it is on offer, another where it isn't.
class SubscriptionButton : public Component {
 public:
  void OnClickJoinPelClub();
  void OnClickSubscribed();

  void Enabled() override;
  void Disabled() override;

  BOOST_DESCRIBE_CLASS(SubscriptionButton, (Component), (OnClickJoinPelClub, OnClickSubscribed), (),
                       (startManager, loginButton, subscribedButton, ad_controller, joinButton))

 private:
  void OnConfigLoaded() { UpdateState(); }
  void UpdateState();
  void OnSceneClosed();
  void ShowPanelAd();
  void HidePanelAd();
  void Open(bool check_if_enabled);

  Ref<StartMenuManager> startManager;            // none: the scene's
  Ref<UiButton> loginButton;                     // stays hidden
  Ref<UiButton> subscribedButton;
  Ref<PanelAdController> ad_controller;
  Ref<SceneObject> joinButton;
  bool show_ad = true;                           // no membership screen is open or on its way
};
