#pragma once
#include "game/rooms/room_base.h"

class ChristmasEventController;
class ItemsDisplayMainRoom;
class NewItemNotification;
class Trophies;

/// The room behind the title: garden, house and beach, with the door to the second room in the great tree.
class MainRoom : public RoomBase {
 public:
  bool RoomDoorVisible() const;                // the room has grown as far as the door
  /// A MangoPig lives here: the camera goes to the door, and it is unlocked. Once in a player's life.
  void TryDoSecondRoomUnlockSequence();
  /// A creature wears a mask: the machine that takes it off comes as a gift.
  void TryInitClothesRackGift();

  std::string TrashLoadName() const override { return "TrashList"; }
  Vec2 GetRoomWidth(bool includeRoomExtensions) const override;
  void AnimalHasGrown(SceneObject* adult) override;
  bool ShouldLoadSpecialItem(SpecialUnlockableItems item) const override;

  Ref<NewItemNotification> shopNotification;   // shows the door's key
  Ref<Trophies> trophies;
  Ref<ChristmasEventController> christmasEventController;

  BOOST_DESCRIBE_CLASS(MainRoom, (RoomBase), (TryInitClothesRackGift, shopNotification, trophies, christmasEventController), (), ())

 protected:
  void GameStarted() override;
  void LoadItems() override;
  void StartAfterAnimalSpawn() override;
  void OnMiniGamePlay() override;

 private:
  ItemsDisplayMainRoom* Items() const;
  void TryScrollToTrophies();
  Routine BringMaskEater();
  Routine UnlockDoor();
};
