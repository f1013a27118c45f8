/*
 * Holds what the current prize is worth and how it looks. `InitReward` sets both from a level, and
 * the getters still answer after `Hide`, which only switches the object off.
 */
#pragma once
#include "engine/render/drawable.h"
#include "game/minigames/basketball/run_rules.h"

/// The prize that hangs in the basket, before a glow.
class BasketballReward : public Component {
 public:
  void InitReward(const LevelData& level);     // and shows it
  void Hide() { Object()->SetActive(false); }
  int CoinValue() const { return coinValue; }
  RewardType Reward() const { return rewardType; }

  void Created() override;

  PictureAsset coinSprite, giftSprite, starSprite;
  Ref<SpriteRenderer> spriteRenderer, glowRenderer;
  Vec3 starScale{0.5f, 0.5f, 0.5f}, starGlowScale{0.18f, 0.18f, 0.18f};

  BOOST_DESCRIBE_CLASS(BasketballReward, (Component),
                       (coinSprite, giftSprite, starSprite, spriteRenderer, glowRenderer, starScale, starGlowScale), (), ())

 private:
  // Filled in `Created` and read by `InitReward`, so creation has to come first.
  Vec3 originalScale, originalGlowScale, originalGlowPosition;
  int coinValue = 0;
  RewardType rewardType = RewardType::Coin;
};
