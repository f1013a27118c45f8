#pragma once
#include "engine/scene/template.h"
#include "game/creatures/adult/animal_behaviour.h"
#include "game/frame/progress/animal_data_manager.h"

/// The player has it from now on.
inline void OwnCreature(AnimalTypes type, AnimalLifeTypes lifeType = AnimalLifeTypes::Adult, bool hasAppeared = true) {
  AnimalData record(int(type), type, lifeType);
  record.HasAdultAppeared = hasAppeared;
  AnimalDataManager::Instance().AddNewAnimalData(type, record);
}

/// A creature that the player has, grown up and standing there.
inline AnimalBehaviour* MakeCreature(AnimalTypes type, const Vec3& position, AnimalLifeTypes lifeType = AnimalLifeTypes::Adult, bool hasAppeared = true) {
  OwnCreature(type, lifeType, hasAppeared);
  AnimalBehaviour* creature = Template("creatures/adult").Instantiate<AnimalBehaviour>(nullptr, position);
  creature->Init(type);
  return creature;
}
