/*
 * Fills one restaurant's part of the food map from its table and the player's saved progress. Init
 * makes a section for each recipe, hands it its count of unlocked levels, and sets up the buy
 * panel, the poster and the gift box. The count starts at 1, with no star lit, and is above the
 * number of levels once all are won; the stars, the level to play and completeness follow from it.
 * On play, the section leaves its level in TempDataManager, and OnPlay passes from the section to
 * the restaurant, which adds its scene.
 */
#include "game/minigames/restaurant/restaurant_map_levels_controller.h"
#include "engine/base/text.h"
#include "engine/scene/authored.h"
#include "engine/scene/tween.h"
#include "game/frame/audio/animal_sounds.h"
#include "game/frame/audio/interaction_sounds.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/audio/ui_sounds.h"
#include "game/frame/progress/player_data_manager.h"
#include "game/frame/progress/temp_data_manager.h"
#include "game/minigames/restaurant/won_level.h"

namespace {

constexpr int DEBUG_LEVELS = 4;                // the least count of a recipe that was completed at once
constexpr float JUMP = 1.15f, JUMP_TIME = 0.12f;
constexpr float OPENING = 1.2f, OPENING_TIME = 0.6f;   // a recipe that was completed at once

/// Side by side in a row: smaller ones, where there are too many for its width.
template <class T> std::vector<Ref<T>> FillRow(UiLayout& row, const Template& prefab, size_t count) {
  std::vector<Ref<T>> copies;
  while (copies.size() < count) copies.push_back(prefab.Instantiate<T>(row.Object()));
  UiRect* area = row.Find<UiRect>();
  // The whole row shrinks, not each copy: 800 units of content in a width of 600 give a scale of
  // 0.75. What fits keeps scale 1.
  row.Object()->SetLocalScale(std::min(1.0f, area->Width() / row.NaturalSize(area->Width()).x));
  area->LayoutNow();
  return copies;
}

}  // namespace

// ---- A recipe ----

void FoodMapLevelsController::LoadData(std::shared_ptr<const RestaurantData> owner, size_t index, int unlockedLevels, bool isNewestDark) {
  restaurant = std::move(owner);
  recipe = index;
  UnlockedLevels = unlockedLevels;
  levelPoints = FillRow<UiImage>(*points, pointPrefab, Data().levels.size());
  icon->picture = Data().image;
  txtPrice->SetText(std::to_string(Data().price));
  priceTag->SetActive(Data().price > 0);
  Tweens::Scale(playButton.Get(), 1.1f, 0.8f).SetThereAndBack();
  // The bool counts as 1: with 3 unlocked and the newest dark, ShowPoints(2) lights the first star
  // and leaves the second to LightNewestStar.
  ShowPoints(unlockedLevels - isNewestDark);
}

// A count of 3 lights points 0 and 1. It never darkens one, so a lower count than before changes
// nothing.
void FoodMapLevelsController::ShowPoints(int unlockedLevels) {
  for (size_t i = 0; i < levelPoints.size(); ++i)
    if (int(i) + 1 < unlockedLevels) levelPoints[i]->picture = litPoint;
}

void FoodMapLevelsController::LightNewestStar() {
  // A count of 3 means two stars, so the newest has index 1. A count of 1 has none, and a
  // developer's count can lie past the last point; both end here.
  const int newest = UnlockedLevels - 2;
  if (newest < 0 || newest >= int(levelPoints.size())) return;
  ShowPoints(UnlockedLevels);
  SceneObject* point = levelPoints[size_t(newest)]->Object();
  unlockParticlesPrefab.Instantiate(point->Parent(), point->Position());
  Tweens::Scale(point, 2.4f, 0.85f).SetEase(Ease::InOutQuart).SetThereAndBack(2);
  SoundController::PlayInteractionSound(InteractionSounds::GiftAppear, {.evenDuringTransition = true});
}

void FoodMapLevelsController::UnlockAllLevels() {
  // The count is never lowered: 5 levels give 6, while 2 levels give 4, from DEBUG_LEVELS.
  UnlockedLevels = std::max({UnlockedLevels, int(Data().levels.size()) + 1, DEBUG_LEVELS});
  ShowPoints(UnlockedLevels);
  unlockParticlesPrefab.Instantiate(Object(), Position());
  Tweens::Scale(Object(), OPENING, OPENING_TIME).SetThereAndBack(2);
}

/// The next level; of a complete recipe the last one again, for less.
void FoodMapLevelsController::TryPlay() {
  SoundController::PlayUISound(UISounds::ButtonClick);
  foodLevelsButton->SetInteractable(false);
  const int last = int(Data().levels.size()) - 1;
  TempDataManager& next = TempDataManager::Instance();
  // With 5 levels, a count of 1 picks index 0, and a count of 6 is clamped from 5 to 4. A recipe
  // needs at least one level, or the clamp has no valid range. The shared pointer goes along
  // because the raw one points into its data.
  next.SelectedFoodLevel = {restaurant, &Data().levels[size_t(std::clamp(UnlockedLevels - 1, 0, last))]};
  next.PlayedFoodLevel = next.SelectedFoodLevel;
  next.IsFoodLevelRewardsReduced = IsAllLevelsUnlocked();
  PlayerDataManager::Instance().FailedOrderList.clear();   // a link may have led away from a level that was to be tried again
  OnPlay.Raise();
}

