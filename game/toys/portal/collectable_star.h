#pragma once
#include "engine/scene/template.h"
#include "game/frame/input/touchable.h"

/// A star of the hunt in the main room: twinkles at its spot until it is tapped.
class CollectableStar : public Touchable {
 public:
  /// It has come to its spot: from now on it can be tapped.
  void EnableAnimations();
  Event<> OnTouched;                           // once

  bool CameraMovementAllowed() const override { return false; }
  void OnTouch(const PelTouchPtr& touch) override;

  Template fxPrefab;
  Ref<SceneObject> glow, trail;                // behind it at rest, and while it flies

  BOOST_DESCRIBE_CLASS(CollectableStar, (Touchable), (fxPrefab, glow, trail), (), ())

 private:
  Routine Twinkle();

  bool isInteractable = false;
};
