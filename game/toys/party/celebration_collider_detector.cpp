/*
 * Passes creatures that enter the zone on to AddParticipant, which decides for itself whether a
 * party is running and who may join.
 */
#include "game/toys/party/celebration_collider_detector.h"
#include "engine/scene/authored.h"
#include "game/creatures/adult/animal_behaviour.h"
#include "game/toys/party/celebration_event_base.h"

void CelebrationColliderDetector::TriggerEntered(Collider* other) {
  AnimalBehaviour* animal = other->Tag() == "Animal" ? other->FindInParents<AnimalBehaviour>() : nullptr;
  if (animal && celebrationController) celebrationController->AddParticipant(animal);
}

REGISTER_COMPONENT(CelebrationColliderDetector)
