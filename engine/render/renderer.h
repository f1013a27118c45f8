#pragma once
#include <functional>
#include "engine/render/painter.h"
#include "engine/scene/entity.h"

class Camera;
class SceneObject;
struct Image;

/// Draws what the cameras see, then the overlays, in one pass and in few draw calls. It needs a current OpenGL ES 3.0
/// context with a stencil buffer, made by the window or by `OffscreenContext`, but only once something is drawn.
class Renderer {
 public:
  /// The size of the drawable area from now on, in pixels. Call it before the frame's steps, with or without drawing.
  static void BeginFrame(int width, int height);
  /// Draws all of it into the window's back buffer. False when there is no usable context; the log then says why.
  static bool DrawFrame();
  /// What was drawn last, opaque, rows from the top. Call it before the buffers are swapped.
  static Image ReadPixels();

  /// Interface canvases and the like: drawn after the cameras, lower `order` first, in screen pixels from the bottom left.
  static int AddOverlay(int order, std::function<void(Painter&)> draw);
  static void RemoveOverlay(int id);

  /// The system took the context away: everything on the card is made anew in the next drawn frame.
  static void ContextLost();
  /// Before the context is closed in an orderly way.
  static void Shutdown();

  struct Counters {
    int drawCalls = 0;
    int vertices = 0;
    int drawables = 0;         // those that were in view
    int layers = 0;            // of 2048 x 1088 pixels on the card
  };
  static const Counters& LastFrame();
  /// What the last frame filled, in drawing order: 1 is the whole screen once. What can't be seen counts as well.
  struct Filled {
    Ref<const SceneObject> by;     // none: a background
    double layers = 0;
  };
  static std::vector<Filled> LastFill();
  /// Whose is what an overlay draws next.
  static void SetOwner(const SceneObject& object);

 private:
  friend class RenderTarget;
  static int DrawCamera(const Camera& camera, class DrawRecorder& recorder);
};

void RegisterRendering();      // its component classes, and its place in the frame
