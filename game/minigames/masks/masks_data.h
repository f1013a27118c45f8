#pragma once
#include "engine/data/table.h"
#include "engine/render/picture.h"
#include "game/frame/progress/animal_types.h"

/// A mask, drawn 512 x 512 over a creature's face; or a sticker for it.
struct MaskItemData {
  int id = 0;
  PictureAsset sprite;
  PictureAsset besideTrunk;                    // for elephants; none: they wear the same
  float scaleMultInScene = 0.75f;              // of a sticker
};
BOOST_DESCRIBE_STRUCT(MaskItemData, (), (id, sprite, besideTrunk, scaleMultInScene))

/// All of them, at "MasksData".
struct MasksData {
  std::vector<MaskItemData> masks, stickers;
  std::vector<AnimalTypes> elephants;
};
BOOST_DESCRIBE_STRUCT(MasksData, (), (masks, stickers, elephants))
