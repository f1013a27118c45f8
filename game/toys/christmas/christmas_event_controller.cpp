#include "game/toys/christmas/christmas_event_controller.h"
#include "engine/scene/authored.h"
#include "game/toys/christmas/christmas_party_controller.h"

void ChristmasEventController::Init(EggRewardsCollectablesController* /*collectables*/) {
  ChristmasEventDataManager::Instance().SetEventAnimalType(eventAnimal);
  partyController->Initialize();
}

REGISTER_COMPONENT(ChristmasEventController)
