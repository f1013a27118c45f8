#pragma once
#include "engine/render/camera.h"

/// Tells when the screen gets another shape, for as long as the game runs.
class AspectRatioListener : public Component {
 public:
  static AspectRatioListener* Instance() { return instance.Get(); }
  /// Width / height. Can be listened to before there is a listener.
  static inline Event<float> OnAspectRatioChanged;

  void Created() override;
  void FrameStep() override;
  static constexpr int ORDER = -300;

  BOOST_DESCRIBE_CLASS(AspectRatioListener, (Component), (), (), ())

 private:
  static inline Ref<AspectRatioListener> instance;
  int width = 0, height = 0;                   // last seen, pixels
};

/// Lets the camera on the same object show at least `minX` by `minY` units, and no more than
/// `maxX`, whatever the screen's shape.
class CameraSizeAdjuster : public Component {
 public:
  void UpdateCameraSize(float aspect);
  void Created() override;

  float defaultSize = 5;                       // half the height, where that suffices
  float minX = 0, minY = 0, maxX = 1000;       // units
  /// For those who measure the view: after every change, with the aspect.
  Event<float> onSizeChanged;

  BOOST_DESCRIBE_CLASS(CameraSizeAdjuster, (Component), (defaultSize, minX, minY, maxX), (), ())
};
