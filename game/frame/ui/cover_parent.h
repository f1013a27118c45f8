#pragma once
#include "engine/scene/scene_object.h"

/// Grows its object where the parent is larger, for scenery of many parts that fills the screen: the screen may be nearly square.
class CoverParent : public Component {
 public:
  void Created() override;
  void FrameStep() override { Scale(); }

  Ref<SceneObject> steady;                     // a part that doesn't grow along: it shall fit in; may be none

  BOOST_DESCRIBE_CLASS(CoverParent, (Component), (steady), (), ())

 private:
  void Scale();
  float authoredScale = 1;
};
