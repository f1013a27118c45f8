#pragma once
#include "game/toys/toy_base.h"

class ToySeesaw;

/// One end of the seesaw.
class ToySeesawBase : public ToyBase {
 public:
  void OnTouch(const PelTouchPtr& touch) override;
  void Nudge() override;                       // pushes this end down
  void BeginEquip(AnimalBehaviour* creature) override;
  void EndEquip() override;
  void EquipedUpdate() override;
  void CarryRider() override {}                // the board does
  void BeginRemove() override;
  void EndRemove() override;
  void Swing();                                // what the rider does while it isn't in the air
  bool HasRider() const { return state == ToyState::Equipped && animal; }

  Ref<ToySeesaw> seesaw;
  int side = 1;                                // 1: right, -1: left

  BOOST_DESCRIBE_CLASS(ToySeesawBase, (ToyBase), (seesaw, side), (), ())
};

/// Tips to and fro once both ends are taken, and throws up whoever is at the top. A tap adds a trick to the next throw. Under
/// a single friend the board stands still, and a tap shows where there is room for another one. Empty, it tips to the end that is
/// tapped, or to which somebody jumps.
class ToySeesaw : public UnlockableItem {
 public:
  void Init() override;
  void OnTouch(const PelTouchPtr& touch) override;
  void FrameStep() override { CheckForTouchEnd(); }
  void PhysicsStep() override;
  bool Tip(int side);                          // false: that end lies below already, or somebody sits there

  int Side() const { return direction; }       // 1: the right end rises now, -1: the left one
  const std::vector<Ref<ToySeesawBase>>& Seats() const { return seats; }

  float rotationLimit = 12;                    // degrees
  float speedMultiplier = 40;                  // degrees a second
  Ref<SceneObject> pivotTransform;             // the board
  float jumpHeight = 2;                        // of a throw, units
  std::vector<Ref<ToySeesawBase>> seats;       // left, right
  std::vector<float> trickRotations;           // degrees, one of them for each trick

  BOOST_DESCRIBE_CLASS(ToySeesaw, (UnlockableItem), (rotationLimit, speedMultiplier, pivotTransform, jumpHeight, seats, trickRotations), (), ())

 private:
  ToySeesawBase* GetClosestFreeSeat(const PelTouch& touch) const;
  bool AreSeatsFull() const;
  bool IsEmpty() const;
  void Rest();
  void Throw();
  void SwingTheOtherWay(ToySeesawBase& seat);
  void PlaceRiders(const ToySeesawBase& thrown) const;

  int direction = 1;
  int down = 1;                                // the side that rests below
  bool resting = true;
  float rot = 0;                               // of the board, degrees
  bool jumpInProgress = false;
  float jumpTimer = 0;                         // seconds, of one
  float midairY = 0;                           // units
  float trickRotation = 0, queuedTrickRotation = 0;      // degrees: of this throw, and of the next
  float animalRotation = 0;
};
