#pragma once
#include "engine/render/drawable.h"
#include "game/minigames/basketball/run_rules.h"

/// The prize that hangs in the basket, before a glow.
class BasketballReward : public Component {
 public:
  void InitReward(const LevelData& level);
  void Show() { Object()->SetActive(true); }
  void Hide() { Object()->SetActive(false); }
  int CoinValue() const { return coinValue; }
  RewardType Reward() const { return rewardType; }

  PictureAsset coinSprite, giftSprite, starSprite;
  Ref<SpriteRenderer> spriteRenderer, glowRenderer;

  BOOST_DESCRIBE_CLASS(BasketballReward, (Component), (coinSprite, giftSprite, starSprite, spriteRenderer, glowRenderer), (), ())

 private:
  int coinValue = 0;
  RewardType rewardType = RewardType::Coin;
};
