/*
 * Defines the row types of a room's table, which add a toy type, and sometimes a condition, to the
 * common placing data. `RoomItems` gathers three lists of them and leaves the level row open, so
 * that both rooms share one layout. The two aliases at the end choose that row.
 */
#pragma once
#include <vector>
#include "engine/data/table.h"
#include "game/frame/progress/item_types.h"
#include "game/toys/items/toy_data_base.h"

// The rows of a room's table of items.

struct JumperUnlockableToyData : ToyDataBase {
  UnlockableItemType toyType = UnlockableItemType::Bed1;
  UnlockableItemType ToyType() const { return toyType; }
};
// Reflection sees just the members listed here: a new field must be added to the list as well.
BOOST_DESCRIBE_STRUCT(JumperUnlockableToyData, (ToyDataBase), (toyType))

struct MatchingGameUnlockableToyData : ToyDataBase {
  SecondRoomUnlockableItemType toyType = SecondRoomUnlockableItemType::VacuumCleaner;
  SecondRoomUnlockableItemType ToyType() const { return toyType; }
};
BOOST_DESCRIBE_STRUCT(MatchingGameUnlockableToyData, (ToyDataBase), (toyType))

struct AnimalUnlockableToyData : ToyDataBase {
  int numberOfAnimals = 0;                     // grown ones
  ToyUnlockedByAnimalType type = ToyUnlockedByAnimalType::WardrobeUnlocked;
  GiftboxType giftbox = GiftboxType::Wardrobe; // in which it comes
  // The count itself: a row with 3 in `numberOfAnimals` asks for 3.
  int UnlockRequirement() const { return numberOfAnimals; }
  ToyUnlockedByAnimalType ToyType() const { return type; }
};
BOOST_DESCRIBE_STRUCT(AnimalUnlockableToyData, (ToyDataBase), (numberOfAnimals, type, giftbox))

struct SpecialUnlockableToyData : ToyDataBase {
  SpecialUnlockableItems type = SpecialUnlockableItems::DemaskingMachine;
  SpecialUnlockableItems ToyType() const { return type; }
};
BOOST_DESCRIBE_STRUCT(SpecialUnlockableToyData, (ToyDataBase), (type))

/// What can stand in a room, at "items/ROOM".
template <class LevelToy>
struct RoomItems {
  // The main room uses a row's index as its key, so there the order of rows matters beyond the
  // levels.
  std::vector<LevelToy> toyData;               // one for each level of the room's game
  std::vector<AnimalUnlockableToyData> animalUnlockableToyData;
  std::vector<SpecialUnlockableToyData> specialUnlockableToyData;
  // Described inside the class, as the macro used for the plain structs can't name a template.
  BOOST_DESCRIBE_CLASS(RoomItems, (), (toyData, animalUnlockableToyData, specialUnlockableToyData), (), ())
};
using MainRoomItems = RoomItems<JumperUnlockableToyData>;
using SecondRoomItems = RoomItems<MatchingGameUnlockableToyData>;
