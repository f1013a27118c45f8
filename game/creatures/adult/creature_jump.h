#pragma once
#include "engine/base/math.h"
#include "engine/skeleton/animation_state.h"

class AnimalBehaviour;
class SceneObject;

BOOST_DEFINE_ENUM_CLASS(AnimalJumpState, Start, InAir, End, Neutral)     // Start: it squats

/// How a creature jumps into toys, beds and machines, and out again: it squats, leaves the ground after a moment, flies along
/// an arc, and gets ready to land. Whoever moves one derives from this or keeps one for each seat:
///
///     if (jumpState == AnimalJumpState::Start) SquatBeforeJump(animal);
///     else if (Fly(animal, {.to = seat, .height = 2})) ...it has arrived...
struct CreatureJump {
  /// From where it is now. Without a squat it is in the air already.
  void BeginJump(AnimalBehaviour& animal, bool squats);
  /// One frame on the ground; then it takes off.
  void SquatBeforeJump(AnimalBehaviour& animal);

  struct Flight {
    Vec3 to;
    float heardAt = 0;                         // x of the thing into which it jumps, or out of it
    float height = 2;                          // units above the straight way
    float angle = 0;                           // degrees, how it is turned when it arrives
    float smoothTime = 0.1f;                   // seconds, of turning
    bool squatsToLand = true;
    bool landsSoftly = false;                  // on a bed
  };
  /// One frame in the air. True when it has arrived, exactly there.
  bool Fly(AnimalBehaviour& animal, const Flight& flight);

  /// After the landing, frame by frame: false until its squat is over.
  bool HasStoodUp();

  static constexpr float SQUAT_TIME = 0.34f;   // seconds on the ground
  static constexpr float SPEED = 1.5f;         // jumps a second
  static constexpr float LAND_TIME = 0.85f;    // share of the jump at which it gets ready to land

  AnimalJumpState jumpState = AnimalJumpState::Start;
  Vec3 startPos;                               // of the present jump
  float jumpTime = 0;                          // 0..1
  float squatTimer = 0;                        // seconds
  TrackEntry animationTrack;                   // the squat that plays

 private:
  float turnVelocity = 0;
};

/// Holds a creature where a seat is now, and turned as it is: in each frame in which the seat moves.
void KeepOnSeat(AnimalBehaviour& animal, const SceneObject& seat);
