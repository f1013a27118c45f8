/*
 * Keeps track of the creatures in the loaded room. Adults, babies and locked eggs each have a list
 * of references that can go empty, which is why loops test an entry before using it. Adults enter
 * through AddNewAnimal, lookups go by type, and ForEachAnimal passes skin, clothing and ball
 * changes on to the adults. The trash they leave is reckoned from their number and the time away.
 */
#include "game/creatures/roster/animals_manager.h"
#include "engine/base/find.h"
#include "engine/scene/authored.h"
#include "game/creatures/adult/animal_behaviour.h"
#include "game/creatures/eggs/locked_egg_controller.h"
#include "game/creatures/roster/animal_balancer.h"
#include "game/creatures/skins/animal_skins_manager.h"
#include "game/frame/progress/animal_data_manager.h"
#include "game/frame/progress/player_data_manager.h"
#include "game/frame/scenes/room.h"
#include "game/frame/util/extensions.h"
#include "sdk/ui/scene_object_optimiser.h"

// The header declares this instantiation extern, so its code has to be generated in one source
// file.
template struct Table<EggSpawnPositionsData>;

namespace {

constexpr double SECONDS_PER_TRASH = 300;              // that each creature leaves

}  // namespace

Ref<AnimalsManager> Roster() { return AnimalsManager::instance; }

void AnimalsManager::Created() { instance = this; }

bool AnimalsManager::HasNewborns() const {
  return std::ranges::any_of(babyAnimals, [](const auto& baby) { return baby && baby->LifeType() == AnimalLifeTypes::Newborn; });
}

AnimalBehaviour* AnimalsManager::FindAnimalByType(AnimalTypes type) const {
  for (const Ref<AnimalBehaviour>& animal : animals)
    if (animal && animal->AnimalType() == type) return animal.Get();
  return nullptr;
}

AnimalBabyBehaviour* AnimalsManager::FindBabyAnimalByType(AnimalTypes type) const {
  for (const Ref<AnimalBabyBehaviour>& baby : babyAnimals)
    if (baby && baby->AnimalType() == type) return baby.Get();
  return nullptr;
}

// The range starts as 0 to 0 and is widened by each baby: places 2 and 5 give 0 to 5, while -3 and
// 4 give -3 to 4.
Vec2 AnimalsManager::GetBabyMinMax() const {
  Vec2 range;
  for (const Ref<AnimalBabyBehaviour>& baby : babyAnimals)
    if (baby) range = Including(range, baby->Position().x);
  return range;
}

bool AnimalsManager::CanAnimalBeSpawnedInThisRoom(AnimalTypes type) const {
  const AnimalBalancer& balancer = AnimalBalancer::Instance();
  // Saves of earlier versions hold creatures that are still growing. They are wherever the player is, to be fed.
  const bool isGrowing = AnimalDataManager::Instance().AnimalExists(type, AnimalLifeTypes::Baby);
  return balancer.IsAnimalInRoom(type) || isGrowing;
}

int AnimalsManager::GetTrashCount() const {
  return GetTrashCount(SpawnedAnimalCount(), (DateTime::Now() - PlayerDataManager::Instance().LastTime.Get()).TotalSeconds());
}

// Each full span of 300 seconds counts once per creature. Three creatures and 1000 seconds make 3
// * 3 = 9 pieces; after 7200 seconds it would be 72, but the cap for three is 10. A negative time,
// as after the clock was set back, gives 0. Clamping comes before the conversion to int, so a very
// long absence can't overflow it.
int AnimalsManager::GetTrashCount(int animals, double secondsAway) {
  const int most = animals < 2 ? 5 : animals == 2 ? 8 : animals == 3 ? 10 : animals + 8;
  const double pieces = std::floor(secondsAway / SECONDS_PER_TRASH) * animals;
  return int(std::clamp(pieces, 0.0, double(most)));
}

