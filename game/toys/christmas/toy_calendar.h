#pragma once
#include "game/frame/input/unlockable_item.h"

class PopupsManager;

/// The advent calendar that stands beside the tree. It breathes while a door can be opened; a tap opens the calendar.
class ToyCalendar : public UnlockableItem {
 public:
  void SetPopupManager(PopupsManager* manager);
  void EnableIdleAnimation(bool isEnabled);
  void ApplyAfterUnlockPosition();
  /// It comes from its hiding place, or goes back there: while a creature is in the tree.
  void Show(bool isEnabled);
  /// Every door is open and the egg is taken: it won't come back in this room.
  void HidePermanently(bool playAnimation);
  void ShowAdventCalendar();

  void OnTouchEnd() override;
  void FrameStep() override { CheckForTouchEnd(); }

  Ref<SceneObject> moveTransform;              // its hiding place; both lie beside it
  Ref<SceneObject> afterUnlockTransform;       // where it stands once there is a tree

  BOOST_DESCRIBE_CLASS(ToyCalendar, (UnlockableItem), (moveTransform, afterUnlockTransform), (), ())

 private:
  void PlayPulsateAnimation();
  void Appear();
  void Disappear();

  Ref<PopupsManager> popupsManager;
  bool isDeactivated = false;
  bool isPulsateAnimEnabled = false;
  bool isAway = false;                         // or on its way: it breathes again where it stands
};
