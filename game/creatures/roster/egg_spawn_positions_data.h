#pragma once
#include <vector>
#include "engine/data/table.h"

/// Where eggs lie in a room.
struct EggSpawnPositionsData {
  std::vector<float> positions;              // x, the preferred ones first
  float minZ = -3, maxZ = -2;
};
BOOST_DESCRIBE_STRUCT(EggSpawnPositionsData, (), (positions, minZ, maxZ))
extern template struct Table<EggSpawnPositionsData>;
