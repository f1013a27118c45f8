#pragma once
#include <optional>
#include "engine/scene/component.h"

/// Moves and sizes its object for narrow screens: from 16:9 on it stands as authored, on 4:3 as said here, and on those in
/// between in between. What is left out stays.
class NarrowPlace : public Component {
 public:
  void Created() override;

  std::optional<Vec3> position;                // local, as the scale
  std::optional<float> scale;

  BOOST_DESCRIBE_CLASS(NarrowPlace, (Component), (position, scale), (), ())

 private:
  void Put(float aspect);

  Vec3 widePosition;
  float wideScale = 1;
};
