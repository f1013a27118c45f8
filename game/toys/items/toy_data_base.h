#pragma once
#include <string>
#include <vector>
#include "engine/base/describe.h"
#include "engine/base/math.h"
#include "engine/data/name_check.h"
#include "engine/scene/template.h"
#include "game/frame/scenes/room.h"

/// Where a piece of furniture stands, where its gift box lies, and what is loaded for it.
struct ToyDataBase {
  Vec2 place;                                  // x and depth, on the floor
  float giftZOffset = 0, giftXOffset = 0;
  Vec3 positionOffset;                         // of the gift
  std::string loadPath;                        // its template
  std::vector<ToyDataBase> together;           // what comes with it, out of the same box

  Vec3 ToyPosition() const { return Room::OnFloor(place.x, place.y); }
  void CheckNames(const NameFault& fault) const {
    if (!loadPath.empty() && !Template(loadPath).Exists()) fault("loadPath", "there is no template '" + loadPath + "'");
  }
  float GiftZOffset() const { return giftZOffset; }
  float GiftXOffset() const { return giftXOffset; }
  const Vec3& GiftPositionOffset() const { return positionOffset; }
  const std::string& LoadPath() const { return loadPath; }
};
BOOST_DESCRIBE_STRUCT(ToyDataBase, (), (place, giftZOffset, giftXOffset, positionOffset, loadPath, together))
