#pragma once
#include <functional>
#include <memory>
#include "engine/render/picture.h"

class Camera;
struct Image;

/// A texture to draw into. What was drawn is gone when the graphics context is lost: `WasLost` then tells to draw again.
class RenderTarget {
 public:
  RenderTarget(int width, int height);
  ~RenderTarget();

  /// What the camera sees, whether it is enabled or not. `clear` false: on top of what is there.
  bool Draw(const Camera& camera, bool clear = true);
  /// Anything, in pixels from the bottom left.
  bool Draw(const std::function<void(class Painter&)>& draw, bool clear = true);
  Image Read() const;                                            // empty where there is no context
  const std::shared_ptr<const Picture>& GetPicture() const { return picture; }
  bool WasLost() const;

 private:
  bool Record(const std::function<void(class DrawRecorder&)>& record, bool clear, uint32_t background);
  std::shared_ptr<class TargetTexture> texture;
  std::shared_ptr<const Picture> picture;
};
