/*
 * Sets up an empty room with an animals manager, so that a test can decide who is owned, who
 * sleeps where and how many the room admits. Tests fill the player's records with Own and
 * PutToBed, choose a room with Enter, and then call StartRoom, which lets the balancer pick
 * creatures from those records. Balancer and records are singletons that the tests share with the
 * code they check.
 */
#pragma once
#include "game/creatures/beds/bed_data_manager.h"
#include "game/creatures/roster/animal_balancer.h"
#include "game/creatures/roster/animals_manager.h"
#include "game/rooms/room_base.h"
#include "tests/unit/creature.h"
#include "tests/unit/room_fixture.h"

/// A room that admits as many as the test says.
class LimitedRoom : public RoomBase {
 public:
  void Admit(int animals) { activeMaxAnimalCount = animals; }
  void FirstFrame() override {}
  void FrameStep() override {}
  void Quitting() override {}
  BOOST_DESCRIBE_CLASS(LimitedRoom, (RoomBase), (), (), ())
};

class RosterTest : public RoomTest {
 protected:
  void SetUp() override {
    RoomTest::SetUp();
    room = SceneObject::Create("Room")->Add<LimitedRoom>();
    room->gameCamera = camera;
    room->gameParent = SceneObject::Create("Things");
    room->animalsManager = roster = room->Object()->Add<AnimalsManager>();
    room->RoomWidthLeft = room->RoomWidthLeftWithoutExt = 10;
    room->RoomWidthRight = room->RoomWidthRightWithoutExt = 12;
    Enter(RoomID::Main, 22);
  }
  void Enter(RoomID id, int admitted) {
    AnimalDataManager::currentRoom = id;
    room->Admit(admitted);
  }
  static AnimalDataManager& Records() { return AnimalDataManager::Instance(); }
  static AnimalBalancer& Balancer() { return AnimalBalancer::Instance(); }
  static void Own(const std::vector<AnimalTypes>& types, AnimalLifeTypes lifeType = AnimalLifeTypes::Adult) {
    for (AnimalTypes type : types) OwnCreature(type, lifeType);
  }
  static void PutToBed(AnimalTypes type, BedType bed, int place = 0) {
    BedSeatSaveData& seat = *BedDataManager::Instance().GetSeat(bed, place);
    seat.AnimalType = type;
    seat.IsActive = true;
  }
  // Enter leaves the balancer's list as it was, so a change of room or limit shows only after this
  // call. The result is a copy, which later replacements don't alter.
  std::vector<AnimalTypes> StartRoom() {
    Balancer().FirstTimeAnimalsInit();
    Balancer().OnMovedToNewRoom();
    return Balancer().AnimalsInRoom();
  }

  LimitedRoom* room = nullptr;
  AnimalsManager* roster = nullptr;
};
