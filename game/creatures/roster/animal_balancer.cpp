#include "game/creatures/roster/animal_balancer.h"
#include "engine/base/find.h"
#include "engine/base/random.h"
#include "game/creatures/adult/animal_behaviour.h"
#include "game/creatures/beds/bed_data_manager.h"
#include "game/creatures/roster/animals_manager.h"
#include "game/frame/progress/animal_data_manager.h"
#include "game/frame/progress/player_data_manager.h"
#include "game/frame/progress/temp_data_manager.h"
#include "game/frame/scenes/room.h"

namespace {

constexpr float FIRST_PLACES[] = {-14, -12, 9, 7};             // x, for SpawnRoomAnimals

RoomID CurrentRoom() { return AnimalDataManager::currentRoom; }

/// Asleep or in the washing machine in the room where it was left.
bool IsBusyWhereItWas(AnimalTypes type) {
  return AnimalBalancer::AnimalIsBusyInSpecificRoom(type, AnimalDataManager::Instance().GetAnimalRoomID(type));
}

bool IsBusyAnywhere(AnimalTypes type) {
  return AnimalBalancer::AnimalIsBusyInSpecificRoom(type, RoomID::Main) || AnimalBalancer::AnimalIsBusyInSpecificRoom(type, RoomID::Second);
}

}  // namespace

AnimalBalancer::AnimalBalancer() {
  for (AnimalTypes type : EnumValues<AnimalTypes>())
    if (type != AnimalTypes::None) animalUsage[type] = 0;
  Init();
  RandomiseBimblies(2, AnimalTypes::None);
}

void AnimalBalancer::Init() {
  PlayerDataManager& player = PlayerDataManager::Instance();
  player.LoadAndTryFixWashingMachineTimes(player.WashingDuration);
  availableAnimals = AnimalDataManager::Instance().GetUnlockedAnimals();
}

int AnimalBalancer::Limit() const {
  return Room::current ? std::min(MaxAllowedAnimals, Room::current->AllowedAnimalsInRoom()) : MaxAllowedAnimals;
}

bool AnimalBalancer::IsAnimalInRoom(AnimalTypes type) const { return Contains(animalsInRoom, type); }

void AnimalBalancer::TryToAddToRoomAnimals(AnimalTypes type) {
  if (!IsAnimalInRoom(type)) animalsInRoom.push_back(type);
}

void AnimalBalancer::AddNewAvailableAnimal(AnimalTypes type) {
  availableAnimals.push_back(type);
  TryToAddToRoomAnimals(type);
}

AnimalTypes AnimalBalancer::FindAvailableAnimalNotInRoom() const {
  for (AnimalTypes type : availableAnimals)
    if (!IsAnimalInRoom(type)) return type;
  return AnimalTypes::None;
}

bool AnimalBalancer::AnimalIsBusyInSpecificRoom(AnimalTypes type, RoomID room) {
  BedData* seats = nullptr;
  BedType bed{};
  if (BedDataManager::Instance().IsAnimalSleepingAnywhere(type, seats, bed) && (bed == BedType::Shell) == (room == RoomID::Second)) return true;
  const PlayerDataManager& player = PlayerDataManager::Instance();
  return room == RoomID::Second && player.WashingAnimal == type && player.WashingMachineEndTime.Get() > DateTime::Now();
}

// ---- Who gives way ----

void AnimalBalancer::UpdateAnimalUse(AnimalTypes type) { ++animalUsage[type]; }

std::vector<AnimalTypes> AnimalBalancer::GetSortedByUsageAnimalsInRoom() const {
  std::vector<AnimalTypes> sorted = animalsInRoom;
  auto rank = [this](AnimalTypes type) { return std::pair(FindOr(animalUsage, type), type); };
  std::sort(sorted.begin(), sorted.end(), [&](AnimalTypes a, AnimalTypes b) { return rank(a) < rank(b); });
  return sorted;
}

bool AnimalBalancer::TryReplaceRarelyUsedAnimal(AnimalTypes type, AnimalTypes& replaced) {
  replaced = AnimalTypes::None;
  if (HasRoomForMore() || !Roster()) return false;
  for (AnimalTypes candidate : GetSortedByUsageAnimalsInRoom()) {
    const AnimalBehaviour* adult = candidate == type ? nullptr : Roster()->FindAnimalByType(candidate);
    if (!adult || !adult->CanBeTeleported()) continue;
    replaced = candidate;
    Replace(candidate, type);
    return true;
  }
  return false;
}

bool AnimalBalancer::ReplaceSpecificAnimal(AnimalTypes type, AnimalTypes replaced) {
  if (HasRoomForMore() || !IsAnimalInRoom(replaced)) return false;
  Replace(replaced, type);
  return true;
}

void AnimalBalancer::Replace(AnimalTypes old, AnimalTypes type) {
  std::replace(animalsInRoom.begin(), animalsInRoom.end(), old, type);
  UpdateAnimalUse(type);
}

// ---- The room's start ----

void AnimalBalancer::FirstTimeAnimalsInit() {
  ClearAnimalsInRoom();
  SetAnimalsInRoom();
  Init();
}

