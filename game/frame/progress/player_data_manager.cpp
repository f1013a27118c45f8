/*
 * Holds the player's progress in memory and mirrors it to the save. The constructor loads the
 * Saved members, whose later changes go through assignment or Modify and are stored at once.
 * Picture and sticker locks and the matching creatures bypass memory: they are read from and
 * written to numbered keys directly. Restaurant and egg records lie in plain maps, stored as JSON
 * under one key for each type, so a change to one of them has to be followed by writing that
 * record.
 */
#include "game/frame/progress/player_data_manager.h"
#include "engine/base/find.h"
#include "game/frame/progress/animal_data_manager.h"
#include "game/frame/progress/egg_rewards_data.h"
#include "game/frame/util/extensions.h"

namespace {

constexpr int MOST = 999'999'999;                    // coins, and creatures ever made: a damaged count can't run over

// A type without names gives false. The lookup uses find because operator[] would insert an entry,
// which a const map forbids.
template <class Map, class Type>
bool HasName(const Map& map, Type type, const std::string& name) {
  auto found = map.find(type);
  return found != map.end() && Contains(found->second, name);
}

// A name that is already listed causes neither a change nor a write, so repeated unlocking adds no
// duplicates.
template <class Saved, class Type>
void UnlockName(Saved& saved, Type type, const std::string& name) {
  if (!HasName(saved.Get(), type, name)) saved.Modify([&](auto& all) { all[type].push_back(name); });
}

// For StickerLocks and 3 this gives "StickerLocks3". Renaming such an enumerator would cut players
// off from what they have saved.
std::string KeyOf(SavedDataKeys key, int index) { return EnumName(key) + std::to_string(index); }

}  // namespace

PlayerDataManager::~PlayerDataManager() = default;

PlayerDataManager::PlayerDataManager() {
  PortalState.Load();
  MinigameLevel.Load();
  // Their keys exist from now on, which the levels count on.
  PortalState = PortalState.Get();
  MinigameLevel = MinigameLevel.Get();
  LoadLastTime();

  // The five date values are not in this list. A new Saved member has to be added here or loaded
  // elsewhere, or it won't show what was saved.
  auto load = [](auto&... values) { (values.Load(), ...); };
  load(UnlockedJumperPlatformTypes, PortalMinigameLevel, JumperHighScore, AvailableStars, AvailableDrawingStars, SpawnedPortalLockedEgg,
       CollectedJumperPortalStar, CollectedBasketballPortalStar, TrophieLevel, PortalClosedTimes, Coins, unlockedKitchenFood,
       permanentRoomExtensions, animalClothes, unlockedClothes, animalAges, MatchingMachineActive, animalFacePaint, unlockedMakeUpTools,
       FailedFoodGameLevels, MatchingCount, GlobalAnimalId, WashingAnimal, WashingDuration, SmoothieMakerFillAmount, smoothieMakerColor,
       KitchenDoorState, CompletedTeleportingTutorial, IsMermaidBedOpened);
  // Has to follow the load above, which would overwrite the result: -5 becomes 0, and
  // 2,000,000,000 becomes 999,999,999.
  auto bound = [](auto& count) { count.SetUnsaved(std::clamp(count.Get(), 0, MOST)); };
  bound(Coins), bound(GlobalAnimalId);
  // It is saved only while it rests: whoever finds it moving finds it moved.
  if (KitchenDoorState == RoomDoorState::Unlocking) KitchenDoorState.SetUnsaved(RoomDoorState::UnlockedClosed);
  if (KitchenDoorState == RoomDoorState::Opening) KitchenDoorState.SetUnsaved(RoomDoorState::Open);
  isBirthdayCakeUnlocked = SavedDataHelper::GetBool(SavedDataKeys::BirthdayCake);
  for (RestaurantType type : EnumValues<RestaurantType>())
    restaurantLevels[type] = SavedDataHelper::GetFromJson<RestaurantLevelPlayerData>(GetRestaurantLevelDataKey(type));
  // Only creatures in the table get a record up front; EggRecord adds one for any other when it is
  // first changed.
  for (const LockedEggRewardAnimal& row : EggRewardsData::Load()->lockedAnimals)
    eggRewardAnimals[row.animalType] = SavedDataHelper::GetFromJson<EggRewardsPlayerData>(GetEggRewardAnimalDataKey(row.animalType));
}

