#include "game/minigames/restaurant/food_map_controller.h"
#include "engine/scene/authored.h"
#include "game/creatures/reward_eggs/collectable_sticker.h"
#include "game/frame/audio/animal_sounds.h"
#include "game/frame/audio/interaction_sounds.h"
#include "game/frame/audio/music_controller.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/audio/ui_sounds.h"
#include "game/frame/progress/animal_data_manager.h"
#include "game/frame/progress/gifts_data_manager.h"
#include "game/frame/progress/player_data_manager.h"
#include "game/frame/progress/temp_data_manager.h"
#include "game/frame/scenes/scene_transition_controller.h"
#include "sdk/analytics/google_analytics.h"

namespace {
constexpr const char* CHEF_SKIN = "FoodGameChef";
constexpr const char* CATEGORY = "Food-Game";
constexpr float WALK_SPEED = 900;              // canvas units a second
constexpr float MoveThreshold = 0.1f, SCROLL_TIME = 0.9f;

bool IsEggUnlocked(AnimalTypes type) {
  const auto& eggs = PlayerDataManager::Instance().EggRewardAnimalsData();
  const auto found = eggs.find(type);
  return found != eggs.end() && found->second.IsEggUnlocked;
}
}  // namespace

void FoodMapController::FirstFrame() {
  if (SceneTransitionController::instance) SceneTransitionController::instance->HideLoadingScreen(0, true);
  source = SoundController::PlayAudioClip(ambientClip, {.loop = true, .evenDuringTransition = true});
  eggRewardsData = EggRewardsData::Load();
  DressChef();
  for (const Ref<RestaurantMapLevelsController>& restaurant : restaurants) {
    restaurant->Init(*eggRewardsData, homeButton->Position());
    restaurant->OnPlay.Add(this, &FoodMapController::Leave);
    restaurant->giftBox->OnGiftBoxClick.Add(this, &FoodMapController::TryUnlockEggReward);
    restaurant->giftBox->OnHomeButtonReach.Add(this, &FoodMapController::LetHomeButtonJump);
  }
  infoPopup->OnClose.Add(this, &FoodMapController::CheckForNewUnlockedContent);
  infoPopup->OnHomeButtonReach.Add(this, &FoodMapController::LetHomeButtonJump);
  collectablesController->OnBarClickInFoodGame.Add(this, &FoodMapController::GoToLockedAnimalStickerHint);
  collectablesController->OnBarUpdate.Add(this, &FoodMapController::UpdateCollectablesController);
  for (const LockedEggRewardAnimal& row : eggRewardsData->lockedAnimals)
    if (IsEggUnlocked(row.animalType)) SpawnStickers(row.animalType, {}, false);
  ShowWonLevel();
  CheckForNewUnlockedContent();
}

void FoodMapController::Destroyed() {
  if (source) SoundController::StopAudioSource(source.Get());
}

// ---- The chef ----

void FoodMapController::DressChef() {
  AnimalSkinsManager& skins = AnimalSkinsManager::Instance();
  skins.TrySetDataAsset(clothController->data->animalSpineData);
  skins.SetCustomSkin(chefType, *skeleton, CHEF_SKIN);
  if (auto skin = skins.GetCustomSkin(chefType))
    for (const TableAsset<ClothData>& cloth : clothController->MasterChefItems().chefClothes) clothController->AddClothToCustomSkin(*skin, *cloth);
  TempDataManager::Instance().CurrentChefClothes = ChefClothes::MasterChef;
  skeleton->Pose().SetSlotsToSetup();
  skeleton->Animations().Set(0, "idle", true);
}

