/*
 * Keeps a list of the grown animals on the kitchen floor and switches off their touch colliders
 * while they are there. Entering and leaving keep the list up to date, and a baby's entry is
 * remembered in a flag. `TryMoveAnimalsOutOfArea` acts only with that flag set;
 * `TryEnableDisabledColliders` ends it all by giving touch back and forgetting both.
 */
#include "game/toys/kitchen/kitchen_area_trigger.h"
#include "engine/base/find.h"
#include "engine/scene/authored.h"
#include "game/creatures/adult/animal_behaviour.h"
#include "game/creatures/talk/mind_bubble.h"
#include "game/frame/scenes/room.h"

namespace {

constexpr const char* ANIMAL_OBJECT_TAG = "Animal";
constexpr const char* ANIMAL_BABY_OBJECT_TAG = "AnimalBaby";
constexpr float FROM_ROOM_END = 1, APART = 1.4f, DROP_HEIGHT = 3;      // units

AnimalBehaviour* AnimalOf(const Collider* collider) { return collider->Tag() == ANIMAL_OBJECT_TAG ? collider->Find<AnimalBehaviour>() : nullptr; }

}  // namespace

void KitchenAreaTrigger::TriggerEntered(Collider* other) {
  // Once set, the flag outlasts the baby's leaving; `TryEnableDisabledColliders` resets it.
  hasBabyAnimalsInArea |= other->Tag() == ANIMAL_BABY_OBJECT_TAG;
  AnimalBehaviour* animal = AnimalOf(other);
  if (!animal) return;
  animal->touchCollider->SetEnabled(false);
  // One in a toy or in the player's hand loses its touch collider too, but its state is left
  // alone.
  if (animal->State() != AnimalState::InToy && animal->State() != AnimalState::Dragging) {
    animal->SetWalkstate();
    animal->mindBubble->Hide();
  }
  if (!Contains(animalsInArea, animal)) animalsInArea.push_back(animal);
}

void KitchenAreaTrigger::TriggerExited(Collider* other) {
  AnimalBehaviour* animal = AnimalOf(other);
  if (!animal) return;
  animal->touchCollider->SetEnabled(true);
  std::erase(animalsInArea, Ref<AnimalBehaviour>(animal));
}

void KitchenAreaTrigger::TryMoveAnimalsOutOfArea() {
  if (!hasBabyAnimalsInArea) return;
  const float end = Room::WalkBounds().y - FROM_ROOM_END;
  for (size_t i = 0; i < animalsInArea.size(); ++i) {
    AnimalBehaviour* animal = animalsInArea[i].Get();
    if (!animal || animal->State() == AnimalState::InToy || animal->IsActing()) continue;       // it may be at a party by now
    // With the walk bounds ending at 20, the first lands at x 19, the second at 17.6, the third at
    // 16.2. One that is skipped still uses up its place.
    animal->SetPosition({end - APART * float(i), DROP_HEIGHT, animal->Position().z});
    animal->SetWalkstate();
  }
}

void KitchenAreaTrigger::TryEnableDisabledColliders() {
  // Animals that are gone are passed over, and those still acting keep their colliders as they
  // are.
  for (const Ref<AnimalBehaviour>& animal : animalsInArea)
    if (animal && !animal->IsActing()) animal->touchCollider->SetEnabled(true);
  animalsInArea.clear();
  hasBabyAnimalsInArea = false;
}

REGISTER_COMPONENT(KitchenAreaTrigger)
