#pragma once
#include "engine/scene/scene_object.h"

/// A coin that turns about its upright axis.
class JumperCoinV2 : public Component {
 public:
  void FrameStep() override;

  BOOST_DESCRIBE_CLASS(JumperCoinV2, (Component), (), (), ())
};