Color PlayerDataManager::SmoothieMakerColor() const { return ToColor(smoothieMakerColor.Get()); }

// Stores the colour as text of the form RGBA(r, g, b, a), which SmoothieMakerColor turns back into
// a colour.
void PlayerDataManager::SetSmoothieMakerColor(const Color& color) {
  auto share = [](float channel) { return NumberText(channel, 3); };
  smoothieMakerColor = Text("RGBA(", share(color.r), ", ", share(color.g), ", ", share(color.b), ", ", share(color.a), ")");
}

// ---- By index, type or name ----

void PlayerDataManager::SetPictureLock(int index, bool isLocked) { SavedDataHelper::SetBool(KeyOf(Keys::PictureLocks, index), isLocked); }
// A missing key reads as true, so pictures, like the stickers below, start locked without anything
// having been written.
bool PlayerDataManager::GetPictureLock(int index) const { return SavedDataHelper::GetBool(KeyOf(Keys::PictureLocks, index), true); }
bool PlayerDataManager::IsStickerLocked(int index) const { return SavedDataHelper::GetBool(KeyOf(Keys::StickerLocks, index), true); }
void PlayerDataManager::UnlockSticker(int index) { SavedDataHelper::SetBool(KeyOf(Keys::StickerLocks, index), false); }

// The enum's number is saved, not its name, so renumbering AnimalTypes would turn saved creatures
// into others.
void PlayerDataManager::SetMatchingAnimalType(int matchingId, AnimalTypes type) {
  SavedData::SetInt(KeyOf(Keys::MatchingAnimalType, matchingId), int(type));
}
AnimalTypes PlayerDataManager::GetMatchingAnimalType(int matchingId) const {
  return AnimalTypes(SavedData::GetInt(KeyOf(Keys::MatchingAnimalType, matchingId)));
}

void PlayerDataManager::SetKitchenFoodLockStatus(const std::string& food, bool status) {
  unlockedKitchenFood.Modify([&](auto& all) { all[food] = status; });
}
bool PlayerDataManager::GetKitchenFoodLockStatus(const std::string& food) const { return FindOr(unlockedKitchenFood.Get(), food); }

// Replaces the room's earlier extension instead of adding to it.
void PlayerDataManager::AddRoomExtension(RoomID room, SerializableVector2 extension) {
  permanentRoomExtensions.Modify([&](auto& all) { all[int(room)] = extension; });
}
SerializableVector2 PlayerDataManager::GetRoomExtension(RoomID room) const { return FindOr(permanentRoomExtensions.Get(), int(room)); }

void PlayerDataManager::SetAnimalAge(AnimalTypes type, int age) {
  animalAges.Modify([&](auto& all) { all[type] = age; });
}
int PlayerDataManager::GetAnimalAge(AnimalTypes type) const { return FindOr(animalAges.Get(), type); }

// The constructor has written the key, so a new player's first bump goes from 0 to 1. Without the
// key the level would start at 0 instead.
void PlayerDataManager::BumpMinigameLevel() { MinigameLevel = SavedData::HasKey(EnumName(Keys::MinigameLevel)) ? MinigameLevel + 1 : 0; }

// ---- Clothes and make-up ----

