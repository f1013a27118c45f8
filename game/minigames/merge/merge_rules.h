#pragma once
#include <cstddef>
#include <vector>

/// Which egg comes next in a level of the merge game, and how many steps win it. A hatch and a merge are one step each.
/// Creatures are counted by their place in the merge order, their merge level.
class MergeRules {
 public:
  /// `target`: whose birth wins; -1 for nobody's.
  MergeRules(int animals, int target, float spawnedTypeModifier);

  /// The next egg, by the highest and the lowest creature on the board. `lowest` -1: the board is empty.
  int GetNextAnimalIndex(int highest, int lowest = -1) const;
  /// As many as build the target from the eggs that come meanwhile.
  float TotalStepsCount() const { return total; }
  /// What a creature counts that a power-up has made; 0 beyond the target.
  float ProgressStepsCount(int level) const { return level >= 0 && level < int(steps.size()) ? steps[size_t(level)] : 0; }

 private:
  int animals, target;
  float modifier;
  std::vector<float> steps{1};
  float total = 1;
};
