/*
 * Fetches the table of creatures won by stickers from its path.
 */
#include "game/frame/progress/egg_rewards_data.h"
#include "engine/scene/authored.h"

TableAsset<EggRewardsData> EggRewardsData::Load() { return TableAsset<EggRewardsData>("EggRewardsData/EggRewardsData"); }
