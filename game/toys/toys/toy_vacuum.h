#pragma once
#include "game/toys/toy_base.h"

/// Drives about and sucks up trash.
class ToyVacuum : public ToyBase {
 public:
  void InitPath(const std::vector<Ref<SceneObject>>& points) { path = points; }

  BOOST_DESCRIBE_CLASS(ToyVacuum, (ToyBase), (), (), ())

 protected:
  std::vector<Ref<SceneObject>> path;
};
