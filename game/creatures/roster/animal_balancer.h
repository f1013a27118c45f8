#pragma once
#include <vector>
#include "game/frame/progress/animal_types.h"
#include "game/frame/scenes/scenes.h"
#include "game/frame/util/lazy_single.h"

/// Decides which grown creatures are in the loaded room, which admits only so many by its width. They take turns: who has been
/// away longest comes next, and whom the player had to do with last gives way last, also after a restart. Who sleeps in a bed
/// or is being washed stays where that is.
class AnimalBalancer : public LazySingle<AnimalBalancer> {
  friend LazySingle;

 public:
  /// All that the player has: first who has been away longest, at the end whom the player had to do with last.
  const std::vector<AnimalTypes>& AvailableAnimals() const { return availableAnimals; }
  const std::vector<AnimalTypes>& AnimalsInRoom() const { return animalsInRoom; }
  int AnimalCountInRoom() const { return int(animalsInRoom.size()); }
  bool IsAnimalInRoom(AnimalTypes type) const;
  void ClearAnimalsInRoom() { animalsInRoom.clear(); }
  void TryToAddToRoomAnimals(AnimalTypes type);
  void AddNewAvailableAnimal(AnimalTypes type);                // it has just grown up
  AnimalTypes FindAvailableAnimalNotInRoom() const;            // whose turn it is, of those who are free to come

  /// The player has just had to do with it: picked it up, called it over or made something for it. It is in the next room.
  void UpdateAnimalUse(AnimalTypes type);
  std::vector<AnimalTypes> GetSortedByUsageAnimalsInRoom() const;        // who gives way first
  /// Make room for `type` where it is needed. The caller removes the creature that was replaced.
  bool TryReplaceRarelyUsedAnimal(AnimalTypes type, AnimalTypes& replaced);
  bool ReplaceSpecificAnimal(AnimalTypes type, AnimalTypes replaced);

  // ---- At the room's start, in this order ----
  void LetOthersCome() { othersCome = true; }                  // back from a mini-game
  void FirstTimeAnimalsInit();                                 // once the room knows how many it admits
  void OnMovedToNewRoom();

  void SetAnimalsInRoom();
  /// Of those who are free to come, in the order of AvailableAnimals: for whom there is a place. `withOthers` gives a third of the
  /// places to those who have been away longest.
  static std::vector<AnimalTypes> WhoComes(std::vector<AnimalTypes> free, int places, bool withOthers);
  /// Places the room's creatures anew, spread over the room.
  void SpawnRoomAnimals();
  void SetAnimalsToNotBeUnloaded();                            // their pictures stay when the room is left

  /// It sleeps in a bed there, or sits in the washing machine.
  static bool AnimalIsBusyInSpecificRoom(AnimalTypes type, RoomID room);
  static void WakeOrUnwash(AnimalTypes type);                  // it is free to come

 private:
  AnimalBalancer();
  void LoadAvailableAnimals();
  void MoveToEnd(AnimalTypes type);
  void SaveTurns() const;
  bool HasRoomForMore() const;
  void Replace(AnimalTypes old, AnimalTypes type);

  std::vector<AnimalTypes> availableAnimals, animalsInRoom;
  bool othersCome = true;                                      // into the next room
};
