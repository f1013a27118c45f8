#pragma once
#include "engine/ui/ui_image.h"

/// A panel that grows into view over a shade, and goes away at twice the speed.
struct ScaleInPanel {
  Ref<SceneObject> body;
  Ref<UiImage> overlay;                          // the shade
  float panel_appear_speed = 0.5f;               // of the whole size, per second
  float scale = 0;

  void Show(bool isShown);
  /// Once in each RealFixedStep while it shows. True once it has gone away.
  bool Step(bool isShown, float seconds);

 private:
  void SetScale(float to);
};
BOOST_DESCRIBE_STRUCT(ScaleInPanel, (), (body, overlay, panel_appear_speed))
