#pragma once
#include <vector>
#include "engine/base/math.h"

enum class TouchPhase { Began, Moved, Stationary, Ended, Canceled };

/// One finger on the screen in this frame. The left mouse button is finger 0.
struct Touch {
  int finger = 0;
  Vec2 position;               // pixels from the bottom left
  Vec2 delta;                  // since the frame before
  TouchPhase phase = TouchPhase::Began;
  bool HasEnded() const { return phase == TouchPhase::Ended || phase == TouchPhase::Canceled; }
};

/// The fingers of this frame. A touch begins and ends in frames of its own, however fast the tap was; while it
/// lasts it appears in every frame.
class Touches {
 public:
  static const std::vector<Touch>& All();
  static const Touch* Find(int finger);          // null when it isn't on the screen
  /// All points that it came by in this frame, to its position; with few frames a second a curve has many. Empty while it rests.
  static std::vector<Vec2> Way(int finger);
  /// Any finger went down in this frame.
  static bool WentDown();
  /// Turns of the mouse wheel in this frame, up and right positive; zero on phones.
  static Vec2 Wheel();
  static Vec2 WheelPosition();

  // ---- Told by the window's loop and by scripts, at any time before the frame; seen from the next frame on ----

  /// Began, Moved, Ended or Canceled; what doesn't move is found out here.
  static void Feed(int finger, Vec2 position, TouchPhase phase);
  static void FeedWheel(Vec2 position, Vec2 turns);
  /// The window lost the fingers: focus gone, game paused.
  static void CancelAll();

  /// Turns the page, at the start of the frame's input phase.
  static void StartFrame();
  static void Reset();
};
