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

/// Base of the machines that hold creatures in pods until their work is done:
///
///     AnimalReleased (as a ReleaseTarget) → PutInsidePod … the machine works in its FrameStep … LeaveMachine → RemovedFromPod
///
/// These steps are the machine's own. One that answers taps calls `UnlockableItem::OnTouch` in its `OnTouch`, and `CheckForTouchEnd`
/// in its `FrameStep`; `OnTouchEnd` is then the tap.
class MachineToy : public UnlockableItem {
 public:
  void OnTouch(const PelTouchPtr&) override {}         // by itself it answers no finger
  /// False while it works on them: then nobody takes them out, the player neither.
  virtual bool AnimalCanBeTeleportedOut() const = 0;
  /// Somebody else needs the creature now, as when the room ends: it frees the pod and lets it go at once.
  virtual void TryForceRemove(AnimalBehaviour* animal) = 0;

  BOOST_DESCRIBE_CLASS(MachineToy, (UnlockableItem), (), (), ())
};