/// Busy ones are here whatever the limits; then come those who were left here, or who are free to come.
void AnimalBalancer::SetAnimalsInRoom() {
  const AnimalDataManager& records = AnimalDataManager::Instance();
  std::vector<AnimalTypes> others = records.GetUnlockedAnimals();
  std::erase_if(others, [this](AnimalTypes type) {
    if (IsAnimalInRoom(type) || !AnimalIsBusyInSpecificRoom(type, CurrentRoom())) return false;
    animalsInRoom.push_back(type);
    return true;
  });
  for (AnimalTypes type : others) {
    if (!HasRoomForMore()) return;
    if (records.GetAnimalRoomID(type) == CurrentRoom() || !IsBusyWhereItWas(type)) TryToAddToRoomAnimals(type);
  }
}

AnimalTypes* AnimalBalancer::FirstFree(RoomID room) {
  auto found = std::find_if(animalsInRoom.begin(), animalsInRoom.end(), [room](AnimalTypes type) { return !AnimalIsBusyInSpecificRoom(type, room); });
  return found == animalsInRoom.end() ? nullptr : &*found;
}

void AnimalBalancer::OnMovedToNewRoom() {
  AnimalDataManager& records = AnimalDataManager::Instance();
  ReplaceFreeAnimalsWithBusyInRoom(CurrentRoom());
  for (int surplus = AnimalCountInRoom() - Limit(); surplus > 0; --surplus)
    if (const AnimalTypes* free = FirstFree(CurrentRoom())) std::erase(animalsInRoom, AnimalTypes(*free));
  for (AnimalTypes type : availableAnimals) {
    if (!HasRoomForMore()) break;
    if (IsAnimalInRoom(type) || IsBusyWhereItWas(type)) continue;
    animalsInRoom.push_back(type);
    records.SetAnimalRoomID(type, CurrentRoom());
  }

  const TempDataManager& visit = TempDataManager::Instance();
  const AnimalTypes carried = visit.SelectedAnimalForMovingBetweenRooms;
  if (visit.UsedAnimalToMoveBetweenRooms && carried != AnimalTypes::None) {
    if (!IsAnimalInRoom(carried))
      if (AnimalTypes* free = FirstFree(CurrentRoom())) *free = carried;
    const SceneObject* door = Room::current ? Room::current->Door() : nullptr;
    if (door) records.SaveAnimalPosition(carried, {door->Position().x, 0, 0});
  }
  for (AnimalTypes type : animalsInRoom) records.SetAnimalRoomID(type, CurrentRoom());
}

// ---- Through the door ----

void AnimalBalancer::MoveAvailableAnimalsToNextRoom(RoomID roomID) {
  ReplaceFreeAnimalsWithBusyInRoom(roomID);
  auto isBusyHere = [](AnimalTypes type) { return AnimalIsBusyInSpecificRoom(type, CurrentRoom()); };
  for (size_t i = 0; i < animalsInRoom.size();) {
    if (isBusyHere(animalsInRoom[i])) {
      auto other = std::find_if(availableAnimals.begin(), availableAnimals.end(), [&](AnimalTypes type) { return !IsAnimalInRoom(type) && !isBusyHere(type); });
      if (other == availableAnimals.end()) {
        animalsInRoom.erase(animalsInRoom.begin() + long(i));
        continue;
      }
      animalsInRoom[i] = *other;
    }
    AnimalDataManager::Instance().SetAnimalRoomID(animalsInRoom[i++], roomID);
  }
}

void AnimalBalancer::ReplaceFreeAnimalsWithBusyInRoom(RoomID roomID) {
  for (AnimalTypes busy : availableAnimals) {
    if (IsAnimalInRoom(busy) || !AnimalIsBusyInSpecificRoom(busy, roomID)) continue;
    auto free = std::find_if_not(animalsInRoom.begin(), animalsInRoom.end(), IsBusyAnywhere);
    if (free != animalsInRoom.end()) *free = busy;
  }
}

// ---- Others get their turn ----

void AnimalBalancer::RandomiseBimblies(int portion, AnimalTypes ignoreShuffling) {
  if (CanShowAllAtOnce() || MaxAllowedAnimals >= int(availableAnimals.size())) return;
  Random::Shuffle(availableAnimals);
  std::vector<AnimalTypes> candidates = availableAnimals;
  int leaving = AnimalCountInRoom() / portion;
  std::erase_if(animalsInRoom, [&](AnimalTypes type) {
    const bool leaves = leaving > 0 && type != ignoreShuffling && !AnimalIsBusyInSpecificRoom(type, CurrentRoom());
    if (leaves) --leaving;
    else std::erase(candidates, type);
    return leaves;
  });
  for (AnimalTypes type : candidates) {
    if (AnimalCountInRoom() >= MaxAllowedAnimals) return;
    TryToAddToRoomAnimals(type);
  }
}

void AnimalBalancer::SpawnRoomAnimals() {
  if (!Room::current || !Roster()) return;
  const Vec2 bounds = Room::WalkBounds();
  constexpr int FIRST = int(std::size(FIRST_PLACES));
  const int others = std::max(1, AnimalCountInRoom() - FIRST);
  int placed = 0;
  for (AnimalTypes type : std::vector(animalsInRoom)) {
    const float share = (float(placed - FIRST) + 0.5f) / float(others);          // the rest is spread evenly
    const float x = placed < FIRST ? FIRST_PLACES[placed]
                                   : std::lerp(bounds.x, bounds.y, std::min(share, 1.0f));
    if (Roster()->SpawnExistingAnimal(type, Room::OnFloor(x, Random::Range(-4.0f, -3.0f)))) ++placed;
  }
}

void AnimalBalancer::SetAnimalsToNotBeUnloaded() {
  if (!Roster()) return;
  for (AnimalTypes type : animalsInRoom) Roster()->SetAnimalToKeepLoaded(type);
}
