#pragma once
#include "game/coins/coins_bar.h"
#include "game/frame/ui/popup_controller.h"

/// Base of popups that earn or spend coins.
class CoinsPopupBase : public PopupController {
 public:
  void AddCoins(int coins);                    // they fly from the popup
  bool TrySpendCoins(int coins);               // false, and the bar says so, when there are too few

  Ref<CoinsBar> coinsBar;

  BOOST_DESCRIBE_CLASS(CoinsPopupBase, (PopupController), (coinsBar), (), ())
};

/// A gift of coins. They are the player's when it shows, and fly to the bar when it closes.
class CoinGiftPopup : public CoinsPopupBase {
 public:
  void SetReward(int coins);
  void OnButtonClick() override { Close(); }
  void OnClose() override;

  Ref<UiText> txtCoinsLabel;

  BOOST_DESCRIBE_CLASS(CoinGiftPopup, (CoinsPopupBase), (txtCoinsLabel), (), ())

 private:
  int rewardCoins = 0;                         // that the bar doesn't show yet
};
