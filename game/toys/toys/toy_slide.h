#pragma once
#include "game/toys/toy_base.h"

/// Its animator carries the seat down, and the rider walks on from there.
class ToySlide : public ToyBase {
 public:
  void Init() override;
  void BeginEquip(AnimalBehaviour* creature) override;
  void EndEquip() override;
  void EquipedUpdate() override;
  void BeginRemove() override;

  float slideFor = 1;                          // seconds
  Ref<SceneObject> toySnapPivot;               // carries the seat, moved by the animator

  BOOST_DESCRIBE_CLASS(ToySlide, (ToyBase), (slideFor, toySnapPivot), (), ())

 private:
  void ResetPivot();

  Vec3 toySnapInitialLocalPosition;            // of the pivot: at the top
  Quat toySnapInitialLocalRotation;
  float timer = 0;                             // seconds on the way down
};
