/*
 * Turns new purchases, prizes and saved records into creatures in the loaded room. SpawnNewAnimal
 * picks a place, adds a record and makes the egg; SpawnExistingAnimal starts from a record, works
 * out the position and leaves the choice between young and adult to Place. Both end in
 * InstantiateBabyAnimal or SpawnAdult, which list the object and have onAnimalAdded raised.
 * Positions are shared through AnimalDataManager, and spawnedAnimalOrder carries over from one
 * placed creature to the next.
 */
#include "engine/base/log.h"
#include "engine/base/random.h"
#include "engine/base/text.h"
#include "game/creatures/adult/animal_behaviour.h"
#include "game/creatures/eggs/locked_egg_controller.h"
#include "game/creatures/roster/animals_manager.h"
#include "game/frame/audio/animal_sounds.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/audio/ui_sounds.h"
#include "game/frame/input/camera_movement.h"
#include "game/frame/progress/animal_data_manager.h"
#include "game/frame/progress/egg_spawn_times_data.h"
#include "game/frame/progress/player_data_manager.h"
#include "game/frame/progress/temp_data_manager.h"
#include "game/frame/scenes/room.h"
#include "game/frame/scenes/scene_transition_controller.h"
#include "sdk/analytics/tracking_manager.h"

// Where a creature stands when the room loads, and where eggs are laid. Eggs and newborns are in whichever room the player
// is; adults only in theirs.

namespace {

constexpr float ADULT_MIN_Z = -4, ADULT_MAX_Z = 0;
constexpr float EGG_DISTANCE = 1;                        // between the places of two eggs
constexpr float CAMERA_TIME = 1.25f;                     // from wall to wall, seconds
constexpr float VIEW_MARGIN = 1;                         // units between an egg that is seen and the view's edge

SceneObject* GameParent() { return Room::current ? Room::current->gameParent.Get() : nullptr; }

}  // namespace

float AnimalsManager::GetHatchTime(AnimalTypes type, int spawnId) { return EggSpawnTimesData::GetHatchTime(type, spawnId); }

// ---- Eggs ----

void AnimalsManager::InitFirstAnimal() {
  if (AnimalDataManager::Instance().AnimalExists(AnimalTypes::StrawberryCat)) return;
  AnimalDataManager::Instance().AddNewAnimalData(AnimalTypes::StrawberryCat, {NextSpawnId(), AnimalTypes::StrawberryCat, AnimalLifeTypes::Egg});
}

// Hands out the stored counter and leaves it one higher: with 7 stored, this caller gets 7 and the
// next one 8.
int AnimalsManager::NextSpawnId() {
  PlayerDataManager& player = PlayerDataManager::Instance();
  const int id = player.GlobalAnimalId;
  player.GlobalAnimalId = id + 1;
  return id;
}

// Locked eggs are kept in a list of their own, so they are checked after the records. A distance
// of exactly 1 is enough: a locked egg at 2 blocks 1.5 but leaves 1 and 3 free.
bool AnimalsManager::IsEggSpaceEmpty(float x) const {
  if (AnimalDataManager::Instance().IsAnimalPositionOccupied(x, {AnimalLifeTypes::Newborn, AnimalLifeTypes::Egg})) return false;
  return std::ranges::none_of(lockedNewborns,
                              [x](const Ref<LockedEggController>& egg) { return egg && std::abs(x - egg->Position().x) < EGG_DISTANCE; });
}

float AnimalsManager::GetEggXPos(bool isSpecial) const {
  const std::vector<float>& spots = (isSpecial ? specialEggPositions : eggPositions)->positions;
  // The first free spot wins, so the order in the table is the order of preference.
  auto free = std::ranges::find_if(spots, [this](float x) { return IsEggSpaceEmpty(x); });
  return free == spots.end() ? 0 : *free;
}

Vec3 AnimalsManager::GetEggSpawnPosition() const { return Room::OnFloor(GetEggXPos(false), Random::Range(eggPositions->minZ, eggPositions->maxZ)); }
Vec3 AnimalsManager::GetSpecialSpawnPosition() const {
  return Room::OnFloor(GetEggXPos(true), Random::Range(specialEggPositions->minZ, specialEggPositions->maxZ));
}

