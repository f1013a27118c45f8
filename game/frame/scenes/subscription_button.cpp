/*
 * Shows the join button or the subscribed button, depending on whether the subscription is enabled
 * on the platform. Each load of the configuration and each return from the membership screen leads
 * through `OnConfigLoaded` to `UpdateState`. `show_ad` keeps the panel ad away from a click until
 * that screen has closed.
 */
#include "game/frame/scenes/subscription_button.h"
#include "engine/scene/authored.h"
#include "engine/scene/scene.h"
#include "game/frame/scenes/start_menu_manager.h"
#include "sdk/account/membership/subscription_data_config.h"
#include "sdk/account/membership/subscription_firebase_analytics.h"
#include "sdk/account/membership/subscription_loading_controller.h"
#include "sdk/ads/ad_services.h"

void SubscriptionButton::Enabled() {
  if (!startManager) startManager = FindComponent<StartMenuManager>();
  SubscriptionDataConfig::onLoad.Add(this, &SubscriptionButton::OnConfigLoaded);
  // The configuration may have loaded before this button was enabled, so the state is also set
  // without waiting for the event.
  OnConfigLoaded();
}

void SubscriptionButton::Disabled() {
  for (UiButton* button : {loginButton.Get(), subscribedButton.Get()})
    if (button) button->onClick.RemoveOwner(this);
  SubscriptionDataConfig::onLoad.Remove(this, &SubscriptionButton::OnConfigLoaded);
}

void SubscriptionButton::UpdateState() {
  const bool isOffered = SubscriptionDataConfig::subscriptionEnabledOnPlatform;
  if (loginButton) loginButton->Object()->SetActive(false);
  if (joinButton) joinButton->SetActive(isOffered);
  if (subscribedButton) {
    subscribedButton->Object()->SetActive(!isOffered);
    // `UpdateState` runs repeatedly; without the removal, handlers would pile up and one click
    // would open the screen several times.
    subscribedButton->onClick.RemoveOwner(this);
    if (!isOffered) subscribedButton->onClick.Add(this, &SubscriptionButton::OnClickSubscribed);
  }
  isOffered ? ShowPanelAd() : HidePanelAd();
}

void SubscriptionButton::Open(bool check_if_enabled) {
  SubscriptionLoadingController* loading = SubscriptionLoadingController::GetController();
  // The screen may close after this button has ended, so the callback holds a `Ref` and checks it.
  if (loading) loading->TryToOpenSubscriptionScene(check_if_enabled, [self = Ref<SubscriptionButton>(this)] { if (self) self->OnSceneClosed(); });
}

void SubscriptionButton::OnClickJoinPelClub() {
  HidePanelAd();
  SubscriptionFirebaseAnalytics::SubscriptionButtonClick();
  Open(true);
}

void SubscriptionButton::OnClickSubscribed() {
  HidePanelAd();
  Open(false);
}

void SubscriptionButton::OnSceneClosed() {
  // Must come before the update, which asks for the ad only while this is true.
  show_ad = true;
  OnConfigLoaded();
}

void SubscriptionButton::ShowPanelAd() {
  if (show_ad && startManager) startManager->TryShowPanelAd();
}

void SubscriptionButton::HidePanelAd() {
  // Also holds off a configuration that loads while the membership screen is on its way.
  show_ad = false;
  if (ad_controller) ad_controller->Hide();
  else AdServices::HidePanelAd(true);
}

REGISTER_COMPONENT(SubscriptionButton)
