#pragma once
#include "engine/base/describe.h"
#include "engine/base/math.h"

/// A stretch of a room with its own rule for what may stand there.
struct RestricedArea {
  bool isActive = true;                        // for the kitchen: creatures don't talk there
  Vec2 areaBounds;                             // least and largest x, both inside
  Vec2 yRangeInArea;                           // least and largest height of the floor there, both allowed
  float zPos = 0;                              // where creatures stand that are put there
  bool spawnablesAllowed = true;               // trash may appear and stay
  bool isOnlyAppliedToTrash = false;           // creatures keep their own depth
};
BOOST_DESCRIBE_STRUCT(RestricedArea, (), (isActive, areaBounds, yRangeInArea, zPos, spawnablesAllowed, isOnlyAppliedToTrash))