void FoodMapController::WalkAnimal(const UiRect& place) {
  SceneObject* chef = skeleton->Object();
  const Vec3 target = chef->Parent()->ToLocal(place.Position());
  const float distance = target.x - chef->LocalPosition().x;
  if (std::abs(distance) < MoveThreshold) return;
  skeleton->Animations().Set(0, distance > 0 ? "walkRight" : "walkLeft", true);
  Tweens::Cancel(chef);
  Tweens::MoveLocal(chef, {target.x, target.y, chef->LocalPosition().z}, std::abs(distance) / WALK_SPEED).SetEase(Ease::InOutSine).OnComplete([this] {
    skeleton->Animations().Set(0, IsAllLevelsUnlocked() ? "youWon" : "idle", true);
  });
}

// ---- What is new ----

bool FoodMapController::IsAllLevelsUnlocked() const {
  return std::all_of(restaurants.begin(), restaurants.end(), [](const auto& restaurant) { return restaurant->IsAllLevelsUnlocked(); });
}

/// The kitchen leaves the level selected only when it was won.
void FoodMapController::ShowWonLevel() {
  const std::shared_ptr<const FoodLevelData> won = std::exchange(TempDataManager::Instance().SelectedFoodLevel, nullptr);
  if (!won) return;
  for (const Ref<RestaurantMapLevelsController>& restaurant : restaurants) {
    if (!restaurant->HasFoodType(won->food->type)) continue;
    scrollRect->ScrollTo(restaurant->Find<UiRect>(), 0);
    if (!restaurant->TryUnlockNextLevel(won->food->type)) return;
    SoundController::PlayAnimalSound(AnimalSounds::AnimalYaaYY);
    const TableAsset<RewardsData> rewards = RewardsData::Load();
    const bool isMaster = IsAllLevelsUnlocked();
    if (isMaster) UnlockMasterChef();
    GiftsDataManager::Instance().AddOrIncreaseCoinsGift(isMaster ? rewards->masterChefBonusCoins : rewards->foodLevelCompleteBonusCoins, false).SaveGifts();
    return;
  }
}

void FoodMapController::UnlockMasterChef() {
  PlayerDataManager& player = PlayerDataManager::Instance();
  const RestaurantClothesData& master = clothController->MasterChefItems();
  const RestaurantClothesData& last = *clothController->data->restaurantsClothes[size_t(restaurants.back()->Data()->type)];
  for (const RestaurantClothesData* set : {&master, &last}) {
    for (const auto* clothes : {&set->chefClothes, &set->orderingAnimalClothes})
      for (const TableAsset<ClothData>& cloth : *clothes) player.UnlockCloth(cloth->Type(), cloth->Name());
    for (const ClothTypeName& cloth : set->bonusUnlockClothNames) player.UnlockCloth(cloth.type, cloth.name);
  }
  infoPopup->SetMessage("Master chef!");
  if (!master.chefClothes.empty()) infoPopup->SetImage(master.chefClothes.front()->icon, 1);
  infoPopup->Show();
}

void FoodMapController::CheckForNewUnlockedContent() {
  UpdateCollectablesController();
  if (unlockGiftBox) {
    SpawnStickers(unlockGiftBox->LockedEggAnimal.animalType, unlockGiftBox->Position(), true);
    unlockGiftBox->PlayUnlockAnimation();
    SoundController::PlayInteractionSound(InteractionSounds::BoxOpen);
    unlockGiftBox = nullptr;
    return;
  }
  const AnimalTypes asked = std::exchange(TempDataManager::Instance().SelectedLockedAnimalForHint, AnimalTypes::None);
  if (asked != AnimalTypes::None) return GoToLockedAnimalStickerHint(asked, true);
  if (IsAllLevelsUnlocked()) return WalkAnimal(*finish);
  for (const Ref<RestaurantMapLevelsController>& restaurant : restaurants)
    for (const Ref<FoodMapLevelsController>& section : restaurant->foodLevelSections)
      if (!section->IsAllLevelsUnlocked()) return WalkAnimal(*section->animalPlace->Find<UiRect>());
}

// ---- Eggs and their stickers ----

