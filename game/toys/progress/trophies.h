#pragma once
#include <vector>
#include "engine/scene/component.h"

/// The main room's shelf with the trophies won at basketball.
class Trophies : public Component {
 public:
  void InitTrophies();
  Vec2 GetMinMax() const;                      // of x over those shown, 0 always included

  std::vector<Ref<SceneObject>> trophies;      // in the order in which they are won
  int trophieLevel = -1;                       // so many are won; -1: not read yet

  BOOST_DESCRIBE_CLASS(Trophies, (Component), (trophies), (), ())
};
