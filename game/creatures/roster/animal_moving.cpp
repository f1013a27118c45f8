/*
 * Brings a creature to a spot, either by teleporting one that is here or by spawning one that is
 * away. Calls from outside come in through `MoveAnimalOnscreen`; a routine does the same at
 * intervals, out of the player's view. Both paths spawn through `SpawnInAvailableAnimal`, which
 * then settles with `AnimalBalancer` who has to leave. The balancer's room list and the creatures
 * in the roster have to change together, or limits and turns would be worked out from the wrong
 * ones.
 */
#include "game/creatures/adult/animal_behaviour.h"
#include "game/creatures/care/food_items_manager.h"
#include "game/creatures/roster/animal_balancer.h"
#include "game/creatures/roster/animals_manager.h"
#include "game/creatures/skins/animal_skins_manager.h"
#include "game/creatures/skins/cloth_skins_manager.h"
#include "game/creatures/skins/make_up_skins_manager.h"
#include "game/frame/audio/interaction_sounds.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/progress/animal_data_manager.h"
#include "game/frame/scenes/room.h"

// Creatures come when they are called, and from time to time one that isn't here takes the place of another.

namespace {

constexpr float DROP_Z = -1, DROP_HEIGHT = 3;          // from where they fall in, above the floor
constexpr float VIEW_PADDING = 1;                      // units beside the view that still count as seen

/// The depth at which creatures stand there.
float DropDepth(const Vec3& place) {
  // Inside a restricted area its own depth applies, elsewhere `DROP_Z`.
  const RestricedArea* area = nullptr;
  return Room::IsInRestrictedArea(place, area) ? area->zPos : DROP_Z;
}

Vec3 AboveFloor(float x) {
  return Room::OnFloor(x, DropDepth({x, 0, 0})) + Vec3(0, DROP_HEIGHT, 0);
}

/// Lets it out of its toy or machine. False when that keeps it.
bool TakeOut(AnimalBehaviour& animal) {
  if (animal.State() == AnimalState::InPod) return animal.TryForceRemove();
  // Whoever isn't in a toy, or has lost the reference to it, has nothing to be let out of.
  if (animal.State() != AnimalState::InToy || !animal.toy) return true;
  if (!animal.toy->AnimalCanBeTeleportedOut()) return false;
  animal.toy->TryForceRemove();
  return true;
}

}  // namespace

bool AnimalsManager::MoveAnimalOnscreen(AnimalTypes type, bool playParticles) {
  const Camera* camera = Room::View();
  return camera && MoveAnimal(type, AboveFloor(camera->Position().x), playParticles);
}

bool AnimalsManager::MoveAnimalOnscreen(AnimalTypes type, const Vec3& position, bool playParticles) {
  const RestricedArea* area = nullptr;
  const bool isRestricted = Room::IsInRestrictedArea(position, area);
  return MoveAnimal(type, {position.x, position.y, isRestricted ? area->zPos : position.z}, playParticles);
}

bool AnimalsManager::MoveAnimal(AnimalTypes type, const Vec3& target, bool playParticles) {
  AnimalBehaviour* animal = FindAnimalByType(type);
  if (!animal) {
    if (AnimalDataManager::Instance().GetAnimalLifeType(type) < AnimalLifeTypes::Baby) return false;       // can't come by itself yet
    // `None` leaves it to the balancer to choose who gives way.
    SpawnInAvailableAnimal(type, target, true, AnimalTypes::None);
  } else {
    // The order matters: `TakeOut` already changes the toy or pod, so it runs only once the
    // creature is known to be movable.
    if (!animal->CanBeTeleported() || !TakeOut(*animal)) return false;
    MoveAnimalToPos(animal, target, playParticles);
  }
  // Needed after a spawn too: if the room had a free place, the newcomer was only added to the
  // room list, and its turn hasn't moved yet.
  AnimalBalancer::Instance().UpdateAnimalUse(type);
  return true;
}

void AnimalsManager::MoveAnimalToPos(AnimalBehaviour* animal, Vec3 position, bool playParticles) {
  const Vec2 bounds = Room::WalkBounds();
  // A target beyond the walkable part ends at its edge: with bounds of -16 and 16, an x of 20
  // becomes 16.
  position.x = std::clamp(position.x, bounds.x, bounds.y);
  animal->SetPosition(position);
  animal->SetState(AnimalState::Teleported);
  if (!playParticles) return;
  Room::ShowStars(position);
  SoundController::PlayInteractionSound(InteractionSounds::BoxOpen);
}

