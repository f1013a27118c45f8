#pragma once
#include <functional>
#include <vector>
#include "engine/scene/scene_object.h"

/// Something that the calendar hangs up or puts into the room.
class ChristmasDecoration : public Component {
 public:
  SceneObject* Pivot() const { return mainPivot.Get(); }
  void SetScale(const Vec3& scale);            // of all parts
  /// All parts spring up. `onAnimComplete` hears of the first one that stands.
  void PlayPopInAnimation(std::function<void(bool)> onAnimComplete, float animDuration);

  Ref<SceneObject> mainPivot;                  // where the camera goes to see it
  std::vector<Ref<SceneObject>> parts;

  BOOST_DESCRIBE_CLASS(ChristmasDecoration, (Component), (mainPivot, parts), (), ())
};
