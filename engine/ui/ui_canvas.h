#pragma once
#include <memory>
#include "engine/render/camera.h"
#include "engine/ui/ui_rect.h"

enum class UiCanvasMode {
  Overlay,       // over everything; world positions are screen pixels
  Camera,        // fills a camera's view, at `distance` before it, sorted with the world
  World          // a board in the world, as large as its rectangle; 100 units of the canvas are one of the world
};
BOOST_DESCRIBE_ENUM(UiCanvasMode, Overlay, Camera, World)

/// The root of an interface: what lies below it is laid out in its units and drawn together. On the screen it is 1536
/// units high and as wide as the screen allows.
class UiCanvas : public UiRect {
 public:
  Vec2 Size() const override;
  /// Pixels to one unit (world units for a canvas in the world).
  float ScaleFactor() const;
  Vec2 FromScreen(Vec2 pixels) const;            // canvas units from its centre
  Camera* ViewCamera() const;                    // null for overlays

  UiCanvasMode mode = UiCanvasMode::Overlay;
  int order = 0;                                 // later ones lie on top
  Vec2 referenceSize{2048, 1536};
  float matchHeight = 1;                         // 0: the reference width always fits, 1: the height
  bool catchesPointer = true;                    // gets a UiRaycaster of its own
  Ref<Camera> camera;                            // none: the main one
  float distance = 5;                            // from the camera

  void Created() override;
  void Enabled() override;
  void Disabled() override;
  void Destroyed() override;

  struct DrawList;                               // what lies below, in drawing order
  DrawList& Content() const;

  UiCanvas();
  ~UiCanvas() override;

  BOOST_DESCRIBE_CLASS(UiCanvas, (UiRect), (mode, order, referenceSize, matchHeight, catchesPointer, camera, distance), (), ())

 private:
  std::unique_ptr<DrawList> content;
};

/// Keeps its rectangle, a child of the canvas, free of cutouts and round corners.
class UiSafeArea : public Component {
 public:
  void Created() override;
  void Enabled() override;
  static void FitAll();                          // when the screen changed

  BOOST_DESCRIBE_CLASS(UiSafeArea, (Component), (), (), ())

 private:
  void Fit();
};
