#pragma once
#include "engine/render/camera.h"
#include "engine/render/gradient.h"
#include "engine/render/gradient_quad.h"
#include "engine/ui/ui_image.h"

// For scenes to use, though none does yet.

/// A picture behind an interface. It always covers the canvas, and keeps its shape unless the screen is wider than it.
class BackgroundUI : public Component {
 public:
  void FrameStep() override;

  Ref<UiRect> rectTransform, canvasTransform;
  Ref<UiImage> img;

  BOOST_DESCRIBE_CLASS(BackgroundUI, (Component), (rectTransform, canvasTransform, img), (), ())
};

/// A sky as wide as the view, which hangs from the view's upper edge.
class GradientBackground : public Component {
 public:
  void UpdateSize(float aspect);
  void Created() override;

  Gradient activeGradient;                     // from the top to the bottom
  Ref<Camera> gameCamera;
  Ref<GradientQuad> skyRenderer;
  float YSize = 1;                             // share of the view's height
  float Middle = 0.5f;                         // where the colours meet

  BOOST_DESCRIBE_CLASS(GradientBackground, (Component), (activeGradient, gameCamera, skyRenderer, YSize, Middle), (), ())
};
