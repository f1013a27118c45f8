/*
 * Dresses the prize for a level: picture, size, glow and value. A star has sizes of its own, so
 * those set in the scene are kept at creation and put back for a coin or gift that follows one.
 */
#include "game/minigames/basketball/basketball_reward.h"
#include "engine/scene/authored.h"
#include "game/frame/motion/squash.h"

namespace {
constexpr float STAR_GLOW_POSITION_Y_OFFSET = -0.15f;
constexpr float APPEAR_TIME = 0.35f;           // seconds
}

void BasketballReward::Created() {
  originalScale = spriteRenderer->Object()->LocalScale();
  originalGlowScale = glowRenderer->Object()->LocalScale();
  originalGlowPosition = glowRenderer->Object()->LocalPosition();
}

void BasketballReward::InitReward(const LevelData& level) {
  Object()->SetActive(true);
  GrowIn(Object(), APPEAR_TIME);
  coinValue = level.coinValue;
  rewardType = level.rewardType;
  const bool isStar = rewardType == RewardType::Star;
  spriteRenderer->Object()->SetLocalScale(isStar ? starScale : originalScale);
  glowRenderer->Object()->SetLocalScale(isStar ? starGlowScale : originalGlowScale);
  // Only the depth of the glow is kept for a star; it is centred sideways and hangs slightly
  // lower.
  glowRenderer->Object()->SetLocalPosition(isStar ? Vec3(0, STAR_GLOW_POSITION_Y_OFFSET, originalGlowPosition.z) : originalGlowPosition);
  spriteRenderer->sprite = isStar ? starSprite : rewardType == RewardType::Gift ? giftSprite : coinSprite;
}

REGISTER_COMPONENT(BasketballReward)