void AnimalsManager::SpawnNewAnimal(AnimalTypes type, bool specialSpawn, CameraMoveTypesOnSpawn cameraMoveType) {
  // The place must be chosen before InstantiateBabyAnimal saves it, or the egg's own spot would
  // count as occupied. A special egg other than BlackberrySheep still gets a regular spot.
  const Vec3 position = specialSpawn ? FirstPosition(type) : GetEggSpawnPosition();
  if (!specialSpawn) SoundController::PlayUISound(UISounds::Buy);
  MoveCameraTo(position.x, cameraMoveType);
  const AnimalData record(specialSpawn ? GetSpecialSpawnId(type) : NextSpawnId(), type, AnimalLifeTypes::Egg);
  AnimalDataManager::Instance().AddNewAnimalData(type, record);
  TrackingManager::TrackNewAnimal(type, false);
  InstantiateBabyAnimal(record, position, 0);
  if (specialSpawn) StartRoutine(Welcome(type));
}

/// An egg that was won elsewhere is laid before the room is seen, another one where the view goes later.
Routine AnimalsManager::Welcome(AnimalTypes type) {
  // The egg is looked up anew on each check, so the routine keeps waiting while it is missing or a
  // transition covers the scene. The negative margin narrows the view: an egg half a unit inside
  // the edge doesn't count yet.
  const auto isSeen = [=, this] {
    const AnimalBabyBehaviour* egg = FindBabyAnimalByType(type);
    return egg && !SceneTransitionController::IsCovering() && Room::ObjIsInCameraArea(egg->Object(), -VIEW_MARGIN);
  };
  if (!isSeen()) co_await Until(isSeen);
  Room::ShowStars(FindBabyAnimalByType(type)->Position());
  SoundController::PlayAnimalSound(AnimalSounds::AnimalEggAppear);
}

void AnimalsManager::MoveCameraTo(float x, CameraMoveTypesOnSpawn cameraMoveType) {
  CameraMovement* camera = Room::current ? Room::current->camMovement.Get() : nullptr;
  if (!camera || cameraMoveType == CameraMoveTypesOnSpawn::None) return;
  if (cameraMoveType == CameraMoveTypesOnSpawn::Instant) camera->SetPosition(x, true);
  else if (camera->AllowMovement()) camera->MoveCameraTo(x, CAMERA_TIME);        // else a visit to the kitchen keeps the view
}

// Returns null, with nothing saved or listed, when the template yields no object. Otherwise the
// baby has its data and is in babyAnimals before the event is raised, so listeners can look it up
// by type.
AnimalBabyBehaviour* AnimalsManager::InstantiateBabyAnimal(const AnimalData& record, const Vec3& position, float initialScale) {
  auto* baby = babyTemplate.Instantiate<AnimalBabyBehaviour>(GameParent(), position);
  if (!baby) return nullptr;
  AnimalDataManager::Instance().SaveAnimalPosition(record.Type, position);
  baby->SetAnimalData(record);
  baby->SetScale(initialScale);
  baby->OnAnimalDestroy.Add(this, &AnimalsManager::ForgetBaby);
  babyAnimals.push_back(baby);
  onAnimalAdded.Raise();
  return baby;
}

void AnimalsManager::ForgetBaby(AnimalBabyBehaviour* baby) {
  std::erase_if(babyAnimals, [baby](const Ref<AnimalBabyBehaviour>& entry) { return !entry || entry == baby; });
}

// ---- Those that have a record ----

Vec3 AnimalsManager::FirstPosition(AnimalTypes type) const {
  return type == AnimalTypes::BlackberrySheep ? GetSpecialSpawnPosition() : GetEggSpawnPosition();
}

Vec3 AnimalsManager::GetAnimalPosition(AnimalTypes type, AnimalLifeTypes lifeType) const {
  AnimalDataManager& data = AnimalDataManager::Instance();
  // Its place is looked for anew each time. With the old one forgotten that counts as free, and is found again.
  if (type == AnimalTypes::BlackberrySheep && lifeType != AnimalLifeTypes::Adult) data.RemoveAnimalPosition(type);
  Vec3 saved;
  // A young BlackberrySheep arrives here with its position just removed and gets a special spot
  // again; others come this way only when nothing was saved.
  if (!data.TryGetSavedAnimalPosition(type, saved)) return FirstPosition(type);
  // Only z is corrected: a saved 1.5 becomes 0 for an adult, while younger ones are held to the
  // range of the regular egg table.
  if (lifeType == AnimalLifeTypes::Adult) saved.z = std::clamp(saved.z, ADULT_MIN_Z, ADULT_MAX_Z);
  else saved.z = std::clamp(saved.z, eggPositions->minZ, eggPositions->maxZ);
  return saved;
}