void PlayerDataManager::SetAnimalClothing(AnimalTypes type, WornByType<ClothType> clothing) {
  // The whole outfit is replaced: to change one piece, pass the others along too, or they are
  // lost.
  animalClothes.Modify([&](auto& all) { all[type] = std::move(clothing); });
  SavedData::SaveSoon();
}
PlayerDataManager::WornByType<ClothType> PlayerDataManager::GetAnimalClothing(AnimalTypes type) const {
  return FindOr(animalClothes.Get(), type);
}
void PlayerDataManager::UnlockCloth(ClothType type, const std::string& name) { UnlockName(unlockedClothes, type, name); }
bool PlayerDataManager::IsClothUnlocked(ClothType type, const std::string& name) const { return HasName(unlockedClothes.Get(), type, name); }

void PlayerDataManager::SetAnimalFacePaint(AnimalTypes type, WornByType<MakeUpType> paint) {
  animalFacePaint.Modify([&](auto& all) { all[type] = std::move(paint); });
  SavedData::SaveSoon();
}
PlayerDataManager::WornByType<MakeUpType> PlayerDataManager::GetAnimalFacePaint(AnimalTypes type) const {
  return FindOr(animalFacePaint.Get(), type);
}
void PlayerDataManager::UnlockMakeUpTool(MakeUpType type, const std::string& name) { UnlockName(unlockedMakeUpTools, type, name); }
bool PlayerDataManager::IsMakeUpToolUnlocked(MakeUpType type, const std::string& name) const {
  return HasName(unlockedMakeUpTools.Get(), type, name);
}

// ---- Restaurants and creatures won by stickers ----

std::string PlayerDataManager::GetRestaurantLevelDataKey(RestaurantType type) { return EnumName(Keys::RestaurantLevelData) + EnumName(type); }
std::string PlayerDataManager::GetEggRewardAnimalDataKey(AnimalTypes type) { return EnumName(Keys::EggRewardAnimalData) + EnumName(type); }

bool PlayerDataManager::HasEverCooked() const {
  return FailedFoodGameLevels != 0 ||
         std::ranges::any_of(restaurantLevels, [](const auto& row) { return !row.second.FoodUnlockedLevels.empty(); });
}

// A type without a record gets an empty one. With an empty modifier nothing changes, but the
// record is still written.
void PlayerDataManager::ModifyAndSaveRestaurantData(RestaurantType type, const std::function<void(RestaurantLevelPlayerData&)>& modifier) {
  if (modifier) modifier(restaurantLevels[type]);
  SavedDataHelper::SetAsJson(GetRestaurantLevelDataKey(type), restaurantLevels[type]);
}

void PlayerDataManager::SaveEggRecord(AnimalTypes type) { SavedDataHelper::SetAsJson(GetEggRewardAnimalDataKey(type), EggRecord(type)); }

void PlayerDataManager::SetEggRewardAnimalUnlocked(AnimalTypes type) {
  EggRecord(type).IsEggUnlocked = true;
  SaveEggRecord(type);
}

void PlayerDataManager::SetEggRewardAnimalSpawned(AnimalTypes type) {
  EggRecord(type).IsEggSpawned = true;
  SaveEggRecord(type);
}

// The first call for a creature fixes the length of its list; later values of maxClickableStickers
// are ignored. With an empty list, index 2 and a maximum of 4, it becomes false, false, true,
// false. An index of 4 would mark nothing, though the record is saved all the same.
void PlayerDataManager::SetEggRewardsStickerUnlocked(AnimalTypes type, int index, int maxClickableStickers) {
  std::vector<bool>& stickers = EggRecord(type).CollectedStickers;
  if (stickers.empty()) stickers.assign(size_t(maxClickableStickers), false);
  if (index >= 0 && index < int(stickers.size())) stickers[size_t(index)] = true;
  SaveEggRecord(type);
}

bool PlayerDataManager::IsEggRewardsStickerUnlocked(AnimalTypes type, int index) const {
  // FindOr works on a const map and adds no record for a creature that is merely asked about.
  EggRewardsPlayerData record = FindOr(eggRewardAnimals, type);
  return index >= 0 && index < int(record.CollectedStickers.size()) && record.CollectedStickers[size_t(index)];
}

