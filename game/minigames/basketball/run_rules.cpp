/*
 * Decides what follows each throw, which level is next and who plays. Outside endless mode levels
 * go up one by one; in it they are drawn by chance and hits are counted apart.
 */
#include "game/minigames/basketball/run_rules.h"
#include "engine/base/find.h"
#include "engine/base/log.h"
#include "engine/base/random.h"

// Prizes are checked before the creatures are counted, so a goal reached with nobody left still
// wins. While a star is due, trophies are passed over.
RunRules::Next RunRules::WhatComes(size_t creatures, const std::function<bool(int)>& isTrophyOwned) const {
  if (!endlessMode && starLevel > 0) {
    if (currentLevel == starLevel) return Next::Star;
  } else if (!endlessMode && Contains(trophieLevels, currentLevel) && !isTrophyOwned(currentLevel)) {
    return Next::Trophy;
  }
  if (currentLevel >= levels) return Next::Complete;
  return creatures == 0 ? Next::Lose : Next::Play;
}

void RunRules::IncreaseLevel() {
  if (!endlessMode) {
    ++currentLevel;
    return;
  }
  currentLevel = Random::Range(0, std::max(1, levels - 1));      // never the last one
  ++endlessLevelCount;
}

void RunRules::AimForStar(int level, int ownedTrophies) {
  // The inner `max` keeps the upper bound from falling below 1, which `clamp` needs.
  starLevel = std::clamp(level, 1, std::max(1, levels));
  if (starLevel != level)
    LogWarning("basketball has no level " + std::to_string(level) + " for the portal's star: it hangs at " + std::to_string(starLevel));
  if (!trophieLevels.empty()) trophieLevels[size_t(std::clamp(ownedTrophies, 0, int(trophieLevels.size()) - 1))] = starLevel;
}

std::vector<AnimalTypes> RunRules::PickRandomSkins(std::vector<AnimalTypes> friends, size_t players) {
  for (int type = int(AnimalTypes::StrawberryCat); type <= ANIMAL_TYPE_COUNT && friends.size() < players; ++type)
    if (!Contains(friends, AnimalTypes(type))) friends.push_back(AnimalTypes(type));
  // Shuffled before the cut, so chance decides who stays out: for 5 places, 8 friends leave 6,
  // while 2 are filled up to 5.
  Random::Shuffle(friends);
  friends.resize(std::min(friends.size(), players + 1));
  return friends;
}