bool AnimalsManager::SpawnExistingAnimal(AnimalTypes type, bool forceSpawn, bool isSpawnOrderIncremented, float initialScale) {
  if (FindAnimalByType(type)) return false;
  const AnimalLifeTypes lifeType = AnimalDataManager::Instance().GetAnimalLifeType(type);
  LogInfo(Text("Spawning ", EnumName(type), " ", EnumName(lifeType)));
  if (!AnimalDataManager::Instance().AnimalExists(type)) return false;
  Vec3 position = GetAnimalPosition(type, lifeType);
  const RestricedArea* area = nullptr;
  // An area that isn't for trash alone pulls the creature onto its own z. Since this and the
  // clamping can change the depth, y must be worked out afterwards.
  if (Room::IsInRestrictedArea(position, area) && !area->isOnlyAppliedToTrash) position.z = area->zPos;
  position.y = Room::GetYFromZ(position.z);
  if (!Place(type, lifeType, position, forceSpawn, initialScale)) return false;
  // Counted only after success, so a creature that was turned away leaves no gap when Place
  // spreads the others.
  if (isSpawnOrderIncremented) ++spawnedAnimalOrder;
  return true;
}

// Takes the position as given, without regard to restricted areas, though Place may still shift an
// adult's x.
bool AnimalsManager::SpawnExistingAnimal(AnimalTypes type, const Vec3& customPos) {
  if (FindAnimalByType(type) || !AnimalDataManager::Instance().AnimalExists(type)) return false;
  return Place(type, AnimalDataManager::Instance().GetAnimalLifeType(type), customPos, false, 0);
}

// Life types are compared by order: below Baby the baby template is used, from Baby on the adult
// one. The caller must have checked that a record exists, because it is dereferenced here.
bool AnimalsManager::Place(AnimalTypes type, AnimalLifeTypes lifeType, Vec3 position, bool forceSpawn, float initialScale) {
  if (lifeType < AnimalLifeTypes::Baby) {
    if (lifeType < AnimalLifeTypes::Egg) {
      if (!forceSpawn) return false;
      AnimalDataManager::Instance().SetAnimalLifeType(type, AnimalLifeTypes::Egg);
    }
    return InstantiateBabyAnimal(*AnimalDataManager::Instance().GetAnimalData(type), position, initialScale) != nullptr;
  }
  if (!forceSpawn && !CanAnimalBeSpawnedInThisRoom(type)) return false;
  const Room* room = Room::current.Get();
  if (room) {
    const float left = room->RoomWidthLeftWithoutExt, right = room->RoomWidthRightWithoutExt;
    // With 10 units on either side and four creatures allowed, the step is 5: order 1 goes to -5,
    // order 2 to 0, and order 4 to 10, which the clamp below brings to 9. Counting at least one
    // avoids a division by zero.
    if (position.x < -left || position.x > right)        // the room was wider: they spread over it
      position.x = (left + right) / float(std::max(room->AllowedAnimalsInRoom(), 1)) * float(spawnedAnimalOrder) - left;
    // The inner max keeps the upper bound from falling below the lower one in a very narrow room,
    // where std::clamp would be undefined.
    position.x = std::clamp(position.x, -left, std::max(-left, right - SPAWN_POS_RIGHT_BOUND_OFFSET));
  }
  AnimalBehaviour* animal = SpawnAdult(type, position);
  if (!animal) return false;
  TempDataManager& session = TempDataManager::Instance();
  // Has to come before the loop, which resets HatRecipientAnimal to None once it matches.
  if (type == session.HatRecipientAnimal) animal->StartRoutine(animal->ShowHatReceiveFX());
  for (AnimalTypes* shown : {&session.HatRecipientAnimal, &session.SelectedAnimalForActivity}) {
    if (type != *shown) continue;
    if (room && !forceSpawn) room->camMovement->SetPosition(position.x, true);       // who comes later leaves the view alone
    *shown = AnimalTypes::None;
  }
  return true;
}

AnimalBehaviour* AnimalsManager::SpawnAdult(AnimalTypes type, const Vec3& position) {
  auto* animal = adultTemplate.Instantiate<AnimalBehaviour>(GameParent(), position);
  if (!animal) return nullptr;
  animal->Init(type, true);
  AddNewAnimal(animal);
  return animal;
}
