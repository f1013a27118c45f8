#pragma once
#include "game/rooms/room_base.h"

class DirtSpawner;
class TeleportTutorial;

/// The room behind the door: studio, garden, kitchen, beach and bath.
class SecondRoom : public RoomBase {
 public:
  static constexpr AnimalTypes UNLOCKING_ANIMAL = AnimalTypes::MangoPig;       // opens the door to this room

  /// The kitchen comes as a gift, once creatures have been called over.
  void TryInitKitchenGift();
  TeleportTutorial* GetTeleportTutorial() const { return teleportTutorial.Get(); }
  const RestricedArea& KitchenArea() const { return restricedAreas[size_t(kitchenArea)]; }
  RestricedArea& KitchenArea() { return restricedAreas[size_t(kitchenArea)]; }

  std::string TrashLoadName() const override { return "TrashListSecondRoom"; }
  bool ShouldLoadSpecialItem(SpecialUnlockableItems item) const override;

  Ref<DirtSpawner> dirtSpawner;
  Ref<TeleportTutorial> teleportTutorial;
  int kitchenArea = 0;                         // its place among the restricted areas

  BOOST_DESCRIBE_CLASS(SecondRoom, (RoomBase), (dirtSpawner, teleportTutorial, kitchenArea), (), ())

 protected:
  void GameStarted() override;
  bool IsQuiet(float x) const override;
  void OnShopButton() override;
};
