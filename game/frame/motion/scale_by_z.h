#pragma once
#include "engine/scene/component.h"

/// Things further back in the room look smaller: a quarter for 10 units.
class ScaleByZ : public Component {
 public:
  void Created() override;
  void FirstFrame() override;
  void FrameStep() override;

  float scaleMultiplier = 1;
  bool ignoreScaleByZ = false;                 // only the multiplier counts
  bool incrementOffset = false;                // stands at a depth that no other one has

  static inline int offs = 0;                  // given out so far; a room starts anew

  BOOST_DESCRIBE_CLASS(ScaleByZ, (Component), (scaleMultiplier, ignoreScaleByZ, incrementOffset), (), ())

 private:
  void Scale();
};
