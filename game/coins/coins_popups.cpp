#include "game/coins/coins_popups.h"
#include "engine/scene/authored.h"

void CoinsPopupBase::AddCoins(int coins) { coinsBar->AddCoins(coins, Position()); }

bool CoinsPopupBase::TrySpendCoins(int coins) {
  if (CoinsBar::Value() < coins) {
    coinsBar->CoinsNotEnough();
    return false;
  }
  coinsBar->RemoveCoins(coins);
  return true;
}

void CoinGiftPopup::SetReward(int coins) {
  CoinsBar::Pay(coins);                        // now: if the game ended, they would be lost
  rewardCoins += coins;                        // another gift may have opened while this one shows
  txtCoinsLabel->SetText(std::to_string(rewardCoins));
}

void CoinGiftPopup::OnClose() {
  if (rewardCoins > 0) coinsBar->Fly(std::exchange(rewardCoins, 0), Position());
  CoinsPopupBase::OnClose();
}

REGISTER_COMPONENT(CoinGiftPopup)
