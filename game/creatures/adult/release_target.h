#pragma once

class AnimalBehaviour;
class SceneObject;

/// What takes in a grown creature that the player lets go over it: machines, beds, the portal. A touchable that also
/// derives from this is asked when the 2D collider under the finger, or just beside it, has a `Collideable` that names it.
/// Toys need nothing: `ToyBase::EquipToy` is called for them.
class ReleaseTarget {
 public:
  virtual ~ReleaseTarget() = default;
  /// `place` is that collider's object, such as one pod of several. What isn't taken falls down.
  virtual void AnimalReleased(AnimalBehaviour* animal, SceneObject* place) = 0;
};
