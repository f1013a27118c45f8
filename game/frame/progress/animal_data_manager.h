#pragma once
#include <functional>
#include <initializer_list>
#include <map>
#include <vector>
#include "engine/base/math.h"
#include "engine/base/wall_clock.h"
#include "game/frame/progress/animal_data.h"
#include "game/frame/scenes/scenes.h"
#include "game/frame/util/lazy_single.h"

/// The record of every creature that the player has, one for each type, and where each one last stood. Read once; every
/// change is saved at once.
class AnimalDataManager : public LazySingle<AnimalDataManager> {
  friend LazySingle;

 public:
  /// The live record: change it, then call `SaveAnimalData`. Null, with a line in the log, when there is none.
  AnimalData* GetAnimalData(AnimalTypes type);
  static std::string GetAnimalDataKey(AnimalTypes type);
  std::vector<AnimalTypes> GetUnlockedAnimals() const;                 // adults, in the order in which they came
  int GetAnimalsCount(AnimalLifeTypes lifeType) const;
  AnimalLifeTypes GetAnimalLifeType(AnimalTypes type) const;
  bool AnimalExists(AnimalTypes type) const { return animalsData.contains(type); }
  bool AnimalExists(AnimalTypes type, AnimalLifeTypes lifeType) const { return AnimalExists(type) && GetAnimalLifeType(type) == lifeType; }

  void AddNewAnimalData(AnimalTypes type, AnimalData record);
  void SaveAnimalData(AnimalTypes type);
  void SetAnimalLifeType(AnimalTypes type, AnimalLifeTypes lifeType);
  void SetIfAdultHasAppeared(AnimalTypes type, bool value);
  void SetAnimalBabyState(AnimalTypes type, AnimalBabyState state);
  void SetTapToHatchCounter(AnimalTypes type, int counter);
  void SetEggEndHatchTime(AnimalTypes type, const DateTime& date);
  bool TryGetAnimalStartAndEndEggTimes(AnimalTypes type, DateTime& start, DateTime& end, int& skipMinutes);
  void SkipAllHatching();

  // ---- Places. y follows from z when a creature is put into a room ----
  bool TryGetSavedAnimalPosition(AnimalTypes type, Vec3& position) const;
  /// Also keeps the room in which the player is now.
  void SaveAnimalPosition(AnimalTypes type, const Vec3& position);
  void SetAnimalRoomID(AnimalTypes type, RoomID room);
  RoomID GetAnimalRoomID(AnimalTypes type) const;
  void RemoveAnimalPosition(AnimalTypes type);
  /// A creature in one of these stages stands less than 1 unit from x.
  bool IsAnimalPositionOccupied(float x, std::initializer_list<AnimalLifeTypes> lifeTypes) const;

  /// The room that is loaded, and the main one where there is none; the rooms keep it.
  static inline RoomID currentRoom = RoomID::Main;

 private:
  AnimalDataManager();
  void Load(AnimalTypes type, bool isConverted);             // or else still in the form of earlier versions
  void Put(AnimalTypes type, AnimalData record);
  void LoadPosition(AnimalTypes type);
  static AnimalData ConvertOldRecord(AnimalTypes type, AnimalLifeTypes lifeType);      // old_records.cpp
  void Change(AnimalTypes type, const std::function<void(AnimalData&)>& change);

  std::map<AnimalTypes, AnimalData> animalsData;
  std::vector<AnimalTypes> order;            // in which the records came
  std::map<AnimalTypes, Vec3> animalsPositions;
};
