/*
 * Picks the next egg's level from the highest and lowest creature, and uses the same pick to add
 * up the steps to a target.
 */
#include "game/minigames/merge/merge_rules.h"
#include <algorithm>
#include <cmath>

MergeRules::MergeRules(int animals, int target, float spawnedTypeModifier) : animals(animals), target(target), modifier(spawnedTypeModifier) {
  for (int level = 0; level < target; ++level) {
    // Stored for level + 1, after the 1 for level 0. With level 0 eggs throughout, target 3 totals
    // 1 + 2 + 4 + 8 = 15: eight hatches and seven merges.
    steps.push_back(std::exp2(float(level + 1 - GetNextAnimalIndex(level))));
    total += steps.back();
  }
}

int MergeRules::GetNextAnimalIndex(int highest, int lowest) const {
  const float divisor = modifier - float(target / std::max(1, highest + animals));
  if (divisor <= 0) return 0;
  const int next = std::max(0, int(float(highest) / divisor) - 1);
  return lowest < 0 ? next : std::min(next, lowest);
}
