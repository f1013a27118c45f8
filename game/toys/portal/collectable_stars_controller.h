#pragma once
#include "engine/scene/component.h"

/// The hunt for the stars that free the portal's creature. Its object stays inactive until the hunt begins.
class CollectableStarsController : public Component {
 public:
  void SpawnStars() {}                         // begins the hunt
  void Init() {}                               // goes on with it
  Vec2 GetMinMaxStars() const { return {}; }   // of x over the stars still in the room

  BOOST_DESCRIBE_CLASS(CollectableStarsController, (Component), (), (), ())
};
