#include "game/minigames/restaurant/restaurant_map_levels_controller.h"
#include "engine/scene/authored.h"
#include "engine/scene/tween.h"
#include "game/frame/audio/animal_sounds.h"
#include "game/frame/audio/interaction_sounds.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/audio/ui_sounds.h"
#include "game/frame/progress/player_data_manager.h"
#include "game/frame/progress/temp_data_manager.h"

// ---- A recipe ----

void FoodMapLevelsController::LoadData(std::shared_ptr<const RestaurantData> owner, size_t index, int unlockedLevels) {
  restaurant = std::move(owner);
  recipe = index;
  UnlockedLevels = unlockedLevels;
  icon->picture = Data().image;
  Tweens::Scale(playButton.Get(), 1.1f, 0.8f).SetThereAndBack();
  ShowPoints();
}

void FoodMapLevelsController::ShowPoints() {
  for (size_t i = 0; i < levelPoints.size(); ++i)
    if (int(i) + 1 < UnlockedLevels) levelPoints[i]->picture = litPoint;
}

bool FoodMapLevelsController::UnlockNextLevel() {
  const int won = UnlockedLevels++ - 1;
  if (won < 0 || won >= int(levelPoints.size())) return false;
  ShowPoints();
  SceneObject* point = levelPoints[size_t(won)]->Object();
  unlockParticlesPrefab.Instantiate(point->Parent(), point->Position());
  Tweens::Scale(point, 2.4f, 0.85f).SetEase(Ease::InOutQuart).SetThereAndBack(2);
  SoundController::PlayInteractionSound(InteractionSounds::GiftAppear, {.evenDuringTransition = true});
  return true;
}

void FoodMapLevelsController::UnlockAllLevels() {
  UnlockedLevels = std::max(UnlockedLevels, int(Data().levels.size()) + 1);
  ShowPoints();
}

/// The next level; of a complete recipe the last one again, for less.
void FoodMapLevelsController::TryPlay() {
  SoundController::PlayUISound(UISounds::ButtonClick);
  foodLevelsButton->SetInteractable(false);
  const int last = int(Data().levels.size()) - 1;
  TempDataManager& next = TempDataManager::Instance();
  next.SelectedFoodLevel = {restaurant, &Data().levels[size_t(std::clamp(UnlockedLevels - 1, 0, last))]};
  next.IsFoodLevelRewardsReduced = IsAllLevelsUnlocked();
  OnPlay.Raise();
}

// ---- A restaurant ----

void RestaurantMapLevelsController::Init(const EggRewardsData& eggs, const Vec3& homeButtonPosition) {
  const PlayerDataManager& player = PlayerDataManager::Instance();
  const auto saved = player.RestaurantLevelsData().find(data->type);
  for (size_t i = 0; i < std::min(data->levels.size(), foodLevelSections.size()); ++i) {
    const bool isKnown = saved != player.RestaurantLevelsData().end() && i < saved->second.FoodUnlockedLevels.size();
    foodLevelSections[i]->LoadData(data.Shared(), i, isKnown ? saved->second.FoodUnlockedLevels[i] : 1);
    foodLevelSections[i]->OnPlay.Add(this, [this] { OnPlay.Raise(scene); });
  }
  const auto egg = player.EggRewardAnimalsData().find(data->lockedAnimalType);
  const LockedEggRewardAnimal* row = eggs.Find(data->lockedAnimalType);
  if (!row || (egg != player.EggRewardAnimalsData().end() && egg->second.IsEggUnlocked)) giftBox->Object()->SetActive(false);
  else giftBox->Init(*row, homeButtonPosition);
}

bool RestaurantMapLevelsController::HasFoodType(FoodType type) const {
  return std::any_of(data->levels.begin(), data->levels.end(), [=](const FoodLevelsAndPrice& recipe) { return recipe.foodType == type; });
}

bool RestaurantMapLevelsController::IsAllLevelsUnlocked() const {
  return std::all_of(foodLevelSections.begin(), foodLevelSections.end(), [](const auto& section) { return section->IsAllLevelsUnlocked(); });
}

bool RestaurantMapLevelsController::TryUnlockNextLevel(FoodType type) {
  for (size_t i = 0; i < foodLevelSections.size(); ++i) {
    if (foodLevelSections[i]->Data().foodType != type) continue;
    const bool isLit = foodLevelSections[i]->UnlockNextLevel();
    Save(i);
    return isLit;
  }
  return false;
}

void RestaurantMapLevelsController::Save(size_t recipe) {
  PlayerDataManager::Instance().ModifyAndSaveRestaurantData(data->type, [&](RestaurantLevelPlayerData& saved) {
    if (saved.FoodUnlockedLevels.size() <= recipe) saved.FoodUnlockedLevels.resize(recipe + 1, 1);
    saved.FoodUnlockedLevels[recipe] = foodLevelSections[recipe]->UnlockedLevels;
  });
}

void RestaurantMapLevelsController::DebugUnlockAll() {
  SoundController::PlayAnimalSound(AnimalSounds::EggHatch);
  for (size_t i = 0; i < foodLevelSections.size(); ++i) {
    foodLevelSections[i]->UnlockAllLevels();
    Save(i);
  }
}

void RestaurantMapLevelsController::DebugCompleteRecipe() {
  for (size_t i = foodLevelSections.size(); i-- > 0;) {
    if (foodLevelSections[i]->IsAllLevelsUnlocked()) continue;
    foodLevelSections[i]->UnlockAllLevels();
    return Save(i);
  }
}

REGISTER_COMPONENT(FoodMapLevelsController, RestaurantMapLevelsController)
