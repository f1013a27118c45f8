#pragma once
#include "game/toys/toy_base.h"

/// Drives about and sucks up trash.
class ToyVacuum : public ToyBase {
 public:
  void PlacedIn(Room& room) override;

  BOOST_DESCRIBE_CLASS(ToyVacuum, (ToyBase), (), (), ())

 protected:
  std::vector<Ref<SceneObject>> path;
};
