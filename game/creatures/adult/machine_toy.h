#pragma once
#include "engine/physics/collider_2d.h"
#include "game/frame/input/unlockable_item.h"

class AnimalBehaviour;
class MachineToy;

/// A place for one creature in a machine. Its collider is tagged "MachinePod".
struct MachinePod {
  Ref<Collider2D> boxCol;
  Ref<SceneObject> podSnap;                          // where the creature sits
  Ref<MachineToy> machine;
  Ref<AnimalBehaviour> Animal;                       // none: it is free
};
BOOST_DESCRIBE_STRUCT(MachinePod, (), (boxCol, podSnap, machine))

/// Base of the machines that hold creatures in pods.
class MachineToy : public UnlockableItem {
 public:
  void OnTouch(const PelTouchPtr&) override {}
  /// False while it works on them: then nobody takes them out, the player neither.
  virtual bool AnimalCanBeTeleportedOut() const = 0;
  virtual void TryForceRemove(AnimalBehaviour* animal) = 0;

  BOOST_DESCRIBE_CLASS(MachineToy, (UnlockableItem), (), (), ())
};
