#pragma once
#include "engine/skeleton/skeleton_renderer.h"
#include "game/frame/motion/spine_animations_controller.h"

/// Plays one animation on the skeleton of its object, and follows what is chosen: for those who make animations.
class AnimationPreview : public Component {
 public:
  void FrameStep() override;

  AnimationReference animation;
  bool loop = true;
  float timeScale = 1;

  BOOST_DESCRIBE_CLASS(AnimationPreview, (Component), (animation, loop, timeScale), (), ())

 private:
  void Replay();

  SpineControllerPtr controller;
  SpineTrackPtr track;
  AnimationReference played;
  bool playedLoop = false;
};
