#pragma once
#include <memory>
#include "engine/render/camera.h"
#include "engine/ui/ui_rect.h"

BOOST_DEFINE_ENUM_CLASS(UiCanvasMode,
  Overlay,       // over everything; world positions are screen pixels
  Camera,        // fills a camera's view, at `distance` before it, sorted with the world
  World          // a board in the world, as large as its rectangle; its object's scale says how large a unit is
)

/// The root of an interface: what lies below it is laid out in its units and drawn together. On the screen it is 1536
/// units high and as wide as the screen allows; on a screen narrower than 4:3 it is 2048 wide and higher, so that
/// everything stays within reach.
///
/// Within another canvas it is a plain rectangle; with an `order` above 0 it lies over all the rest there, and no mask
/// around it clips it: lists that fold out, things that a hint lifts out of the dark.
class UiCanvas : public UiRect {
 public:
  Vec2 Size() const override;
  /// Pixels to one unit; for other canvases than overlays, world units to one unit.
  float ScaleFactor() const;
  Camera* ViewCamera() const;                    // null for overlays
  /// False for a canvas within another one, which is a plain rectangle there.
  bool IsRoot() const;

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

  struct DrawList;
  DrawList& Content() const;                     // what lies below, in drawing order

  static const std::vector<UiCanvas*>& All();    // the active roots
  static void StepAll();                         // once a frame, before the layout

  UiCanvas();
  ~UiCanvas() override;

  BOOST_DESCRIBE_CLASS(UiCanvas, (UiRect), (mode, order, referenceSize, matchHeight, catchesPointer, camera, distance), (), ())

 protected:
  void Put() override;

 private:
  float PixelsPerUnit() const;
  void Show();
  void Hide();

  std::unique_ptr<DrawList> content;
  int overlay = 0;                               // in the renderer
  Ref<Component> drawable;                       // in the world
  int shownOrder = 0;
};

/// What a part of any canvas takes up of the screen, in pixels.
Rect ScreenArea(const UiRect& part);
