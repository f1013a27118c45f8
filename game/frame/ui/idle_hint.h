#pragma once
#include "engine/scene/scene_object.h"

/// A hand that shows what to touch next once nobody has touched anything for a while: few who play can read.
class IdleHint : public Component {
 public:
  void FrameStep() override;

  std::vector<Ref<SceneObject>> targets;       // the first one in view, or the first thing in it
  Ref<SceneObject> hand;                       // the template `ui/pointing_hand`
  Ref<SceneObject> towards;                    // where the target is to be dragged, if it is
  float after = 6;                             // seconds

  BOOST_DESCRIBE_CLASS(IdleHint, (Component), (targets, hand, towards, after), (), ())

 private:
  SceneObject* FindTarget() const;

  float idleTime = 0;
  Ref<SceneObject> shown;
};
