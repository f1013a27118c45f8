#pragma once
#include "engine/base/math.h"

/// The finger that paints: the last one that came down, as the other hand may already lie on the page. But a palm that comes down
/// beside a finger that is drawing doesn't take the brush from it.
class PaintingFinger {
 public:
  /// A finger comes down, at so many pixels. False: another one is drawing.
  bool TryTake(int touching, Vec2 at);
  /// In each frame in which it paints.
  void Step(Vec2 at);
  void LetGo() { finger = -1; }
  bool Is(int touching) const { return finger == touching; }
  int Get() const { return finger; }           // -1: none

 private:
  int finger = -1;
  Vec2 place;                                  // now, or within a hand's trembling
  double drawsUntil = 0;                       // game time
};
