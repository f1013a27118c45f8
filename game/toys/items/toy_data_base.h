#pragma once
#include <string>
#include "engine/base/describe.h"
#include "engine/base/math.h"

/// Where a piece of furniture stands, where its gift box lies, and what is loaded for it.
struct ToyDataBase {
  Vec3 toyPosition;
  float giftZOffset = 0, giftXOffset = 0;
  Vec3 positionOffset;                         // of the gift
  std::string loadPath;                        // its template

  const Vec3& ToyPosition() const { return toyPosition; }
  float GiftZOffset() const { return giftZOffset; }
  float GiftXOffset() const { return giftXOffset; }
  const Vec3& GiftPositionOffset() const { return positionOffset; }
  const std::string& LoadPath() const { return loadPath; }
};
BOOST_DESCRIBE_STRUCT(ToyDataBase, (), (toyPosition, giftZOffset, giftXOffset, positionOffset, loadPath))
