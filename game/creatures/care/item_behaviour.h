#pragma once
#include "game/frame/input/touchable.h"

enum class ItemType { MilkBottle, FoodBox, BirthdayCake };
BOOST_DESCRIBE_ENUM(ItemType, MilkBottle, FoodBox, BirthdayCake)

enum class ItemState { None, Returning, Dragging, Hidden };    // in its slot, gliding back, under the finger, waiting for the eater
BOOST_DESCRIBE_ENUM(ItemState, None, Returning, Dragging, Hidden)

/// Base of the care items, which the player drags from the edge of the screen onto a creature.
class ItemBehaviour : public Touchable {
 public:
  virtual void Init();
  virtual void Show() {}
  virtual void Hide() {}
  virtual void CancelInteraction();          // it glides back
  void SetSlot(SceneObject* newSlot);
  ItemType GetItemType() const { return itemType; }
  ItemState State() const { return state; }

  bool CameraMovementAllowed() const override { return false; }
  void OnTouch(const PelTouchPtr& touch) override;
  void FirstFrame() override;
  void FrameStep() override;

  ItemType itemType = ItemType::MilkBottle;

  BOOST_DESCRIBE_CLASS(ItemBehaviour, (Touchable), (itemType), (), ())

 protected:
  /// Each frame under the finger, also the one in which it lifts.
  virtual void UpdateDraggingLogic() {}
  /// The first thing with that tag under the item's middle.
  SceneObject* DetectTarget(const char* tag) const;
  void ReturnToSlot();                       // gliding
  void PutIntoSlot();                        // at once
  void PlayAttentionEffect();

  Ref<SceneObject> slot;
  ItemState state = ItemState::None;

 private:
  void FollowFinger();
  void UpdateCameraPosition();
  void ReturnToInitialPosition();

  Vec3 touchOffset;                          // from the finger, pixels
  float timer = 0;                           // of gliding back, seconds
};
