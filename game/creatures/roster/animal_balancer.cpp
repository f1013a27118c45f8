/*
 * Keeps two lists: `availableAnimals`, everyone owned in order of turns, and `animalsInRoom`. The
 * front of the first list says who comes next, and the same order, cut down to the room, says who
 * gives way first. When a room starts, the turns are reloaded, the room list is filled within the
 * limit, and those in it move to the end of the turns. After that, calls and replacements change
 * both lists together and save the turns. Only `SpawnRoomAnimals` places creatures here; removing
 * a replaced one is up to the caller.
 */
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
#include "sdk/save/saved_data_helper.h"

namespace {

constexpr float FIRST_PLACES[] = {-14, -12, 9, 7};             // x, for SpawnRoomAnimals
constexpr int OTHERS_SHARE = 3;                                // one place in so many is for who has been away longest
constexpr const char* TURNS_KEY = "FriendTurns";

RoomID CurrentRoom() { return AnimalDataManager::currentRoom; }

bool IsBusy(AnimalTypes type) {
  return AnimalBalancer::AnimalIsBusyInSpecificRoom(type, RoomID::Main) || AnimalBalancer::AnimalIsBusyInSpecificRoom(type, RoomID::Second);
}

/// How many creatures the loaded room admits.
int Limit() { return Room::current ? Room::current->AllowedAnimalsInRoom() : ANIMAL_TYPE_COUNT; }

}  // namespace

AnimalBalancer::AnimalBalancer() { LoadAvailableAnimals(); }

void AnimalBalancer::LoadAvailableAnimals() {
  PlayerDataManager& player = PlayerDataManager::Instance();
  player.LoadAndTryFixWashingMachineTimes(player.WashingDuration);
  const std::vector<AnimalTypes> owned = AnimalDataManager::Instance().GetUnlockedAnimals();
  availableAnimals.clear();
  // Takes the saved order but drops duplicates and creatures that aren't owned; the second loop
  // appends owned ones missing from the save. Saved C, A, X with A, B, C owned gives C, A, B.
  for (AnimalTypes type : SavedDataHelper::GetFromJson<std::vector<AnimalTypes>>(TURNS_KEY))
    if (Contains(owned, type) && !Contains(availableAnimals, type)) availableAnimals.push_back(type);
  for (AnimalTypes type : owned)
    if (!Contains(availableAnimals, type)) availableAnimals.push_back(type);
}

bool AnimalBalancer::HasRoomForMore() const { return AnimalCountInRoom() < Limit(); }
bool AnimalBalancer::IsAnimalInRoom(AnimalTypes type) const { return Contains(animalsInRoom, type); }

void AnimalBalancer::TryToAddToRoomAnimals(AnimalTypes type) {
  // Doesn't look at the limit, so the room can become fuller than it admits.
  if (!IsAnimalInRoom(type)) animalsInRoom.push_back(type);
}

void AnimalBalancer::AddNewAvailableAnimal(AnimalTypes type) {
  MoveToEnd(type);
  SaveTurns();
  TryToAddToRoomAnimals(type);
}

bool AnimalBalancer::AnimalIsBusyInSpecificRoom(AnimalTypes type, RoomID room) {
  BedData* seats = nullptr;
  BedType bed{};
  // A `Shell` bed counts for the second room, and any other bed for rooms that aren't the second.
  if (BedDataManager::Instance().IsAnimalSleepingAnywhere(type, seats, bed) && (bed == BedType::Shell) == (room == RoomID::Second)) return true;
  const PlayerDataManager& player = PlayerDataManager::Instance();
  // More time left than a wash takes means that the clock was set back since.
  const double timeLeft = (player.WashingMachineEndTime.Get() - DateTime::Now()).TotalSeconds();
  // Washing counts for the second room only. With a duration of 60 seconds, 40 left means busy,
  // while 0 or 90 doesn't.
  return room == RoomID::Second && player.WashingAnimal == type && timeLeft > 0 && timeLeft <= player.WashingDuration;
}

