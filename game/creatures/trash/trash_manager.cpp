/*
 * Keeps the trash of a room as two matching sets: the objects in the scene and the records in
 * listTrash, which are what is saved. New pieces go through CreateTrash, which adds both, while
 * Load rebuilds the objects from saved records. Each object carries a copy of its record, and a
 * tap brings that copy back to OnTrashTap, which pays, removes the record and saves. Load has to
 * come first, since it sets the key without which SaveTrash writes nothing.
 */
#include "game/creatures/trash/trash_manager.h"
#include "engine/base/log.h"
#include "engine/base/random.h"
#include "engine/base/text.h"
#include "engine/scene/authored.h"
#include "game/creatures/adult/animal_behaviour.h"
#include "game/frame/scenes/room.h"
#include "sdk/save/saved_data_helper.h"

namespace {

constexpr int TRASH_COIN_REWARD = 1;
constexpr float FRONT = -4, BACK = 1;                // depths where trash lies
constexpr float BEHIND_ANIMAL = 0.2f;
constexpr float WALL_DISTANCE = 1;
constexpr Vec2 PIECE{0.8f, 0.55f};                   // how far apart two pieces lie on the screen, so that each can be seen and tapped
constexpr int PLACES_TRIED = 10;

void AddCoins(int coins, const Vec3& from) {
  if (Room::current) Room::current->AddCoinsFromWorld(coins, from);
}

/// Inside some areas of the room things lie only within a range of heights, or not at all. False: not at all.
bool MoveToFreeFloor(Vec3& place, bool anywhereInArea) {
  const RestricedArea* area;
  if (!Room::IsInRestrictedArea(place, area)) return true;
  if (!area->spawnablesAllowed) return false;
  const Vec2 range = area->yRangeInArea;
  // New trash gets a random height within the area's range; saved trash keeps its own unless that
  // lies outside. Depth follows from height, so z is computed anew with y.
  if (anywhereInArea || place.y < range.x || place.y > range.y) {
    place.y = Random::Range(range.x, range.y);
    place.z = Room::GetZFromY(place.y);
  }
  return true;
}

}  // namespace

void TrashManager::Created() { instance = this; }

// ---- Pieces ----

const Template* TrashManager::FindTemplate(TrashType type) const {
  // The slash makes the whole file name count: without it Cup would also match a path that ends in
  // RedCup.
  for (const Template& candidate : trashTemplates)
    if (candidate.Path().ends_with("/" + EnumName(type))) return &candidate;
  return nullptr;
}

TrashBehaviour* TrashManager::CreateTrash(const Vec3& position, TrashType type) {
  TrashData record;
  record.UpdatePosition(position);
  record.type = int(type);
  record.coinAmount = TRASH_COIN_REWARD;
  TrashBehaviour* piece = CreateTrashObject(record);
  // Recorded only once the object exists, so that no record takes up room under maxTrash without a
  // piece to tap.
  if (piece) listTrash.list.push_back(record);
  return piece;
}

TrashBehaviour* TrashManager::CreateTrashObject(const TrashData& record) {
  const Template* model = FindTemplate(record.Type());
  if (!model) {
    LogError(Text("there is no trash of the type ", EnumName(record.Type())));
    return nullptr;
  }
  TrashBehaviour* piece = model->Instantiate<TrashBehaviour>(trashContainer.Get(), record.Position());
  if (!piece) return nullptr;
  piece->trashData = record;
  piece->OnTrashTaped.Add(this, &TrashManager::OnTrashTap);
  return piece;
}

void TrashManager::OnTrashTap(const TrashData& record, const Vec3& position) {
  AddCoins(record.coinAmount, position);
  // Found by comparing all fields, so the piece's copy and the list's record must stay equal:
  // whoever changes one has to change the other. Of two equal records either may go.
  auto found = std::find(listTrash.list.begin(), listTrash.list.end(), record);
  if (found != listTrash.list.end()) listTrash.list.erase(found);
  SaveTrash();
}

// ---- New trash ----

std::optional<TrashType> TrashManager::GetRandomTrashType() const {
  std::vector<TrashType> types;
  for (TrashType type : EnumValues<TrashType>())
    if (type != TrashType::Coin && FindTemplate(type)) types.push_back(type);
  return types.empty() ? std::nullopt : std::optional(Random::Pick(types));
}

