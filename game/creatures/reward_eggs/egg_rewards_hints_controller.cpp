/*
 * Registers the hints popup as a component; its methods are inline in the header.
 */
#include "game/creatures/reward_eggs/egg_rewards_hints_controller.h"
#include "engine/scene/authored.h"

REGISTER_COMPONENT(EggRewardsHintsController)
