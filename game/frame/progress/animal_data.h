#pragma once
#include <optional>
#include <string>
#include "engine/data/describe.h"
#include "game/frame/progress/animal_types.h"

BOOST_DEFINE_ENUM_CLASS(AnimalBabyState, CantInteract, CanInteract, CanGrow, ShowAffection)

BOOST_DEFINE_ENUM_CLASS(AnimalBabyStatus, Sleep, Idle, Hungry, Eat)

/// All that is kept of one creature but its place. Saved as JSON with these names, in this order.
struct AnimalData {
  AnimalData() = default;
  AnimalData(int spawnId, AnimalTypes type, AnimalLifeTypes lifeType) : SpawnId(spawnId), Type(type), LifeType(lifeType) {}

  int SpawnId = 0;                                           // picks its hatch time
  AnimalTypes Type = AnimalTypes::None;
  AnimalLifeTypes LifeType = AnimalLifeTypes::None;          // below Egg: there is no such creature
  AnimalLifeTypes BabyLifeType = AnimalLifeTypes::None;      // the stage in which the egg or newborn was last set up
  int HatchCounter = 0;                                      // taps that cracked the egg
  int FeedToGrowCounter = 0;                                 // meals of the newborn
  AnimalBabyState BabyState = AnimalBabyState::CanInteract;
  AnimalBabyStatus BabyStatus = AnimalBabyStatus::Idle;
  bool IsEggPlaced = false;                                  // its timer runs
  bool HasAdultAppeared = false;
  std::optional<std::string> EggStartTime, EggHatchTime;     // dates
  int SkipMinutes = 0;                                       // by which the egg's timer runs ahead
};
BOOST_DESCRIBE_STRUCT(AnimalData, (), (SpawnId, Type, LifeType, BabyLifeType, HatchCounter, FeedToGrowCounter, BabyState, BabyStatus, IsEggPlaced,
                                       HasAdultAppeared, EggStartTime, EggHatchTime, SkipMinutes))