void FoodMapController::TryUnlockEggReward(AnimalTypes animal, EggGiftBox* box) {
  if (IsEggUnlocked(animal)) return;
  unlockGiftBox = box;
  PlayerDataManager::Instance().SetEggRewardAnimalUnlocked(animal);
  GoogleAnalytics::TrackEvent(CATEGORY, "Obtain egg", EnumName(animal));
  infoPopup->SetMessage("A new egg!");
  infoPopup->SetImage(box->EggImage(), 1.4f);
  infoPopup->Show();
  SoundController::PlayAnimalSound(AnimalSounds::AnimalBirthday, {.evenDuringTransition = true});
}

void FoodMapController::SpawnStickers(AnimalTypes animal, const Vec3& from, bool animate) {
  const LockedEggRewardAnimal* row = eggRewardsData->Find(animal);
  const Vec3 home = homeButton->Position();
  if (row) collectablesController->SpawnClickableStickers(*eggRewardsData, *row, {from.x, from.y}, {home.x, home.y}, animate);
}

/// The bar counts the stickers of the first egg that still wants some.
void FoodMapController::UpdateCollectablesController() {
  for (const LockedEggRewardAnimal& row : eggRewardsData->lockedAnimals) {
    if (!IsEggUnlocked(row.animalType)) continue;
    if (PlayerDataManager::Instance().GetUnlockedStickersCount(row.animalType) >= row.requiredStickersCount) continue;
    if (collectablesController->LockedAnimal() == row.animalType) collectablesController->ChangeBarCount();
    else collectablesController->Init(row);
    return;
  }
  if (collectablesController->LockedAnimal() != AnimalTypes::None) collectablesController->HideStickerBar();
}

void FoodMapController::GoToLockedAnimalStickerHint(AnimalTypes animal, bool animate) {
  const float seconds = animate ? SCROLL_TIME : 0;
  for (const Ref<CollectableSticker>& sticker : collectablesController->ClickableStickers(animal))
    if (sticker->Object()->IsActive()) return scrollRect->ScrollTo(sticker->Find<UiRect>(), seconds);
  for (const Ref<RestaurantMapLevelsController>& restaurant : restaurants)
    if (restaurant->Data()->lockedAnimalType == animal) return scrollRect->ScrollTo(restaurant->giftBox->Find<UiRect>(), seconds);
}

void FoodMapController::LetHomeButtonJump() {
  SceneObject* button = homeButton->Object();
  Tweens::Cancel(button);
  button->SetLocalScale(1);
  Tweens::Scale(button, 1.2f, 0.4f).SetEase(Ease::InBounce).SetThereAndBack(2);
  SoundController::PlayAnimalSound(AnimalSounds::AnimalEggAppear);
}

// ---- Leaving ----

void FoodMapController::Leave(Scenes scene) {
  SceneTransitionController::instance->CoverThen(this, [scene] { SceneTransitionController::instance->StartSceneLoad(scene); });
}

void FoodMapController::OnHomeClick() {
  SoundController::PlayUISound(UISounds::ButtonClick);
  homeButton->SetInteractable(false);
  AnimalSkinsManager::Instance().RemoveCustomSkinFromCache(chefType);
  TempDataManager::Instance().CurrentChefClothes = ChefClothes::None;
  if (MusicController::instance) MusicController::instance->StopCurrentTrack();
  Leave(TempDataManager::Instance().PreviousRoomScene());
}

// ---- For developers ----

void FoodMapController::DebugUnlockAll() {
  for (const Ref<RestaurantMapLevelsController>& restaurant : restaurants) restaurant->DebugUnlockAll();
}

void FoodMapController::DebugCompleteRecipe() {
  for (size_t i = restaurants.size(); i-- > 0;)
    if (!restaurants[i]->IsAllLevelsUnlocked()) return restaurants[i]->DebugCompleteRecipe();
}

REGISTER_COMPONENT(FoodMapController)
