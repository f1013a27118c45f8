#pragma once
#include "game/frame/progress/animal_types.h"
#include "game/frame/ui/popup_controller.h"

class NewItemNotification;

/// What a room asks of its shop.
class RoomShop : public PopupController {
 public:
  virtual void Initialize() = 0;               // when the room loads its creatures
  virtual void ShowShop() = 0;
  /// The badge of the shop's button shows an egg that the player can pay now.
  virtual void TryNotifyIfCanPurchaseNewEgg() = 0;
  virtual void UpdateTeleportStatus(AnimalTypes type) = 0;       // whether it can be called over has changed
  virtual NewItemNotification* EggNotification() const = 0;

  BOOST_DESCRIBE_CLASS(RoomShop, (PopupController), (), (), ())
};

/// The same while the player learns to call friends over: it offers a single one, and a hand leads there.
class RoomTutorialShop : public Component {
 public:
  virtual void SetAvailableAnimal(AnimalTypes animal) = 0;
  virtual void ShowShopHint() = 0;             // to the shop's button
  virtual void ShowShop() = 0;
  virtual void Close() = 0;

  BOOST_DESCRIBE_CLASS(RoomTutorialShop, (Component), (), (), ())
};
