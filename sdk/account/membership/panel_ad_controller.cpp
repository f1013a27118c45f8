/*
 * Shows the start panel's advertisement once both the configuration and the advertisement allow
 * it. While the state is waiting, FrameStep calls Show each frame until it succeeds; Hide ends
 * waiting as well as showing.
 */
#include "sdk/account/membership/panel_ad_controller.h"
#include "engine/scene/authored.h"
#include "sdk/account/membership/subscription_data_config.h"
#include "sdk/ads/ad_services.h"
#include "sdk/util/time_utils.h"

void PanelAdController::FirstFrame() {
  if (!autoShow || state != STATE_DISABLED) return;
  state = STATE_WAITING;
  Show();
}

void PanelAdController::Show() {
  if (!SubscriptionDataConfig::isLoaded || !SubscriptionDataConfig::showPromoPanel || state == STATE_SHOWING) return;
  state = STATE_WAITING;
  if (!AdServices::CanShowAd(AdLocation::KEYWORD_START_PANEL)) return;
  AdServices::ShowAd(AdLocation::KEYWORD_START_PANEL);
  state = STATE_SHOWING;
}

void PanelAdController::Hide() {
  AdServices::HidePanelAd(animationOnClose);
  state = STATE_DISABLED;
}

void PanelAdController::FrameStep() {
  if (state == STATE_SHOWING) {
    checkTimer -= TimeUtils::capped_unscaled_delta_time();
    if (checkTimer <= 0) {
      checkTimer = CHECK_TIME;
      // The configuration may withdraw the panel while it is showing, so it is read again whenever
      // CHECK_TIME has run out.
      if (!SubscriptionDataConfig::showPromoPanel) {
        animationOnClose = false;
        Hide();
      }
    }
  }
  if (state == STATE_WAITING) Show();
}

void PanelAdController::Destroyed() {
  if (autoClose) Hide();
}

REGISTER_COMPONENT(PanelAdController)
