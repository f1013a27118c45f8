#pragma once
#include "engine/data/table.h"
#include "game/frame/progress/animal_types.h"

/// Clothes that are won together.
struct ClothReward {
  ClothType Type = ClothType::Bow;
  std::string Name;
};
BOOST_DESCRIBE_STRUCT(ClothReward, (), (Type, Name))
struct ClothPackReward {
  std::vector<ClothReward> rewards;
};
BOOST_DESCRIBE_STRUCT(ClothPackReward, (), (rewards))

/// The game's economy: coins won, prices and factors. One table for the whole game, at "RewardsData".
struct RewardsData {
  // ---- Coins won ----
  int dailyGiftCoins = 50;
  int jumperFinishBonusCoins = 50;
  int newPaintingFinishBonusCoins = 50;
  int basketballTrophyObtainBonusCoins = 100;
  int firstMaskCreateBonusCoins = 50;
  int eggHatchRewardCoins = 20;
  int firstDressUpBonusCoins = 50;
  int firstMakeUpBonusCoins = 50;
  int foodLevelCompleteBonusCoins = 50;
  int masterChefBonusCoins = 100;
  int mergeFinishBonusCoins = 50;
  int watchAdCoins = 50;
  // ---- Prices ----
  int eggTimeSkipCost = 50;
  int washingSkipCost = 50;
  int skipPortalCost = 100;
  int rewindCost = 50;
  int drawingCost = 100;
  int skipEggMinutes = 30;                   // what the egg's offer takes off
  // ---- Factors ----
  float jumperCoinsMultiplier = 1;
  float basketballCoinsMultiplier = 1;
  float mergeCoinsMultiplier = 1;
  float foodCoinsMultiplier = 1;
  float jumperBonusCoinsSpawnFactor = 1;

  std::vector<ClothPackReward> mergeMinigameClothRewards;  // by the merge game's level

  static TableAsset<RewardsData> Load() { return TableAsset<RewardsData>("RewardsData"); }
};
BOOST_DESCRIBE_STRUCT(RewardsData, (),
                      (dailyGiftCoins, jumperFinishBonusCoins, newPaintingFinishBonusCoins, basketballTrophyObtainBonusCoins, firstMaskCreateBonusCoins,
                       eggHatchRewardCoins, firstDressUpBonusCoins, firstMakeUpBonusCoins, foodLevelCompleteBonusCoins, masterChefBonusCoins,
                       mergeFinishBonusCoins, watchAdCoins, eggTimeSkipCost, washingSkipCost, skipPortalCost, rewindCost, drawingCost, skipEggMinutes,
                       jumperCoinsMultiplier, basketballCoinsMultiplier, mergeCoinsMultiplier, foodCoinsMultiplier, jumperBonusCoinsSpawnFactor,
                       mergeMinigameClothRewards))
extern template struct Table<RewardsData>;

/// What a finished round of a mini-game hands to its result popup.
struct RewardData {
  int score = 0;
  int highscore = 0;
  int coinsCollected = 0;
  AnimalTypes skinName = AnimalTypes::None;  // who played
};
