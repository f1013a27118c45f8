#pragma once
#include "game/creatures/skins/cloth_data.h"

struct BasketballPlayerClothes {
  std::string name;
  std::vector<TableAsset<ClothData>> playerClothes;
};
BOOST_DESCRIBE_STRUCT(BasketballPlayerClothes, (), (name, playerClothes))

/// What everybody on the court wears. At "BasketballClothesData".
struct BasketballClothesData {
  std::vector<TableAsset<ClothData>> refereeClothes, cheerleadersClothes;
  std::vector<BasketballPlayerClothes> basketballPlayersClothes;       // one for each player; those beyond wear nothing
};
BOOST_DESCRIBE_STRUCT(BasketballClothesData, (), (refereeClothes, cheerleadersClothes, basketballPlayersClothes))
