#pragma once
#include "engine/scene/scene_object.h"

/// A hand that shows what to touch next once nobody has touched anything for a while: few who play can read. It reaches out
/// from the middle of the screen, so it never covers what it points at.
class IdleHint : public Component {
 public:
  void FrameStep() override;
  void Disabled() override { Hide(); }

  std::vector<Ref<SceneObject>> targets;       // the first one in view, or the first thing in it that can be chosen
  int firstThing = 0;                          // of those; the ones before it are never meant
  Ref<SceneObject> hand;                       // the template `ui/pointing_hand`
  Ref<SceneObject> towards;                    // where the target is to be dragged, if it is
  float after = 6;                             // seconds

  Ref<SceneObject> done;                       // what is shown instead
  bool hasMade = false;                        // once the player has made something

  BOOST_DESCRIBE_CLASS(IdleHint, (Component), (targets, firstThing, hand, towards, after, done), (), ())

 private:
  SceneObject* FindTarget() const;
  void Show(const SceneObject& target);
  void Hide();

  float idleTime = 0;
  float doneAfter = 0;                         // later each time: whoever went on instead isn't to be hurried
  Ref<SceneObject> shown;
};
