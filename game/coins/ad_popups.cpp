/*
 * Runs the popups that offer something for an ad or for coins. Both ways end in the same pair of
 * methods: OnAdShowed when the player has earned it, OnAdFailed when not. The base class asks for
 * the ad and sorts the outcome; SimpleAdPopup takes coins instead and reports to the callback
 * given to Initialize. Success closes the popup, while failure leaves closing to others.
 */
#include "game/coins/ad_popups.h"
#include "engine/scene/authored.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/audio/ui_sounds.h"
#include "game/frame/progress/rewards_data.h"
#include "game/frame/ui/global_message.h"
#include "sdk/ads/ad_services.h"
#include "sdk/analytics/tracking_manager.h"

namespace {
constexpr float PALE = 0.5f;                   // opacity of a price that the player can't pay
}

std::string_view AdPopupBase::AdLocationKeyword() const {
  switch (adLocation) {
    case AdLocationTypes::KeywordMovieTheater: return AdLocation::KEYWORD_MOVIE_THEATER;
    case AdLocationTypes::KeywordPurchaseTimeLimit: return AdLocation::KEYWORD_PURCHASE_TIME_LIMIT;
    case AdLocationTypes::KeywordPurchaseLive: return AdLocation::KEYWORD_PURCHASE_LIVE;
  }
  // Reached only with a value outside the three enumerators, since each of them returns above.
  return AdLocation::KEYWORD_DEBUG_CONSOLE;
}

void AdPopupBase::OnButtonClick() {
  // The scene may end while the ad shows.
  auto finish = [self = Ref<AdPopupBase>(this)](bool success) { if (self) self->OnAdFinish(success); };
  // True means that the ad has been taken on, and the result comes later through the callback.
  // Only then is it tracked. On false the callback isn't relied on: the message and OnAdFailed
  // follow right here.
  if (AdServices::ShowAd(AdLocationKeyword(), finish)) return OnAdTrack();
  if (GlobalMessage::instance) GlobalMessage::instance->Show(GlobalMessage::AD_NOT_AVAILABLE_MESSAGE);
  OnAdFailed();
}

void AdPopupBase::OnAdFinish(bool success) {
  if (!success) return OnAdFailed();
  // The reward comes before Close, so it is given while the popup is still open.
  OnAdShowed();
  Close();
}

void AdPopupBase::OnAdTrack() {
  if (!trackEventLabel.empty()) TrackingManager::TrackRewardedAd(trackEventLabel);
}

// ---- Paid with coins ----

void SimpleAdPopup::Initialize(std::function<void(bool)> onRewardComplete, int cost) {
  // The callback is kept after use, so it can be called several times: with false for each failed
  // try, then with true. Call this before TryShow, because Enabled compares the coins with the
  // cost, which is 0 until then.
  onAdComplete = std::move(onRewardComplete);
  coinsCost = cost;
  txtCoins->SetText(std::to_string(cost));
}

bool SimpleAdPopup::TryShow() {
  Object()->SetActive(true);
  return true;
}

void SimpleAdPopup::Enabled() {
  AdPopupBase::Enabled();
  auto show = [](const Component* part, bool isShown) { if (part) part->Object()->SetActive(isShown); };
  // The parts for coins are shown and those for ads hidden, whatever the scene has set. Each part
  // may be missing. The price's opacity is set only here: at a cost of 50, 50 coins give 1 and 49
  // give PALE. Coins earned while the popup is open don't change it.
  show(btnCoinsAd.Get(), true);
  show(coinsTitle.Get(), true);
  show(btnWatchAd.Get(), false);
  show(adsTitle.Get(), false);
  // A kitchen's price has no group: whoever can't pay it begins there anew for nothing.
  if (UiGroup* price = btnCoinsAd ? btnCoinsAd->Find<UiGroup>() : nullptr) price->alpha = CoinsBar::Value() >= coinsCost ? 1 : PALE;
}

void SimpleAdPopup::OnCoinsClick() {
  SoundController::PlayUISound(UISounds::ButtonClick);
  // The coins are taken before the callback hears of success, so nothing is handed out unpaid.
  if (!TrySpendCoins(coinsCost)) return OnAdFailed();
  OnAdShowed();
  Close();
}

void SimpleAdPopup::OnAdShowed() {
  if (onAdComplete) onAdComplete(true);
}

void SimpleAdPopup::OnAdFailed() {
  if (onAdComplete) onAdComplete(false);
}

// ---- Coins for an ad ----

bool WatchAdPopup::TryShow() {
  // Hides itself and tells the caller that there is no offer.
  Object()->SetActive(false);
  return false;
}

void WatchAdPopup::OnAdShowed() { AddCoins(RewardsData::Load()->watchAdCoins); }

REGISTER_COMPONENT(SimpleAdPopup, WatchAdPopup)
