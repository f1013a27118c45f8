#pragma once
#include <string>
#include "engine/physics/collider_2d.h"
#include "engine/render/drawable.h"
#include "game/frame/input/touchable.h"

class DraggableToyPartTarget;
class ToyBase;

/// A loose part of a toy. A finger drags it onto a target, where it snaps into a free slot, or taps it, and it flies there; dropped
/// elsewhere it flies home. The toy shows it, hides it, and may send it to the target by itself.
class DraggableToyPart : public Touchable {
 public:
  bool CameraMovementAllowed() const override { return false; }
  void OnTouch(const PelTouchPtr& touch) override;
  void OnTouchEnd() override;                  // let go

  virtual void Show(float delay, float alpha); // it can be picked up as soon as it has grown
  virtual void PlayPartPlacementSound() {}
  /// Fades or shrinks, and is home again. A duration of 0 is the usual one.
  void Hide(float delay, bool fadeOut, float customDuration = 0);
  void AutoMoveToTarget(const SceneObject& slot, float delay, bool forceTargetImmediately);
  void OnHidden();

  void Created() override;
  void FrameStep() override;

  std::string targetTag;                       // of the targets' colliders
  Ref<ToyBase> toy;                            // by default the one above it
  Ref<Collider2D> col;                         // by default its object's own
  Ref<SpriteRenderer> spriteRenderer;          // by default the one below it
  float draggingZPos = -5;                     // depth in the hand

  bool InTargetArea = false;                   // in a slot

  static constexpr float SCALING_DURATION = 0.6f;        // seconds
  static constexpr float SHOWN_SCALE = 2;

  BOOST_DESCRIBE_CLASS(DraggableToyPart, (Touchable), (targetTag, toy, col, spriteRenderer, draggingZPos), (), ())

 private:
  void CheckForTargetAreaCollision();
  void StopHovering();
  void Rest();                                 // neither moved nor to be touched

  Ref<SceneObject> originalParent;
  Vec3 initialPos;                             // below it
  Vec3 touchOffset;                            // from the finger
  Ref<DraggableToyPartTarget> lastTouchedTargetArea;     // below it now
};
