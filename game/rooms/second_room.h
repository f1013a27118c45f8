#pragma once
#include "engine/render/drawable.h"
#include "game/rooms/room_base.h"

class DirtSpawner;
class TeleportTutorial;

/// The room behind the door: studio, garden, kitchen, beach and bath.
class SecondRoom : public RoomBase {
 public:
  static constexpr AnimalTypes UNLOCKING_ANIMAL = AnimalTypes::MangoPig;       // opens the door to this room
  static constexpr float VISIBLE_ROOM_BOUND_LEFT = -52, VISIBLE_ROOM_BOUND_RIGHT = 66;       // once easel and bath stand

  /// The kitchen comes as a gift, once creatures have been called over.
  void TryInitKitchenGift();
  TeleportTutorial* GetTeleportTutorial() const { return teleportTutorial.Get(); }
  const RestricedArea& KitchenArea() const { return restricedAreas[size_t(kitchenArea)]; }
  RestricedArea& KitchenArea() { return restricedAreas[size_t(kitchenArea)]; }

  std::string TrashLoadName() const override { return "TrashListSecondRoom"; }
  void OnItemLoaded(UnlockableItem* item) override;
  bool ShouldLoadSpecialItem(const SpecialUnlockableToyData& item) const override;

  std::vector<Ref<SceneObject>> vacuumPath;
  Ref<DirtSpawner> dirtSpawner;
  Ref<TeleportTutorial> teleportTutorial;
  Ref<SpriteRenderer> windowFog;               // steam from the bath
  int kitchenArea = 0;                         // its place among the restricted areas

  BOOST_DESCRIBE_CLASS(SecondRoom, (RoomBase), (vacuumPath, dirtSpawner, teleportTutorial, windowFog, kitchenArea), (), ())

 protected:
  void GameStarted() override;
};
