#pragma once

/// How creatures jump into toys and beds, and out again: down, off the ground after a moment, along an arc, and down again.
struct JumpTiming {
  static constexpr float SQUAT_TIME = 0.34f;           // seconds on the ground
  static constexpr float SPEED = 1.5f;                 // jumps a second
  static constexpr float LAND_TIME = 0.85f;            // share of the jump at which it gets ready to land
};
