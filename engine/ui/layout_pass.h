#pragma once
#include <cstdint>

class UiRect;
class SceneObject;

/// Lays out what changed since the last frame. Rectangles place themselves as soon as they are changed; what depends on
/// others (stretched children, rows, fitted sizes) waits for this pass, before the frame is drawn.
class UiLayoutPass {
 public:
  static void MarkSize() { sizesChanged = true; }
  static void MarkTree() { ++tree; }             // something came, left or moved within the tree
  static uint32_t Tree();                        // differs from before after any of these
  static void Run();                             // in Phase::Follow

  /// A rectangle's own size, as its UiFit and UiLayout want it.
  static void Fit(UiRect* rect);
  /// All below it.
  static void Arrange(UiRect* rect);

 private:
  static inline bool sizesChanged = false;
  static inline uint32_t tree = 1, doneTree = 0;
};
