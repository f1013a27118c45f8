#pragma once
#include <functional>
#include "engine/ui/ui_button.h"
#include "engine/ui/ui_image.h"
#include "game/coins/coins_popups.h"

/// Base of the popups that offer something for watching an ad. The game has no ads: where none can be shown a message says
/// so, and the popup hears `OnAdFailed`.
class AdPopupBase : public CoinsPopupBase {
 public:
  enum class AdLocationTypes { KeywordMovieTheater, KeywordPurchaseTimeLimit, KeywordPurchaseLive };
  BOOST_DESCRIBE_NESTED_ENUM(AdLocationTypes, KeywordMovieTheater, KeywordPurchaseTimeLimit, KeywordPurchaseLive)

  void OnButtonClick() override;               // asks for the ad
  void OnAdFinish(bool success);
  std::string_view AdLocationKeyword() const;

  virtual void OnAdShowed() = 0;
  virtual void OnAdFailed() = 0;
  virtual void OnAdTrack();

  std::string trackEventLabel;                 // the place, for the statistics; may be empty
  AdLocationTypes adLocation = AdLocationTypes::KeywordMovieTheater;

  BOOST_DESCRIBE_CLASS(AdPopupBase, (CoinsPopupBase), (trackEventLabel, adLocation), (), ())
};

/// Sells something for coins, such as one more try:
///
///     popup->Initialize([this](bool isPaid) { if (isPaid) GoOn(); }, 50);
///     popup->TryShow();
class SimpleAdPopup : public AdPopupBase {
 public:
  void Initialize(std::function<void(bool isPaid)> onRewardComplete, int cost);
  bool TryShow();
  void OnCoinsClick();

  void Enabled() override;
  void OnAdShowed() override;
  void OnAdFailed() override;

  Ref<UiText> txtCoins;
  Ref<UiButton> btnWatchAd, btnCoinsAd;
  Ref<UiImage> adsTitle, coinsTitle;

  BOOST_DESCRIBE_CLASS(SimpleAdPopup, (AdPopupBase), (OnCoinsClick, txtCoins, btnWatchAd, btnCoinsAd, adsTitle, coinsTitle), (), ())

 private:
  std::function<void(bool)> onAdComplete;
  int coinsCost = 0;
};

/// Coins for an ad: never on offer in this game.
class WatchAdPopup : public AdPopupBase {
 public:
  bool TryShow();

  void OnAdShowed() override;
  void OnAdFailed() override {}

  Ref<UiText> rewardText;

  BOOST_DESCRIBE_CLASS(WatchAdPopup, (AdPopupBase), (rewardText), (), ())
};
