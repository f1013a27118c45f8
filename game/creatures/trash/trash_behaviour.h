#pragma once
#include <vector>
#include "engine/data/describe.h"
#include "game/frame/input/touchable.h"

BOOST_DEFINE_ENUM_CLASS(TrashType, Poop, Candy, Can, Coin, RedCup, Cup, CrumpledPaper)

/// One piece as it is saved, with these names in this order.
struct TrashData {
  float x = 0, z = 0, y = 0;
  int type = 0;                                // a number, so that one that is unknown here doesn't spoil the list
  int coinAmount = 1;                          // for tapping it away

  Vec3 Position() const { return {x, y, z}; }
  void UpdatePosition(const Vec3& position) { x = position.x, y = position.y, z = position.z; }
  TrashType Type() const { return TrashType(type); }
  bool operator==(const TrashData&) const = default;
};
BOOST_DESCRIBE_STRUCT(TrashData, (), (x, z, y, type, coinAmount))

struct TrashList {
  std::vector<TrashData> list;
};
BOOST_DESCRIBE_STRUCT(TrashList, (), (list))

/// A piece of trash or dirt: a tap makes it go up in a puff.
class TrashBehaviour : public Touchable {
 public:
  bool CameraMovementAllowed() const override { return false; }
  /// The vacuum cleaner taps without a touch.
  void OnTouch(const PelTouchPtr& touch) override;

  TrashType type = TrashType::Poop;
  TrashData trashData;
  Event<const TrashData&, const Vec3&> OnTrashTaped;       // and where it lies

  BOOST_DESCRIBE_CLASS(TrashBehaviour, (Touchable), (type), (), ())
};