// Stickers count only once the egg is unlocked: with two of four collected the result is 2, but 0
// before that.
int PlayerDataManager::GetUnlockedStickersCount(AnimalTypes type) const {
  EggRewardsPlayerData record = FindOr(eggRewardAnimals, type);
  return record.IsEggUnlocked ? int(std::count(record.CollectedStickers.begin(), record.CollectedStickers.end(), true)) : 0;
}

// ---- Stars still to be found ----

int PlayerDataManager::GetTotalStarsCount() const {
  // Each portal star not yet collected adds 1 through its negated flag: 2 stars, 3 drawing stars
  // and one portal star left make 6.
  return int(AvailableStars.Get().size() + AvailableDrawingStars.Get().size()) + !CollectedJumperPortalStar + !CollectedBasketballPortalStar;
}

// Once the player has the BlackberrySheep this is false, however many stars are left.
bool PlayerDataManager::HasStars() const {
  return !AnimalDataManager::Instance().AnimalExists(AnimalTypes::BlackberrySheep) && GetTotalStarsCount() > 0;
}

// Counts games, not stars, so it ranges from 0 to 3: drawing adds 1 whether it has one star left
// or five.
int PlayerDataManager::MiniGamesWithStarsCount() const {
  return !CollectedBasketballPortalStar + !CollectedJumperPortalStar + HasDrawingMiniGameStars();
}

// True exactly when MiniGamesWithStarsCount gives 0; keep the two in step when another game gets
// stars.
bool PlayerDataManager::CollectedStarsInMiniGames() const {
  return CollectedJumperPortalStar && CollectedBasketballPortalStar && !HasDrawingMiniGameStars();
}

bool PlayerDataManager::SpawnStarInBasketball() const { return SpawnedPortalLockedEgg && !CollectedBasketballPortalStar; }

int PlayerDataManager::GetCurrentPresetJumperLevel(JumperPresetTypes preset) const {
  switch (preset) {
    case JumperPresetTypes::Portal: return PortalMinigameLevel;
    // While the portal is in SpawnStar, normal play also uses the portal's level: with levels 12
    // and 3 it gets 3, otherwise 12.
    case JumperPresetTypes::Normal: return PortalState == PortalStates::SpawnStar ? PortalMinigameLevel : MinigameLevel;
  }
  return 0;
}

// ---- For the developer's commands ----

void PlayerDataManager::ClearRestaurantsData() {
  for (auto& [type, record] : restaurantLevels) {
    record = {};
    // Only keys that exist are overwritten, so clearing leaves no new ones behind.
    if (SavedData::HasKey(GetRestaurantLevelDataKey(type))) SavedData::SetString(GetRestaurantLevelDataKey(type), "");
  }
}

void PlayerDataManager::ClearEggRewardsData() {
  // Goes through all creatures, not just the records in memory, to reach saved keys of those
  // outside the table as well. The contains check keeps operator[] from adding records.
  for (AnimalTypes type : EnumValues<AnimalTypes>()) {
    if (eggRewardAnimals.contains(type)) eggRewardAnimals[type] = {};
    if (SavedData::HasKey(GetEggRewardAnimalDataKey(type))) SavedData::SetString(GetEggRewardAnimalDataKey(type), "");
  }
}

void PlayerDataManager::ClearClothingData() {
  // Empties each outfit but keeps the creature's entry, so GetAnimalsClothing still lists it, with
  // nothing worn.
  animalClothes.Modify([](auto& all) { for (auto& [type, worn] : all) worn.clear(); });
  unlockedClothes.Clear();
}
void PlayerDataManager::ClearUnlockedMakeUpTools() { unlockedMakeUpTools.Clear(); }
void PlayerDataManager::ClearAnimalFacepaintData() { animalFacePaint.Clear(); }