// ---- What stands around ----

void PosterStandButton::OnPointerClick(const PointerEvent&) {
  SoundController::PlayUISound(UISounds::ButtonClick);
  std::vector<Ref<SceneObject>> all = foodMapLevels;
  all.push_back(buyRestaurantSign);
  for (const Ref<SceneObject>& one : all) Tweens::Pulse(one.Get(), JUMP, JUMP_TIME);
}

void RestaurantBuyPanel::SetPanelState(bool isAvailable) {
  txtPrice->Object()->SetActive(isAvailable);
  lockIcon->SetActive(!isAvailable);
}

// ---- A restaurant ----

void RestaurantMapLevelsController::PlaceSections() {
  foodLevelSections = FillRow<FoodMapLevelsController>(*recipes, sectionPrefab, data->levels.size());
  for (size_t i = 0; i < foodLevelSections.size(); ++i) {
    SceneObject* section = foodLevelSections[i]->Object();
    section->SetName(Text("Recipe", i));
    // Added to the poster's list and not replaced, so Init is to run once for a restaurant.
    poster->foodMapLevels.push_back(section);
  }
}

void RestaurantMapLevelsController::Init(const EggRewardsData& eggs, bool isPrevRestaurantCompleted, const Vec3& homeButtonPosition) {
  const PlayerDataManager& player = PlayerDataManager::Instance();
  const auto saved = player.RestaurantLevelsData().find(data->type);
  const std::shared_ptr<const WonLevel>& won = TempDataManager::Instance().WonFoodLevel;
  PlaceSections();
  for (size_t i = 0; i < foodLevelSections.size(); ++i) {
    // Saved counts go by the recipe's place in the table, and their list may be shorter than the
    // table: a recipe beyond its end starts at 1.
    const bool isKnown = saved != player.RestaurantLevelsData().end() && i < saved->second.FoodUnlockedLevels.size();
    foodLevelSections[i]->LoadData(data.Shared(), i, isKnown ? saved->second.FoodUnlockedLevels[i] : 1,
                                   won && won->isStarNew && won->food == data->levels[i].foodType);
    foodLevelSections[i]->OnPlay.Add(this, [this] { OnPlay.Raise(scene); });
  }
  buyPanel->SetPrice(std::to_string(data->price));
  buyPanel->SetPanelState(isPrevRestaurantCompleted);
  buyPanel->Object()->SetActive(false);
  ShowCakePosterStand(!player.IsBirthdayCakeUnlocked());
  const auto egg = player.EggRewardAnimalsData().find(data->lockedAnimalType);
  const LockedEggRewardAnimal* row = eggs.Find(data->lockedAnimalType);
  // The box goes where the table has no row for this animal, or where its egg is unlocked already.
  if (!row || (egg != player.EggRewardAnimalsData().end() && egg->second.IsEggUnlocked)) giftBox->Object()->SetActive(false);
  else giftBox->Init(*row, homeButtonPosition);
}

FoodMapLevelsController* RestaurantMapLevelsController::SectionOf(FoodType type) const {
  for (const Ref<FoodMapLevelsController>& section : foodLevelSections)
    if (section->Data().foodType == type) return section.Get();
  return nullptr;
}

bool RestaurantMapLevelsController::IsAllLevelsUnlocked() const {
  return std::ranges::all_of(foodLevelSections, [](const auto& section) { return section->IsAllLevelsUnlocked(); });
}

void RestaurantMapLevelsController::Save(size_t recipe) {
  PlayerDataManager::Instance().ModifyAndSaveRestaurantData(data->type, [&](RestaurantLevelPlayerData& saved) {
    // Recipes that are skipped over get 1, which is no star: saving recipe 2 over a list of one
    // entry makes it three long, with 1 for recipe 1.
    if (saved.FoodUnlockedLevels.size() <= recipe) saved.FoodUnlockedLevels.resize(recipe + 1, 1);
    saved.FoodUnlockedLevels[recipe] = foodLevelSections[recipe]->UnlockedLevels;
  });
}

// ---- For developers ----

void RestaurantMapLevelsController::Complete(size_t recipe) {
  foodLevelSections[recipe]->UnlockAllLevels();
  // Save copies the section's count, so the count has to be raised before.
  Save(recipe);
  OnBuyRecipe.Raise(foodLevelSections[recipe]->Data());
}

void RestaurantMapLevelsController::DebugUnlockAll() {
  SoundController::PlayAnimalSound(AnimalSounds::EggHatch);
  for (size_t i = 0; i < foodLevelSections.size(); ++i) Complete(i);
  giftBox->Unlock();
}

void RestaurantMapLevelsController::DebugCompleteRecipe() {
  SoundController::PlayAnimalSound(AnimalSounds::EggHatch);
  // From the last recipe back to the first, and one for each call. The test comes before the
  // subtraction, since a size_t can't go below 0.
  for (size_t i = foodLevelSections.size(); i-- > 0;)
    if (!foodLevelSections[i]->IsAllLevelsUnlocked()) return Complete(i);
}

REGISTER_COMPONENT(FoodMapLevelsController, PosterStandButton, RestaurantBuyPanel, RestaurantMapLevelsController)
