#pragma once
#include "engine/scene/component.h"

/// A button that shrinks and swells a little every few seconds to be noticed.
class PulsateButton : public Component {
 public:
  void FirstFrame() override;

  BOOST_DESCRIBE_CLASS(PulsateButton, (Component), (), (), ())

 private:
  Routine Pulse();
};

/// Swells to a size and back, without end.
class PulsateAnimation : public Component {
 public:
  void Created() override;
  void Enabled() override;
  void Disabled() override;
  void FirstFrame() override;

  Ref<SceneObject> objectToPulsate;            // by default its own
  float time = 1;                              // seconds of one way
  float scale = 1.1f;
  bool continousLoop = true;                   // both loop; kept for content that names it
  bool autoRun = true;                         // whenever it is active; else once started it goes on

  BOOST_DESCRIBE_CLASS(PulsateAnimation, (Component), (objectToPulsate, time, scale, continousLoop, autoRun), (), ())

 private:
  void Run();
  Vec3 startScale{1, 1, 1};
};

/// Its size swings around 1.
class UIPulsate : public Component {
 public:
  void FrameStep() override;

  float frequency = 5;                         // radians a second
  float amplitude = 0.05f;

  BOOST_DESCRIBE_CLASS(UIPulsate, (Component), (frequency, amplitude), (), ())
};

/// Turns an object slowly: once in 40 seconds.
class SpinAnimation : public Component {
 public:
  void FirstFrame() override;

  Ref<SceneObject> objectToSpin;

  BOOST_DESCRIBE_CLASS(SpinAnimation, (Component), (objectToSpin), (), ())
};
