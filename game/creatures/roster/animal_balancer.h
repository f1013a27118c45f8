#pragma once
#include <map>
#include <vector>
#include "game/frame/progress/animal_types.h"
#include "game/frame/scenes/scenes.h"
#include "game/frame/util/lazy_single.h"

/// Decides which grown creatures belong in the loaded room: at most 22, and at most as many as the room admits by its
/// width. Who is used least gives way first; who sleeps in a bed or is being washed stays where that is.
class AnimalBalancer : public LazySingle<AnimalBalancer> {
  friend LazySingle;

 public:
  const std::vector<AnimalTypes>& AvailableAnimals() const { return availableAnimals; }        // all that the player has
  const std::vector<AnimalTypes>& AnimalsInRoom() const { return animalsInRoom; }
  int AnimalCountInRoom() const { return int(animalsInRoom.size()); }
  bool CanShowAllAtOnce() const { return MaxAllowedAnimals == AnimalCountInRoom(); }
  bool IsAnimalInRoom(AnimalTypes type) const;
  void ClearAnimalsInRoom() { animalsInRoom.clear(); }
  void TryToAddToRoomAnimals(AnimalTypes type);
  void AddNewAvailableAnimal(AnimalTypes type);                // it has just grown up
  AnimalTypes FindAvailableAnimalNotInRoom() const;

  void UpdateAnimalUse(AnimalTypes type);                      // the player picked it up
  std::vector<AnimalTypes> GetSortedByUsageAnimalsInRoom() const;        // the least used first
  /// Make room for `type` where it is needed. The caller removes the creature that was replaced.
  bool TryReplaceRarelyUsedAnimal(AnimalTypes type, AnimalTypes& replaced);
  bool ReplaceSpecificAnimal(AnimalTypes type, AnimalTypes replaced);

  // ---- At the room's start, in this order ----
  void RandomiseBimblies(int portion, AnimalTypes ignoreShuffling);      // back from a mini-game: others get their turn
  void FirstTimeAnimalsInit();                                 // once the room knows how many it admits
  void OnMovedToNewRoom();

  /// The player goes through the door: who isn't busy here goes along.
  void MoveAvailableAnimalsToNextRoom(RoomID roomID);
  void ReplaceFreeAnimalsWithBusyInRoom(RoomID roomID);
  void SetAnimalsInRoom();
  /// Places the room's creatures anew, spread over the room.
  void SpawnRoomAnimals();
  void SetAnimalsToNotBeUnloaded();                            // their pictures stay when the room is left

  /// It sleeps in a bed there, or sits in the washing machine.
  static bool AnimalIsBusyInSpecificRoom(AnimalTypes type, RoomID room);

  int MaxAllowedAnimals = 22;

 private:
  AnimalBalancer();
  void Init();
  int Limit() const;                                           // of the loaded room
  bool HasRoomForMore() const { return AnimalCountInRoom() < Limit(); }
  void Replace(AnimalTypes old, AnimalTypes type);
  AnimalTypes* FirstFree(RoomID room);                         // of the room's creatures, not busy there

  std::vector<AnimalTypes> availableAnimals, animalsInRoom;
  std::map<AnimalTypes, int> animalUsage;                      // since the program's start
};
