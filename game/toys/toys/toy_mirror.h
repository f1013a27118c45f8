#pragma once
#include "engine/skeleton/skeleton_renderer.h"
#include "game/toys/toy_base.h"

/// A mirror with a ring of lights. Whoever sits down before it gets make-up: the game leaves the room with that creature.
class ToyMirror : public ToyBase {
 public:
  void OnTouch(const PelTouchPtr& touch) override;
  void BeginEquip(AnimalBehaviour* creature) override;
  void JumpEnded() override;
  void EndEquip() override;
  void BeginRemove() override {}               // it never leaves in this room
  void FrameStep() override;
  void Disabled() override;

  Ref<SkeletonRenderer> mirror;

  BOOST_DESCRIBE_CLASS(ToyMirror, (ToyBase), (mirror), (), ())

 private:
  Routine PlayToyIdles();
  void BlockTouches(bool block);

  RoutineHandle idleAnimationRoutine;
  bool blocksTouches = false;
};
