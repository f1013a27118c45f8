#pragma once
#include "game/creatures/adult/release_target.h"
#include "game/frame/audio/lasting_sound.h"
#include "game/toys/toy_base.h"

class ToyFerrisWheel;

/// A gondola.
class FerrisWheelSeatBase : public ToyBase {
 public:
  bool CameraMovementAllowed() const override;
  bool TransferTouch() const override { return true; }           // on to the wheel
  void OnTouch(const PelTouchPtr& touch) override;
  void BeginEquip(AnimalBehaviour* creature) override;
  void EndEquip() override;
  void BeginRemove() override;
  void EndRemove() override;
  void Hang(float angle);                      // upright but for so many degrees, with whoever sits in it

  bool HasAnimal() const { return state == ToyState::Equipped; }

  Ref<ToyFerrisWheel> ferrisWheel;

  BOOST_DESCRIBE_CLASS(FerrisWheelSeatBase, (ToyBase), (ferrisWheel), (), ())
};

/// Creeps round by itself, faster when every gondola is taken. Circling fingers spin it: nobody gets out of a fast one,
/// and all are dizzy afterwards.
class ToyFerrisWheel : public UnlockableItem, public ReleaseTarget {
 public:
  bool CameraMovementAllowed() const override { return seated == 0; }
  void Init() override;
  void OnTouch(const PelTouchPtr& touch) override;
  void OnTouchEnd() override;
  void FrameStep() override;
  void LateStep() override;
  void Disabled() override;
  /// Let go over the wheel itself, it gets into the nearest free gondola.
  void AnimalReleased(AnimalBehaviour* animal, SceneObject* place) override;

  void SeatEquipped();
  void SeatUnequipped();
  bool MaxSpeedWasPassed() const { return maxSpeedWasPassed; }
  float CurrentSpeed() const { return std::abs(dragDistance); }
  const std::vector<Ref<FerrisWheelSeatBase>>& Seats() const { return seats; }

  float swipingSpeed = 0.1f;                   // degrees a second for each pixel of a swipe
  float damping = 2;
  float minDefaultSpeed = 1, minFullySeatedSpeed = 10;   // pixels
  Ref<SceneObject> transformToRotate;
  std::vector<Ref<FerrisWheelSeatBase>> seats;

  BOOST_DESCRIBE_CLASS(ToyFerrisWheel, (UnlockableItem),
                       (swipingSpeed, damping, minDefaultSpeed, minFullySeatedSpeed, transformToRotate, seats), (), ())

 private:
  void CountSeats();
  bool IsFull() const { return seated == int(seats.size()); }
  void HoldOrReleaseRiders();
  void FollowSwipe();
  void Quieten();

  int seated = 0;
  float dragDistance = 0;                      // its speed, in pixels of a swipe; above 0 counter-clockwise
  Vec2 lastFinger;                             // pixels
  bool maxSpeedWasPassed = false;
  float resetTimer = 0;                        // seconds without riders since
  LastingSound carousel;
  bool isMusicLow = false;                     // that of the beach, under the carousel's
};
