#include "game/minigames/basketball/basketball_reward.h"
#include "engine/scene/authored.h"

void BasketballReward::InitReward(const LevelData& level) {
  coinValue = level.coinValue;
  rewardType = level.rewardType;
  spriteRenderer->sprite = rewardType == RewardType::Star ? starSprite : rewardType == RewardType::Gift ? giftSprite : coinSprite;
}

REGISTER_COMPONENT(BasketballReward)
