#pragma once
#include <string>
#include "engine/scene/scene_object.h"

/// Keeps its object when the scene changes.
class DontDestroy : public Component {
 public:
  void FirstFrame() override { Object()->KeepAcrossScenes(); }
  BOOST_DESCRIBE_CLASS(DontDestroy, (Component), (), (), ())
};
