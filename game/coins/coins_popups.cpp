#include "game/coins/coins_popups.h"
#include "engine/scene/authored.h"
#include "game/frame/progress/player_data_manager.h"

void CoinsPopupBase::AddCoins(int coins) { coinsBar->AddCoins(coins, Position()); }

bool CoinsPopupBase::TrySpendCoins(int coins) {
  if (PlayerDataManager::Instance().Coins < coins) {
    coinsBar->CoinsNotEnough();
    return false;
  }
  coinsBar->RemoveCoins(coins);
  return true;
}

void CoinGiftPopup::SetReward(int coins) {
  rewardCoins = coins;
  // The balance has them at once, or they would be lost if the game ended now. The bar sets it to the same when it is paid.
  PlayerDataManager& player = PlayerDataManager::Instance();
  player.Coins = player.Coins + coins;
  txtCoinsLabel->SetText(std::to_string(coins));
}

void CoinGiftPopup::OnClose() {
  if (rewardCoins > 0) AddCoins(std::exchange(rewardCoins, 0));
  CoinsPopupBase::OnClose();
}

REGISTER_COMPONENT(CoinGiftPopup)
