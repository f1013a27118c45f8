#pragma once
#include "game/frame/ui/notification_controller.h"
#include "game/toys/toy_base.h"

/// A creature that is put into it goes to the dressing room. Clothes that were won are unpacked before it.
class WardrobeController : public ToyBase {
 public:
  void OnTouch(const PelTouchPtr& touch) override;
  bool EquipToy(AnimalBehaviour* creature, bool selfEquipped) override;
  void BeginEquip(AnimalBehaviour* creature) override;
  void EndEquip() override;
  void BeginRemove() override {}               // nobody comes out here
  void FirstFrame() override;
  void FrameStep() override;
  void Disabled() override;

  Ref<NotificationController> notification;
  Template giftScreenPrefab{"ui/clothes_gift"};

  BOOST_DESCRIBE_CLASS(WardrobeController, (ToyBase), (notification, giftScreenPrefab), (), ())

 private:
  void TryShowGifts();
  void SetRoomTouchable(bool value);
  Routine DoorsClosed(float seconds);

  bool isBlocking = false;                     // the room takes no touches while a creature goes in
};
