#pragma once
#include "game/frame/input/unlockable_item.h"

class AnimalBehaviour;

/// What a grown creature knows of a toy: how it gets in, and who may take it out again.
class AnimalToy : public UnlockableItem {
 public:
  /// False, and nothing has changed, when the toy or the creature isn't free for it.
  virtual bool EquipToy(AnimalBehaviour* creature, bool selfEquipped) = 0;
  virtual bool AnimalCanBeRemovedManually() const = 0;
  virtual bool AnimalCanBeTeleportedOut() const = 0;
  /// A touch of the creature inside reaches the toy too.
  virtual bool CanTransferAnimalTouchToToy() const = 0;
  virtual void SwipedOut() = 0;                // the player flicks the creature out
  virtual void TryForceRemove() = 0;           // at once, without a jump

  float interestTimer = 0;                     // seconds in which creatures run after it: a ball that was touched

  BOOST_DESCRIBE_CLASS(AnimalToy, (UnlockableItem), (), (), ())
};