// The creature is listed before the event goes out, so listeners can already find it by type.
void AnimalsManager::AddNewAnimal(AnimalBehaviour* animal) {
  animals.push_back(animal);
  Room::ShowNews();
  onAnimalAdded.Raise();
}

void AnimalsManager::SaveAllAnimalPositions() {
  for (const Ref<AnimalBehaviour>& animal : animals)
    if (animal) AnimalDataManager::Instance().SaveAnimalPosition(animal->AnimalType(), animal->Position());
}

void AnimalsManager::RemoveSpecialEggPositions() {
  // With its saved position forgotten, the spot of a young BlackberrySheep counts as free again.
  for (const Ref<AnimalBabyBehaviour>& baby : babyAnimals)
    if (baby && baby->AnimalType() == AnimalTypes::BlackberrySheep) AnimalDataManager::Instance().RemoveAnimalPosition(baby->AnimalType());
}

// ---- All of them ----

void AnimalsManager::ToggleBabyAnimals(bool active) {
  for (const Ref<AnimalBabyBehaviour>& baby : babyAnimals)
    if (baby) baby->Object()->SetActive(active);
  for (const Ref<LockedEggController>& egg : lockedNewborns)
    if (egg) egg->Object()->SetActive(active);
}

void AnimalsManager::ToggleBabyColliders(bool active) {
  for (const Ref<AnimalBabyBehaviour>& baby : babyAnimals)
    if (baby && baby->babyCollider) baby->babyCollider->SetEnabled(active);
}

void AnimalsManager::SetBabyCollidersActive(bool value) {
  for (const Ref<AnimalBabyBehaviour>& baby : babyAnimals)
    if (baby && baby->circleCollider) baby->circleCollider->SetEnabled(value);
}

template <class Action>
void AnimalsManager::ForEachAnimal(Action&& action) {
  // Runs over a copy, so an action may add or remove creatures without invalidating the loop.
  // Those added meanwhile aren't visited.
  for (const Ref<AnimalBehaviour>& animal : std::vector(animals))
    if (animal) action(*animal);
}

void AnimalsManager::ReinitializeAnimalSpineOptimisers() {
  ForEachAnimal([](AnimalBehaviour& animal) {
    if (auto* optimiser = animal.FindInChildren<SpineObjectOptimiser>()) optimiser->Reinitialize();
  });
}
void AnimalsManager::RefreshAnimalSkeletonSlots() { ForEachAnimal([](AnimalBehaviour& animal) { animal.RefreshSkeletonSlots(); }); }
void AnimalsManager::TryInitSkins() { ForEachAnimal([](AnimalBehaviour& animal) { animal.TryInitSkin(); }); }
void AnimalsManager::HideAllAnimalClothesOfType(ClothType type) { ForEachAnimal([=](AnimalBehaviour& animal) { animal.HideClothType(type, false); }); }
void AnimalsManager::RemoveAllMakeupOfType(MakeUpType type) { ForEachAnimal([=](AnimalBehaviour& animal) { animal.RemoveMakeupOfType(type); }); }
void AnimalsManager::AddBallReferences(const Ref<AnimalToy>& newBall) {
  ball = newBall;
  ForEachAnimal([&](AnimalBehaviour& animal) { animal.SetBallReference(ball); });
}

void AnimalsManager::SetAnimalToKeepLoaded(AnimalTypes type) {
  if (!Contains(animalsToKeepLoaded, type)) animalsToKeepLoaded.push_back(type);
}

void AnimalsManager::UnloadAnimalAssets() {
  ForEachAnimal([this](AnimalBehaviour& animal) {
    // A kept type is struck off when its creature is met; a creature whose type wasn't listed is
    // passed on for unloading. The clear afterwards also drops types that aren't here, so an
    // exemption lasts for one call.
    if (std::erase(animalsToKeepLoaded, animal.AnimalType()) == 0) AnimalSkinsManager::Instance().TryUnloadSkin(animal.AnimalType(), true);
  });
  animalsToKeepLoaded.clear();
}

REGISTER_COMPONENT(AnimalsManager)
