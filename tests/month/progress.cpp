/*
 * Gathers what the player owns from the separate places that keep it into one set of strings, each
 * beginning with its kind, so that two visits can be compared and counted by prefix. Read needs a
 * loaded room, as it asks that room's games manager which games can be played.
 */
#include "tests/month/progress.h"
#include "engine/base/text.h"
#include "engine/scene/authored.h"
#include "game/frame/progress/animal_data_manager.h"
#include "game/frame/progress/item_types.h"
#include "game/frame/progress/player_data_manager.h"
#include "game/frame/progress/rewards_data.h"
#include "game/rooms/games_manager.h"
#include "game/rooms/room_base.h"
#include "game/toys/items/items_display_base.h"
#include "sdk/save/saved_data_helper.h"

namespace {

// Each kind of toy has its own enum and its own way to form the key of its saved flag, so the
// caller passes that in.
template <DescribedEnum Item>
void AddToys(std::set<std::string>& things, const std::function<std::string(Item)>& key) {
  for (const Item item : EnumValues<Item>())
    if (SavedDataHelper::GetBool(key(item))) things.insert("toy " + EnumName(item));
}

}  // namespace

std::vector<TableAsset<AnimalSpawnData>> FriendsForCoins() {
  std::vector<TableAsset<AnimalSpawnData>> friends;
  for (AnimalTypes type : EnumValues<AnimalTypes>()) {
    if (type == AnimalTypes::None || AnimalDataManager::Instance().AnimalExists(type)) continue;
    TableAsset<AnimalSpawnData> row("AnimalSpawnData/" + EnumName(type));
    // A price of 0 means that coins don't buy this friend, which also keeps nextPrice at 0 for
    // "none is left".
    if (row->price > 0) friends.push_back(row);
  }
  std::ranges::sort(friends, {}, [](const auto& row) { return row->price; });
  return friends;
}

Progress Progress::Read() {
  const PlayerDataManager& player = PlayerDataManager::Instance();
  Progress now{.coins = player.Coins};
  if (const auto friends = FriendsForCoins(); !friends.empty()) now.nextPrice = friends.front()->price;

  std::set<std::string>& things = now.things;
  for (AnimalTypes type : AnimalDataManager::Instance().GetUnlockedAnimals()) things.insert("friend " + EnumName(type));
  using enum ItemsDisplayBase::UnlockedItemTypesKeys;
  AddToys<UnlockableItemType>(things, [](auto toy) { return ItemsDisplayBase::SaveKey(SortedItemUnlocked, int(toy)); });
  AddToys<SecondRoomUnlockableItemType>(things, [](auto toy) { return ItemsDisplayBase::SaveKey(MergeUnlockedItem, int(toy)); });
  AddToys<ToyUnlockedByAnimalType>(things, [](auto toy) { return EnumName(toy); });
  AddToys<SpecialUnlockableItems>(things, [](auto toy) { return EnumName(toy); });
  const GamesManager& games = *RoomBase::instance->gamesManager;
  for (const LockedGames& row : games.lockData)
    if (games.CanBePlayed(row.game)) things.insert("game " + EnumName(row.game));
  // The level stands for all trophies up to it: level 2 gives "trophy 1" and "trophy 2".
  for (int i = 1; i <= player.TrophieLevel; ++i) things.insert(Text("trophy ", i));
  int pack = 0;
  for (const ClothPackReward& clothes : RewardsData::Load()->mergeMinigameClothRewards)
    if (++pack; player.IsClothUnlocked(clothes.rewards[0].Type, clothes.rewards[0].Name)) things.insert(Text("clothes ", pack));
  return now;
}
