#pragma once
#include <memory>

/// An OpenGL ES 3.0 context without any window or display, current on the calling thread: for screenshots of the
/// headless game and for tests.
class OffscreenContext {
 public:
  /// Null, with a line in the log, where there is none.
  static std::unique_ptr<OffscreenContext> Create(int width, int height);
  ~OffscreenContext();
  /// The next frame is drawn in this size.
  bool Resize(int width, int height);
  /// Waits until the frame is drawn, as showing it in a window would: the driver keeps all that it hasn't drawn yet.
  void Finish();
  OffscreenContext(const OffscreenContext&) = delete;
  void operator=(const OffscreenContext&) = delete;

 private:
  OffscreenContext() = default;
  void* display = nullptr;
  void* config = nullptr;
  void* context = nullptr;
  void* surface = nullptr;
};
