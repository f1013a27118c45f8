/*
 * Turns a newborn into an adult and removes the baby object. The tap leads to GrowUp, which saves
 * the new life stage and runs Init again; Init sees neither egg nor newborn and calls BecomeAdult.
 * That one spawns the adult in the same place, tells the room, and destroys the baby.
 */
#include "engine/render/mesh_renderer.h"
#include "engine/scene/authored.h"
#include "game/creatures/adult/animal_behaviour.h"
#include "game/creatures/adult/machine_toy.h"
#include "game/creatures/baby/animal_baby_behaviour.h"
#include "game/creatures/roster/animal_balancer.h"
#include "game/creatures/roster/animals_manager.h"
#include "game/creatures/talk/mind_bubble.h"
#include "game/frame/audio/animal_sounds.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/motion/follow_object.h"
#include "game/frame/motion/particles_controller.h"
#include "game/frame/motion/reveal.h"
#include "game/frame/progress/animal_data_manager.h"
#include "game/frame/progress/save_keys.h"
#include "game/frame/scenes/room.h"
#include "game/frame/util/cool_down_timer.h"
#include "sdk/save/saved_data.h"

// A tap on the newborn that can grow: an adult stands where it was, and the room may get something for it.

void AnimalBabyBehaviour::GrowUp() {
  // Must come before Init, which picks its branch by the life type in the record.
  AnimalDataManager::Instance().SetAnimalLifeType(animalType, AnimalLifeTypes::Adult);
  Init(*AnimalDataManager::Instance().GetAnimalData(animalType));
  if (Room::current) Room::current->FirstEggHatched();
}

// Init goes on using this object's members after this returns. Without a roster no adult is
// spawned, but the creature still becomes available.
void AnimalBabyBehaviour::BecomeAdult() {
  SavedData::SetInt(SaveKeys::GAMES_UNLOCKED, 1);
  if (const Ref<AnimalsManager> roster = Roster()) {
    const Ref<Room> room = Room::current;
    // Counted before SpawnAdult, so that the new adult is not among them.
    if (room && roster->SpawnedAnimalCount() == 0) room->FirstAnimalGrows();
    Room::ShowGamesButton();
    AnimalBehaviour* adult = roster->SpawnAdult(animalType, Position());
    if (adult) Reveal(adult->skeletonAnimation->Object(), {.parts = RevealParts::Ribbons});
    SoundController::PlayAnimalSound(AnimalSounds::AnimalBirthday);
    RefreshMilkBottle();
    if (room && adult) room->AnimalHasGrown(adult->Object());
  }
  AnimalBalancer::Instance().AddNewAvailableAnimal(animalType);
  Object()->Destroy();
}

REGISTER_COMPONENT(AnimalBehaviour)