/// Neither on another piece nor under a toy, where it could hardly be tapped. Creatures walk on.
bool TrashManager::IsFree(const Vec3& place) const {
  // Trash is skipped here because the list below tests it. There a place is taken only if both
  // distances are too small: 0.7 across and 0.5 up is taken, 0.7 across and 0.6 up is free.
  for (const Collider2D* shape : Physics2D::FindInBox(place.XY(), PIECE))
    if (!shape->FindInParents<AnimalBehaviour>() && !shape->FindInParents<TrashBehaviour>()) return false;
  return std::ranges::none_of(listTrash.list, [&place](const TrashData& piece) {
    return std::abs(piece.x - place.x) < PIECE.x && std::abs(piece.y - place.y) < PIECE.y;
  });
}

/// A little to the side where something lies already, else as far in front of it as it takes.
Vec3 TrashManager::BesideOthers(const Vec3& place) const {
  // Each row tries the place itself, then 0.8 and 1.6 to either side; the next row is 0.55 lower.
  // If nothing is free down to the front, the piece lies at the given place after all.
  for (float y = place.y; y >= Room::GetYFromZ(FRONT); y -= PIECE.y)
    for (float aside : {0.0f, PIECE.x, -PIECE.x, 2 * PIECE.x, -2 * PIECE.x}) {
      const Vec3 beside{place.x + aside, y, Room::GetZFromY(y)};
      if (IsFree(beside) && Room::IsInValidPosition(beside)) return beside;
    }
  return place;
}

void TrashManager::SpawnRandomTrash(int amount) {
  const Room* room = Room::current.Get();
  const Vec2 ends = room ? Vec2(-room->RoomWidthLeft, room->RoomWidthRight) : Room::WalkBounds();
  for (int i = 0; i < amount && CanAddTrash(); ++i) {
    const std::optional<TrashType> type = GetRandomTrashType();
    Vec3 place;
    bool isAllowed = false;
    for (int tried = 0; tried < PLACES_TRIED; ++tried) {
      place = Room::OnFloor(Random::Range(ends.x + WALL_DISTANCE, ends.y - WALL_DISTANCE), Random::Range(FRONT, BACK));
      isAllowed = MoveToFreeFloor(place, true);
      // An area that allows no trash ends the search, and this piece is left out. If all ten
      // places are taken, the last one is used nevertheless.
      if (!isAllowed || IsFree(place)) break;
    }
    if (type && isAllowed) CreateTrash(place, *type);
  }
  SaveTrash();
}

bool TrashManager::TryCreatePoopTrash(const Vec3& position, bool forcePoop) {
  const float z = std::clamp(position.z + BEHIND_ANIMAL, FRONT, BACK);
  if (!Room::IsInValidPosition(position)) return false;
  // Only the limit is waived for a forced poop; the creature must still stand in a valid position.
  if (!CanAddTrash() && !forcePoop) return false;
  const std::optional<TrashType> type = forcePoop ? TrashType::Poop : GetRandomTrashType();
  if (!type || !CreateTrash(BesideOthers(Room::OnFloor(position.x, z)), *type)) return false;
  SaveTrash();
  // False doesn't mean that nothing was dropped: a candy, for example, has been created and saved
  // by now.
  return type == TrashType::Poop;
}

TrashBehaviour* TrashManager::CreateCoinTrash(const Vec3& position) {
  TrashBehaviour* coin = CreateTrash(position, TrashType::Coin);
  SaveTrash();
  return coin;
}

// ---- Saved ----

void TrashManager::Load(const std::string& key) {
  trashLoadName = key;
  const TrashList saved = SavedDataHelper::GetFromJson<TrashList>(key);
  for (TrashData record : saved.list) {
    // Coins stay exactly where they were saved; other pieces are put on the floor anew and dropped
    // if their area allows none.
    if (record.Type() != TrashType::Coin) {
      Vec3 place = Room::OnFloor(record.x, record.z);
      if (!MoveToFreeFloor(place, false)) continue;
      record.UpdatePosition(place);
    }
    if (CreateTrashObject(record)) listTrash.list.push_back(record);
  }
  // Saves only if pieces were moved or dropped. The comparison counts on a list that was empty
  // before loading.
  if (listTrash.list != saved.list) SaveTrash();
}

void TrashManager::SaveTrash() const {
  if (!trashLoadName.empty()) SavedDataHelper::SetAsJson(trashLoadName, listTrash);
}

REGISTER_COMPONENT(TrashManager)
