#pragma once
#include <functional>
#include <vector>
#include "engine/base/describe.h"
#include "game/frame/progress/animal_types.h"

BOOST_DEFINE_ENUM_CLASS(RewardType, Coin, Gift, Star)
BOOST_DEFINE_ENUM_CLASS(BasketPosition, Top, Middle, Bottom)
BOOST_DEFINE_ENUM_CLASS(BasketMovement, None, VerticalSlow, VerticalFast, HorizontalSlow, HorizontalFast)

/// One basket to hit.
struct LevelData {
  int coinValue = 5;
  RewardType rewardType = RewardType::Coin;    // what hangs in it
  BasketPosition basketPosition = BasketPosition::Middle;
  BasketMovement basketMovement = BasketMovement::None;

  bool IsHorizontal() const { return basketMovement == BasketMovement::HorizontalSlow || basketMovement == BasketMovement::HorizontalFast; }
  bool IsFast() const { return basketMovement == BasketMovement::VerticalFast || basketMovement == BasketMovement::HorizontalFast; }
};
BOOST_DESCRIBE_STRUCT(LevelData, (), (coinValue, rewardType, basketPosition, basketMovement))

/// The rules of a run at basketball, apart from the court: which basket comes next, and how the run ends.
struct RunRules {
  int levels = 0;
  std::vector<int> trophieLevels;              // each trophy is won after so many baskets
  int starLevel = 0;                           // so is the portal's star, which then comes before the trophies; 0: none is due
  bool endlessMode = false;                    // all trophies are won: baskets come by chance, for the best score

  int currentLevel = 0;
  int endlessLevelCount = 0;                   // baskets hit in endless mode

  enum class Next { Play, Trophy, Star, Complete, Lose };
  /// What comes now, with so many creatures left to throw.
  Next WhatComes(size_t creatures, const std::function<bool(int level)>& isTrophyOwned) const;
  void IncreaseLevel();
  void Restart() { currentLevel = endlessLevelCount = 0; }
  int Score() const { return endlessMode ? endlessLevelCount : currentLevel; }

  /// The star takes the place of the next trophy, or of the last.
  void AimForStar(int level, int ownedTrophies);

  /// Who plays: friends of the player by chance, then others in their order. One more than there are places, if there are so many.
  static std::vector<AnimalTypes> PickRandomSkins(std::vector<AnimalTypes> friends, size_t players);
};