void AnimalBalancer::WakeOrUnwash(AnimalTypes type) {
  if (BedDataManager::Instance().TryWakeAnimal(type)) return;
  PlayerDataManager& player = PlayerDataManager::Instance();
  const DateTime now = DateTime::Now();
  // Ending the wash now leaves no time on the clock, so the creature stops counting as busy.
  if (player.WashingAnimal == type && player.WashingMachineEndTime.Get() > now) player.WashingMachineEndTime = now;
}

// ---- Whose turn it is ----

void AnimalBalancer::MoveToEnd(AnimalTypes type) {
  // Also adds a creature that wasn't listed; either way it is there just once.
  std::erase(availableAnimals, type);
  availableAnimals.push_back(type);
}

void AnimalBalancer::SaveTurns() const { SavedDataHelper::SetAsJson(TURNS_KEY, availableAnimals); }

void AnimalBalancer::UpdateAnimalUse(AnimalTypes type) {
  // Unlike `MoveToEnd`, this doesn't add a creature that isn't owned, and it spares a save when
  // the order wouldn't change.
  if (!Contains(availableAnimals, type) || availableAnimals.back() == type) return;
  MoveToEnd(type);
  SaveTurns();
}

AnimalTypes AnimalBalancer::FindAvailableAnimalNotInRoom() const {
  for (AnimalTypes type : availableAnimals)
    if (!IsAnimalInRoom(type) && !IsBusy(type)) return type;
  return AnimalTypes::None;
}

std::vector<AnimalTypes> AnimalBalancer::GetSortedByUsageAnimalsInRoom() const {
  std::vector<AnimalTypes> sorted;
  // Goes through the turns rather than the room list, because only the former is in order of use.
  std::ranges::copy_if(availableAnimals, std::back_inserter(sorted), [this](AnimalTypes type) { return IsAnimalInRoom(type); });
  return sorted;
}

/// Rather one whom the player doesn't see than the first in turn.
bool AnimalBalancer::TryReplaceRarelyUsedAnimal(AnimalTypes type, AnimalTypes& replaced) {
  replaced = AnimalTypes::None;
  // With a free place nobody has to go, and the caller just adds the newcomer.
  if (HasRoomForMore() || !Roster()) return false;
  for (AnimalTypes candidate : GetSortedByUsageAnimalsInRoom()) {
    const AnimalBehaviour* adult = candidate == type ? nullptr : Roster()->FindAnimalByType(candidate);
    if (!adult || !adult->CanBeTeleported()) continue;
    const bool isSeen = Room::ObjIsInCameraArea(adult->Object());
    // The first who can leave is kept as a fallback, and the first unseen one overrides it and
    // ends the search. If A and B are seen and C isn't, C goes; if all three are seen, A does.
    if (replaced == AnimalTypes::None || !isSeen) replaced = candidate;
    if (!isSeen) break;
  }
  if (replaced == AnimalTypes::None) return false;
  Replace(replaced, type);
  return true;
}

bool AnimalBalancer::ReplaceSpecificAnimal(AnimalTypes type, AnimalTypes replaced) {
  if (HasRoomForMore() || !IsAnimalInRoom(replaced)) return false;
  Replace(replaced, type);
  return true;
}

/// Who leaves waits behind all who were away already.
void AnimalBalancer::Replace(AnimalTypes old, AnimalTypes type) {
  // Must come first, because the search below relies on `old` no longer being in the room and
  // `type` being there.
  std::replace(animalsInRoom.begin(), animalsInRoom.end(), old, type);
  MoveToEnd(type);
  std::erase(availableAnimals, old);
  // Inserted before the first creature that is in the room. If D, E are away and A, B, C are here,
  // E replacing A turns D, E, A, B, C into D, A, B, C, E.
  availableAnimals.insert(std::ranges::find_if(availableAnimals, [this](AnimalTypes other) { return IsAnimalInRoom(other); }), old);
  SaveTurns();
}

// ---- The room's start ----

void AnimalBalancer::FirstTimeAnimalsInit() {
  LoadAvailableAnimals();
  // Filling the room only adds, so those of the last room have to go first.
  ClearAnimalsInRoom();
  SetAnimalsInRoom();
}

