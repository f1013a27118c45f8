#pragma once
#include <cstdint>

/// The frame's clocks, in seconds. Game time is scaled and moves at most 1/3 s a frame; unscaled time isn't capped.
class Clock {
 public:
  static constexpr float LARGEST_FRAME_TIME = 1.0f / 3.0f;
  static constexpr float PHYSICS_STEP_TIME = 0.02f;

  // Within a PhysicsStep or RealFixedStep both are the step's length.
  static float DeltaTime() { return deltaTime; }
  static float UnscaledDeltaTime() { return unscaledDeltaTime; }
  static double Time() { return time; }                           // game time since the start
  static double UnscaledTime() { return unscaledTime; }           // real time since the start
  static uint64_t Frame() { return frame; }
  /// How far this frame lies between the last physics step and the next, 0..1: poses are blended by it.
  static float PhysicsShare() { return physicsShare; }
  static float TimeScale() { return timeScale; }
  static void SetTimeScale(float scale) { timeScale = scale < 0 ? 0 : scale; }
  /// Frames a second that the game asks for; the window's loop keeps to it.
  static int TargetFrameRate() { return targetFrameRate; }
  static void SetTargetFrameRate(int rate) { targetFrameRate = rate; }
  /// For amounts that are described per frame: how many sixtieths of a second this frame lasts.
  static float FrameShare() { return deltaTime * 60.0f; }

 private:
  friend class Stage;
  static inline float deltaTime = 0, unscaledDeltaTime = 0, timeScale = 1, physicsShare = 0;
  static inline double time = 0, unscaledTime = 0;
  static inline uint64_t frame = 0;
  static inline int targetFrameRate = 60;
};
