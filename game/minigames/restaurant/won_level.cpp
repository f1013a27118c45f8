/*
 * Writes a won level into the player's saved progress and works out what it brings: a star with
 * coins, the master chef's clothes once everything is won, and the birthday cake. The saved count
 * is raised first, because the check for all restaurants reads the same data. The result tells the
 * caller what is new.
 */
#include "game/minigames/restaurant/won_level.h"
#include "game/creatures/skins/cloth_data.h"
#include "game/frame/progress/gifts_data_manager.h"
#include "game/frame/progress/player_data_manager.h"
#include "game/frame/progress/rewards_data.h"
#include "game/frame/progress/temp_data_manager.h"
#include "game/frame/ui/notification_initializer.h"
#include "game/minigames/restaurant/food_data.h"

namespace {

TableAsset<RestaurantData> Load(RestaurantType type) { return TableAsset<RestaurantData>("Food/Restaurants/" + EnumName(type)); }

/// The saved count of a recipe is one more than its won levels.
bool AreAllWon() {
  // A restaurant never saved, or a list too short for a recipe, counts as not won. A recipe with
  // three levels is done when its count is 4.
  const auto& saved = PlayerDataManager::Instance().RestaurantLevelsData();
  for (RestaurantType type : EnumValues<RestaurantType>()) {
    const auto found = saved.find(type);
    const TableAsset<RestaurantData> restaurant = Load(type);
    for (size_t i = 0; i < restaurant->levels.size(); ++i)
      if (found == saved.end() || i >= found->second.FoodUnlockedLevels.size() ||
          found->second.FoodUnlockedLevels[i] <= int(restaurant->levels[i].levels.size()))
        return false;
  }
  return true;
}

void UnlockMasterClothes() {
  auto unlock = [](ClothType type, const std::string& name) {
    PlayerDataManager::Instance().UnlockCloth(type, name);
    if (NotificationInitializer::instance) NotificationInitializer::instance->QueueRuntimeClothesNotification(name, type);
  };
  const TableAsset<ClothesManagerData> data("ClothesManagerData");
  // Two sets are unlocked: the master chef's own and that of the last restaurant in the list.
  for (const RestaurantClothesData* set : {data->masterChefItems.operator->(), data->restaurantsClothes.back().operator->()}) {
    for (const auto* clothes : {&set->chefClothes, &set->orderingAnimalClothes})
      for (const TableAsset<ClothData>& cloth : *clothes) unlock(cloth->Type(), cloth->Name());
    for (const ClothTypeName& cloth : set->bonusUnlockClothNames) unlock(cloth.type, cloth.name);
  }
}

}  // namespace

WonLevel WonLevel::Save(RestaurantType restaurant, FoodType food) {
  PlayerDataManager& player = PlayerDataManager::Instance();
  WonLevel won{.food = food};
  const TableAsset<RestaurantData> data = Load(restaurant);
  for (size_t i = 0; i < data->levels.size(); ++i) {
    if (data->levels[i].foodType != food) continue;
    player.ModifyAndSaveRestaurantData(restaurant, [&](RestaurantLevelPlayerData& saved) {
      // New entries start at 1, which stands for no level won yet.
      if (saved.FoodUnlockedLevels.size() <= i) saved.FoodUnlockedLevels.resize(i + 1, 1);
      // Compares the count before it is raised. With three levels, an old count of 3 earns the
      // last star and becomes 4; an old 4 is a replay and earns none.
      won.isStarNew = saved.FoodUnlockedLevels[i]++ <= int(data->levels[i].levels.size());
    });
  }
  // A replay brings neither coins nor clothes, though the cake below doesn't depend on a star.
  if (won.isStarNew) {
    const bool isMasterChef = AreAllWon();
    if (isMasterChef) UnlockMasterClothes();
    // Or-ed in, so a later win can't clear a flag that is still set.
    TempDataManager::Instance().IsMasterChefNew |= isMasterChef;
    const TableAsset<RewardsData> rewards = RewardsData::Load();
    // The master chef's bonus takes the place of the usual one; they aren't added up.
    GiftsDataManager::Instance().AddOrIncreaseCoinsGift(isMasterChef ? rewards->masterChefBonusCoins : rewards->foodLevelCompleteBonusCoins, false).SaveGifts();
  }
  if (!player.IsBirthdayCakeUnlocked()) {
    player.SetIsBirthdayCakeUnlocked(true);
    // Read back after setting, so the cake is reported as new only if the unlock took hold.
    won.isCakeNew = player.IsBirthdayCakeUnlocked();
  }
  return won;
}
