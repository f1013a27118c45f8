#pragma once
#include "engine/base/find.h"
#include "engine/data/table.h"
#include "game/frame/progress/animal_types.h"

/// Two grown creatures from which the breeding machine makes an egg of a third.
struct AnimalCombination {
  AnimalTypes resultType = AnimalTypes::None, type1 = AnimalTypes::None, type2 = AnimalTypes::None;
};
BOOST_DESCRIBE_STRUCT(AnimalCombination, (), (resultType, type1, type2))

/// All of them. Lies at "MatchingSchemeData".
struct MatchingSchemeData {
  std::vector<AnimalCombination> combinations;
  /// Null when it isn't bred.
  const AnimalCombination* TryGetAnimalCombination(AnimalTypes result) const {
    return FindBy(combinations, &AnimalCombination::resultType, result);
  }
  /// What these two make, in either order; none when they don't.
  AnimalTypes TryMatch(AnimalTypes a, AnimalTypes b) const {
    for (const AnimalCombination& pair : combinations)
      if ((pair.type1 == a && pair.type2 == b) || (pair.type1 == b && pair.type2 == a)) return pair.resultType;
    return AnimalTypes::None;
  }
  static TableAsset<MatchingSchemeData> Load() { return TableAsset<MatchingSchemeData>("MatchingSchemeData"); }
};
BOOST_DESCRIBE_STRUCT(MatchingSchemeData, (), (combinations))