std::vector<AnimalTypes> AnimalBalancer::WhoComes(std::vector<AnimalTypes> free, int places, bool withOthers) {
  const int surplus = int(free.size()) - places;
  if (surplus <= 0) return free;
  const int others = withOthers ? std::min(places / OTHERS_SHARE, surplus) : 0;
  // The longest away are rotated to the end, out of reach of the erase. With creatures 0 to 9 for
  // 6 places, the surplus is 4 and 2 are others: the rotation gives 2 to 9, 0, 1, and erasing four
  // leaves 6, 7, 8, 9, 0, 1. Without others, 4 to 9 remain.
  std::rotate(free.begin(), free.begin() + others, free.end());
  free.erase(free.begin(), free.begin() + surplus);
  return free;
}

/// Busy ones are here whatever the limits. There is always a place for one to play with, such as who was carried through the door.
void AnimalBalancer::SetAnimalsInRoom() {
  std::vector<AnimalTypes> free;
  for (AnimalTypes type : availableAnimals) {
    if (AnimalIsBusyInSpecificRoom(type, CurrentRoom())) TryToAddToRoomAnimals(type);
    else if (!IsAnimalInRoom(type) && !IsBusy(type)) free.push_back(type);
  }
  // With a limit of 6 and 7 busy ones the difference is -1, and still one free creature may come.
  const int places = std::max(Limit() - AnimalCountInRoom(), 1);
  // The exchange uses up the wish for others, so it holds for one room until `LetOthersCome` is
  // called again.
  for (AnimalTypes type : WhoComes(std::move(free), places, std::exchange(othersCome, false))) TryToAddToRoomAnimals(type);
  // Puts everyone here behind everyone away, which `Replace` counts on when it looks for where to
  // insert.
  for (AnimalTypes type : animalsInRoom) MoveToEnd(type);
  SaveTurns();
}

void AnimalBalancer::OnMovedToNewRoom() {
  AnimalDataManager& records = AnimalDataManager::Instance();
  const TempDataManager& visit = TempDataManager::Instance();
  const SceneObject* door = Room::current ? Room::current->Door() : nullptr;
  if (door && visit.UsedAnimalToMoveBetweenRooms && visit.SelectedAnimalForMovingBetweenRooms != AnimalTypes::None)
    records.SaveAnimalPosition(visit.SelectedAnimalForMovingBetweenRooms, {door->Position().x, 0, 0});
  for (AnimalTypes type : animalsInRoom) records.SetAnimalRoomID(type, CurrentRoom());
}

void AnimalBalancer::SpawnRoomAnimals() {
  if (!Room::current || !Roster()) return;
  const Vec2 bounds = Room::WalkBounds();
  constexpr int FIRST = int(std::size(FIRST_PLACES));
  const int others = std::max(1, AnimalCountInRoom() - FIRST);
  int placed = 0;
  // A copy, so that the loop doesn't depend on the list staying unchanged while creatures are
  // spawned.
  for (AnimalTypes type : std::vector(animalsInRoom)) {
    // Each gets the middle of an equal slice. With 8 creatures, 4 have fixed places and the others
    // get 0.125, 0.375, 0.625 and 0.875 of the way; between bounds of -16 and 16 that is -12, -4,
    // 4 and 12.
    const float share = (float(placed - FIRST) + 0.5f) / float(others);          // the rest is spread evenly
    const float x = placed < FIRST ? FIRST_PLACES[placed]
                                   : std::lerp(bounds.x, bounds.y, std::min(share, 1.0f));
    // Only a successful spawn uses up a place; otherwise the next creature gets it.
    if (Roster()->SpawnExistingAnimal(type, Room::OnFloor(x, Random::Range(-4.0f, -3.0f)))) ++placed;
  }
}

void AnimalBalancer::SetAnimalsToNotBeUnloaded() {
  if (!Roster()) return;
  for (AnimalTypes type : animalsInRoom) Roster()->SetAnimalToKeepLoaded(type);
}