void AnimalsManager::SpawnInAvailableAnimal(AnimalTypes type, const Vec3& position, bool playSpawnParticles, AnimalTypes replacedAnimal) {
  // Ends sleep or washing first, or the creature would be in the room while still counting as busy
  // elsewhere.
  AnimalBalancer::WakeOrUnwash(type);
  SpawnExistingAnimal(type, true, false, 0);
  if (ClothSkinsManager::instance) ClothSkinsManager::instance->InitializeAnimalItemSkins(type);
  if (MakeUpSkinsManager::instance) MakeUpSkinsManager::instance->InitializeAnimalItemSkins(type);
  // Looked up again, since the spawn may not have produced a creature.
  if (AnimalBehaviour* animal = FindAnimalByType(type)) MoveAnimalToPos(animal, position, playSpawnParticles);
  ReplaceAnimalInBalancer(type, replacedAnimal);
  if (FoodItemsManager::instance) FoodItemsManager::instance->ActivateFoodBoxUI(false);            // the room may have been empty
}

void AnimalsManager::ReplaceAnimalInBalancer(AnimalTypes type, AnimalTypes replacedAnimal) {
  AnimalBalancer& balancer = AnimalBalancer::Instance();
  // `replacedAnimal` is also an output: if it came in as `None`, the balancer writes its choice
  // into it, and the lines below use that.
  const bool isReplaced = replacedAnimal != AnimalTypes::None ? balancer.ReplaceSpecificAnimal(type, replacedAnimal)
                                                              : balancer.TryReplaceRarelyUsedAnimal(type, replacedAnimal);
  // Either there was a free place or nobody could go. The newcomer is added all the same, and
  // nobody is removed.
  if (!isReplaced) return balancer.TryToAddToRoomAnimals(type);
  const AnimalBehaviour* gone = FindAnimalByType(replacedAnimal);
  if (gone && Room::ObjIsInCameraArea(gone->Object())) Room::ShowPoof(gone->Position());
  DespawnAnimal(replacedAnimal);
}

// Removes only the creature itself and leaves the balancer's lists alone, so the caller has to
// have updated those.
bool AnimalsManager::DespawnAnimal(AnimalTypes type) {
  AnimalBehaviour* animal = FindAnimalByType(type);
  if (!animal) return false;
  if (animal->CanBeTeleported()) TakeOut(*animal);
  animal->Object()->SetActive(false);
  // Taken off the list before it is destroyed, so that lookups by type no longer find it.
  std::erase(animals, Ref<AnimalBehaviour>(animal));
  animal->Object()->Destroy();
  if (ClothSkinsManager::instance) ClothSkinsManager::instance->TryUnloadAllAnimalItemAssets(type);
  if (MakeUpSkinsManager::instance) MakeUpSkinsManager::instance->TryUnloadAllAnimalItemAssets(type);
  AnimalSkinsManager::Instance().TryUnloadSkin(type, true);
  // Comes last, when the creature and its skins have let go of what they used.
  Assets::ReleaseUnused();
  return true;
}

// ---- By themselves ----

void AnimalsManager::TryBeginAnimalReplacement() {
  // Ends a routine that may still be running, so that two don't replace creatures side by side.
  StopAnimalReplacement();
  animalReplacementRoutine = StartRoutine(ReplaceAnimals());
}

Routine AnimalsManager::ReplaceAnimals() {
  while (true) {
    // The wait comes first, so nobody is replaced right after the start.
    co_await Seconds(BIMBLY_AUTO_REPLACEMENT_TIME);
    ReplaceOneOutOfView();
  }
}

void AnimalsManager::ReplaceOneOutOfView() {
  AnimalBalancer& balancer = AnimalBalancer::Instance();
  const AnimalTypes newcomer = balancer.FindAvailableAnimalNotInRoom();
  if (newcomer == AnimalTypes::None) return;
  for (AnimalTypes type : balancer.GetSortedByUsageAnimalsInRoom()) {
    const AnimalBehaviour* animal = FindAnimalByType(type);
    // The padding keeps creatures just beyond the edge of the view from being swapped, where part
    // of it might be noticed.
    if (!animal || !animal->CanBeTeleported() || Room::ObjIsInCameraArea(animal->Object(), VIEW_PADDING)) continue;
    // The newcomer drops in where the other stood, without stars or sound. Naming `type` makes
    // that creature the one to leave, but it stays if the room still has a free place.
    SpawnInAvailableAnimal(newcomer, AboveFloor(animal->Position().x), false, type);
    // One swap per interval; `animal` may be destroyed by now and must not be used again.
    return;
  }
}
