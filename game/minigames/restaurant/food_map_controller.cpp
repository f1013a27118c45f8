/*
 * Runs the food map: a street of restaurants along which the chef walks, popups announce news and
 * eggs are unlocked. FirstFrame wires the restaurants, dresses and places the chef, and after a
 * delay hands over to CheckForNewUnlockedContent. That method shows one piece of news at a time
 * and is called again when the popup closes, until it reaches the sticker bar, the gift box and
 * the chef's walk. News travels in flags here and in TempDataManager, which are cleared as they
 * are read. Scrolling goes through MoveStreet, which remembers its target so that FitScreen can
 * restore the view.
 */
#include "game/minigames/restaurant/food_map_controller.h"
#include "engine/scene/authored.h"
#include "game/creatures/reward_eggs/collectable_sticker.h"
#include "game/frame/audio/animal_sounds.h"
#include "game/frame/audio/interaction_sounds.h"
#include "game/frame/audio/music_controller.h"
#include "game/frame/audio/ui_sounds.h"
#include "game/frame/input/aspect_ratio.h"
#include "game/frame/progress/animal_data_manager.h"
#include "game/frame/progress/player_data_manager.h"
#include "game/frame/progress/temp_data_manager.h"
#include "game/frame/scenes/scene_transition_controller.h"
#include "game/minigames/restaurant/won_level.h"
#include "sdk/analytics/google_analytics.h"

namespace {
constexpr const char* CHEF_SKIN = "FoodGameChef";
constexpr const char* CATEGORY = "Food-Game";
constexpr float OPENING_TIME = 0.8f;           // seconds until the whole street is seen
// A walk of 500 units takes 1 second; the camera covers 1000 units in 0.75 seconds.
constexpr float WALK_TIME = 0.002f, CAMERA_MOVE_TIME = 0.00075f;       // seconds for each canvas unit
constexpr float HURRY = 3;                     // times its usual steps: its feet keep up
constexpr float TO_STICKERS = 0.55f;           // of the camera's time
constexpr float MoveThreshold = 0.1f;
constexpr float STAR_TIME = 1.7f;              // seconds in which the last star of all lights up, before the popup covers it

// An animal without an entry counts as locked.
bool IsEggUnlocked(AnimalTypes type) {
  const auto& eggs = PlayerDataManager::Instance().EggRewardAnimalsData();
  const auto found = eggs.find(type);
  return found != eggs.end() && found->second.IsEggUnlocked;
}
}  // namespace

void FoodMapController::FirstFrame() {
  if (SceneTransitionController::instance) SceneTransitionController::instance->HideLoadingScreen(0, true);
  MusicController::StopCurrentTrack();         // a link may lead here from any game
  ambience.Start(SoundController::PlayAudioClip(ambientClip, {.loop = true, .evenDuringTransition = true}));
  eggRewardsData = EggRewardsData::Load();
  // Taken out as it is read, so that a later visit without a played level starts at the street's
  // end.
  const std::shared_ptr<const FoodLevelData> level = std::exchange(TempDataManager::Instance().PlayedFoodLevel, nullptr);
  bool isAllBeforeUnlocked = true;
  for (const Ref<RestaurantMapLevelsController>& restaurant : restaurants) {
    // Each restaurant learns whether all those before it are complete, so its own state is added
    // only afterwards. If the first is complete and the second isn't, the second still gets true
    // and the third false.
    restaurant->Init(*eggRewardsData, isAllBeforeUnlocked, homeButton->Position());
    isAllBeforeUnlocked &= restaurant->IsAllLevelsUnlocked();
    restaurant->OnPlay.Add(this, &FoodMapController::Leave);
    restaurant->OnBuyRecipe.Add(this, &FoodMapController::OnBuyRecipe);
    restaurant->giftBox->OnGiftBoxClick.Add(this, &FoodMapController::TryUnlockEggReward);
    restaurant->giftBox->OnHomeButtonReach.Add(this, &FoodMapController::PlayHomeButtonPopupAnim);
    if (level && restaurant->SectionOf(level->food->type)) played = restaurant;
  }
  PointToOpenRecipes();
  infoPopup->OnClose.Add(this, &FoodMapController::CheckForNewUnlockedContent);
  infoPopup->OnHomeButtonReach.Add(this, &FoodMapController::PlayHomeButtonPopupAnim);
  collectablesController->OnBarClickInFoodGame.Add(this, &FoodMapController::GoToLockedAnimalStickerHint);
  collectablesController->OnBarUpdate.Add(this, &FoodMapController::UpdateCollectablesController);
  // Needs the played restaurant found in the loop above. Its ScrollTo also sets the middle and
  // view width that FitScreen relies on, so it comes before the listener.
  DressChef();
  AspectRatioListener::OnAspectRatioChanged.Add(this, [this](float) { FitScreen(); });
  // Eggs unlocked on earlier visits get their stickers at once, without animation; a box opened
  // during this visit brings its own later.
  for (const LockedEggRewardAnimal& row : eggRewardsData->lockedAnimals)
    if (IsEggUnlocked(row.animalType)) SpawnStickers(row.animalType, {}, false);
  CallLater(OPENING_TIME, [this] { InitDataWithAnimations(); });
}

/// Whichever way the player leaves, the chef's clothes stay here.
void FoodMapController::Destroyed() {
  ambience.Stop();
  AnimalSkinsManager::Instance().RemoveCustomSkinFromCache(chefType);
  TempDataManager::Instance().CurrentChefClothes = ChefClothes::None;
}

// ---- The chef ----

/// Stands at the door of the kitchen from which the player comes, or at the street's end.
void FoodMapController::DressChef() {
  AnimalSkinsManager& skins = AnimalSkinsManager::Instance();
  skins.TrySetDataAsset(clothController->data->animalSpineData);
  skins.SetCustomSkin(chefType, *skeleton, CHEF_SKIN);
  if (auto skin = skins.GetCustomSkin(chefType))
    for (const TableAsset<ClothData>& cloth : clothController->MasterChefItems().chefClothes) clothController->AddClothToCustomSkin(*skin, *cloth);
  TempDataManager::Instance().CurrentChefClothes = ChefClothes::MasterChef;
  // Spine slots keep their old attachments when a skin changes; resetting them lets the new
  // clothes appear.
  skeleton->Pose().SetSlotsToSetup();
  chef = std::make_shared<SpineAnimationsController>(skeleton.Get());
  chef->PlayAnimation(played ? animations->idle : animations->airplane, true);
  skeleton->SetPosition(played ? played->animalPlace->Position() : finish->Position());
  // Zero seconds makes the street jump there instead of sliding.
  ScrollTo(played ? *ChefsRestaurant().Object() : *finish->Object(), 0, Ease::Linear);
}

/// False: it is there.
bool FoodMapController::WalkAnimal(const Vec3& place) {
  // The target is converted to the space of the skeleton's parent, because the tween moves the
  // local position. Depth is left out of the comparison and kept as it is.
  const Vec3 target = skeleton->Object()->Parent()->ToLocal(place), here = skeleton->Object()->LocalPosition();
  if (Vec2(target.x - here.x, target.y - here.y).Length() < MoveThreshold) return false;
  // Ends a walk that is still in its opening cheer; a tween already under way is cancelled later,
  // in WalkAnimation.
  walk.Stop();
  walk = StartRoutine(WalkAnimation({target.x, target.y, here.z}));
  return true;
}

Routine FoodMapController::WalkAnimation(Vec3 target) {
  PlayHappyAnimation(true);
  // Half of the cheer is seen before the chef sets off.
  co_await Seconds(skeleton->Animations().Current(0).Duration() / 2);
  SceneObject* object = skeleton->Object();
  // Read after the wait, since an earlier tween may have moved the chef in the meantime.
  const Vec3 here = object->LocalPosition();
  const Direction direction = target.x > here.x ? Direction::Right : Direction::Left;
  chef->PlayAnimation(animations->walkDirectional.GetDirectionAnimation(direction), true).SetTimeScale(HURRY);
  Tweens::Cancel(object);
  Tweens::MoveLocal(object, target, (target - here).Length() * WALK_TIME).SetEase(Ease::InOutSine).OnComplete([this] {
    if (IsAllLevelsUnlocked()) PlayHappyAnimation(true);
    else chef->PlayAnimation(animations->idle, true);
  });
}

void FoodMapController::PlayHappyAnimation(bool looping) {
  SoundController::PlayAnimalSound(AnimalSounds::AnimalYaaYY, {.evenDuringTransition = true});
  chef->PlayAnimation(animations->airplane, looping);
  // A single cheer is followed by idle, so the chef doesn't stop in its last pose.
  if (!looping) chef->AddToPlaySequence(animations->idle, true);
}

// ---- What is new ----

bool FoodMapController::IsAllLevelsUnlocked() const {
  return std::ranges::all_of(restaurants, [](const auto& restaurant) { return restaurant->IsAllLevelsUnlocked(); });
}

/// Whoever rests is shown a recipe that still wants stars, if one is in view.
void FoodMapController::PointToOpenRecipes() {
  for (const Ref<RestaurantMapLevelsController>& restaurant : restaurants)
    for (const Ref<FoodMapLevelsController>& recipe : restaurant->foodLevelSections)
      if (!recipe->IsAllLevelsUnlocked()) hint->targets.push_back(recipe->Object());
}

void FoodMapController::InitDataWithAnimations() {
  // Comes before the check for news, because ShowWonLevel sets the cake flag which that check
  // reads.
  if (const std::shared_ptr<const WonLevel> won = std::exchange(TempDataManager::Instance().WonFoodLevel, nullptr)) ShowWonLevel(*won);
  // The flag is only looked at here; CheckForNewUnlockedContent clears it when the popup is shown.
  if (TempDataManager::Instance().IsMasterChefNew) CallLater(STAR_TIME, [this] { CheckForNewUnlockedContent(); });
  else CheckForNewUnlockedContent();
}

void FoodMapController::ShowWonLevel(const WonLevel& won) {
  if (won.isStarNew) {
    for (const Ref<RestaurantMapLevelsController>& restaurant : restaurants)
      if (FoodMapLevelsController* section = restaurant->SectionOf(won.food)) section->LightNewestStar();
    PlayHappyAnimation(false);
    for (const Ref<GreetingCreature>& one : friends) one->CheerFor(*skeleton->Object());
  }
  // A new star is celebrated at once, while a new cake only sets a flag and waits its turn among
  // the popups.
  if (!won.isCakeNew) return;
  isCakePopupEnabled = true;
  GoogleAnalytics::TrackEvent(CATEGORY, "Unlock Birthday Cake", EnumName(won.food));
}

void FoodMapController::ShowUnlockPopup(const std::string& label, const PictureAsset& icon, float scale, bool fliesHome) {
  infoPopup->SetTitle(label);
  infoPopup->SetImage(icon, scale);
  if (fliesHome) infoPopup->SetIconFlyOutTarget(homeButton->Position());
  infoPopup->Show();
  SoundController::PlayAnimalSound(AnimalSounds::AnimalBirthday, {.evenDuringTransition = true});
}

void FoodMapController::OnBuyRecipe(const FoodLevelsAndPrice& recipe) {
  GoogleAnalytics::TrackEvent(CATEGORY, "Unlock recipe", EnumName(recipe.foodType));
  ShowUnlockPopup("New recipe!", recipe.image, 1.3f, false);
}

/// One after the other: each popup's end asks again.
void FoodMapController::CheckForNewUnlockedContent() {
  // News that arrives while a popup is open keeps its flag, and the popup's OnClose brings it up.
  if (infoPopup->Object()->IsActive()) return;
  // Each flag is cleared before its popup is shown, otherwise closing the popup would show it
  // again. With a new cake and a new egg, the first call shows the cake, the second the egg, and
  // the third opens the gift box.
  if (std::exchange(TempDataManager::Instance().IsMasterChefNew, false)) {
    const auto& clothes = clothController->MasterChefItems().chefClothes;
    return ShowUnlockPopup("Master chef!", clothes.empty() ? PictureAsset() : clothes.front()->icon, 1, false);
  }
  if (std::exchange(isCakePopupEnabled, false)) return ShowUnlockPopup("Birthday cake!", cakeImage, 1.3f, true);
  if (std::exchange(isNewEggUnlocked, false)) {
    collectablesController->HideLockedEggHint();
    return ShowUnlockPopup("A new egg!", unlockGiftBox->EggImage(), 1.4f, false);
  }
  UpdateCollectablesController();
  // Reached only once the egg's popup has closed, as isNewEggUnlocked was set together with the
  // box. Clearing the pointer keeps the box from opening twice, and the return means that no walk
  // starts in this call.
  if (unlockGiftBox) {
    SpawnStickers(unlockGiftBox->LockedEggAnimal.animalType, unlockGiftBox->Position(), true);
    unlockGiftBox->PlayUnlockAnimation();
    SoundController::PlayInteractionSound(InteractionSounds::BoxOpen);
    unlockGiftBox = nullptr;
    return;
  }
  // A request to look for a certain animal's stickers is used up here and takes the place of the
  // chef's walk.
  const AnimalTypes asked = std::exchange(TempDataManager::Instance().SelectedLockedAnimalForHint, AnimalTypes::None);
  if (asked != AnimalTypes::None) return GoToLockedAnimalStickerHint(asked, true);
  const bool isAllWon = IsAllLevelsUnlocked();
  const SceneObject& place = isAllWon ? *finish->Object() : *ChefsRestaurant().animalPlace;
  // The camera follows only if the chef has to move; one already in place leaves the view alone.
  if (WalkAnimal(place.Position())) ScrollTo(isAllWon ? place : *ChefsRestaurant().Object(), CAMERA_MOVE_TIME, Ease::InOutQuart);
}

/// Brings something to the middle of the screen, as far as the street reaches. A restaurant just fits into a narrow one.
void FoodMapController::ScrollTo(const SceneObject& what, float secondsForUnit, Ease ease) {
  if (scrollRect->IsDragged()) return;            // the player looks around
  // Stored in the street's own coordinates, so it stays valid however far the street is scrolled.
  middle = scrollRect->content->Object()->ToLocal(Vec3(what.Find<UiRect>()->WorldBounds().Center())).x;
  MoveStreet(secondsForUnit, ease);
}

void FoodMapController::MoveStreet(float secondsForUnit, Ease ease) {
  UiRect* content = scrollRect->content.Get();
  const Vec2 from = content->AnchoredPosition();
  viewWidth = scrollRect->Find<UiRect>()->Width();
  // In a view of 1000 and a street of 3000, middle 1800 gives -1300, within -2000 to 0; middle 200
  // would give 300 and is held at 0. For a street narrower than the view, std::min keeps the lower
  // bound at 0, as std::clamp needs bounds in order.
  streetX = std::clamp(viewWidth / 2 - middle, std::min(0.0f, viewWidth - content->Width()), 0.0f);
  const float way = std::abs(streetX - from.x);
  // Stops the scroll view's own motion, which would otherwise work against the new position.
  scrollRect->Stop();
  if (way < MoveThreshold) return;
  Tweens::Cancel(content->Object());
  if (secondsForUnit > 0) content->MoveTo({streetX, from.y}, way * secondsForUnit).SetEase(ease);
  else content->SetAnchoredPosition({streetX, from.y});
}

/// What was in the middle of the screen stays there, or comes back to it: a very wide window shows the street to its end.
void FoodMapController::FitScreen() {
  const UiRect* content = scrollRect->content.Get();
  const float here = content->AnchoredPosition().x;
  // A street away from streetX with no tween running was moved by the player. During a tween the
  // difference is the camera's own, and the old middle still holds.
  const bool hasPlayerMovedIt = std::abs(here - streetX) > MoveThreshold && !Tweens::IsRunning(content->Object());
  // Uses the view width from before the change, which MoveStreet then replaces. At width 1000 and
  // position -700 the middle is 1200; at width 1400 a street of 3000 then goes to -500.
  if (hasPlayerMovedIt) middle = viewWidth / 2 - here;
  MoveStreet(0, Ease::Linear);
}

// ---- Eggs and their stickers ----

void FoodMapController::TryUnlockEggReward(AnimalTypes animal, EggGiftBox* box) {
  if (IsEggUnlocked(animal)) return;
  unlockGiftBox = box;
  // Recorded before the popup appears, so a player who leaves now finds the stickers through
  // FirstFrame next time. The box itself is kept until the popup has closed.
  PlayerDataManager::Instance().SetEggRewardAnimalUnlocked(animal);
  GoogleAnalytics::TrackEvent(CATEGORY, "Obtain egg", EnumName(animal));
  isNewEggUnlocked = true;
  CheckForNewUnlockedContent();
}

void FoodMapController::SpawnStickers(AnimalTypes animal, const Vec3& from, bool animate) {
  const LockedEggRewardAnimal* row = eggRewardsData->Find(animal);
  const Vec3 home = homeButton->Position();
  // An animal without a row in the egg data gets no stickers.
  if (row) collectablesController->SpawnClickableStickers(*eggRewardsData, *row, {from.x, from.y}, {home.x, home.y}, animate);
}

/// The bar counts the stickers of the first egg that still wants some. One that has all waits at home, as a bubble says.
/// With nothing left to do for eggs, another bubble leads to the next one.
void FoodMapController::UpdateCollectablesController() {
  bool isEggAtHome = false;
  const auto& clicked = collectablesController->ClickedStickerAnimal();
  for (const LockedEggRewardAnimal& row : eggRewardsData->lockedAnimals) {
    // Once a sticker has been clicked, only its animal can bring up the bubble for a finished egg.
    if ((clicked && clicked->animalType != row.animalType) || !IsEggUnlocked(row.animalType)) continue;
    if (PlayerDataManager::Instance().GetUnlockedStickersCount(row.animalType) < row.requiredStickersCount) continue;
    // An animal that exists already has no egg waiting any more.
    if (AnimalDataManager::Instance().AnimalExists(row.animalType)) continue;
    collectablesController->ShowUnlockedEggHint(row.animalEgg);
    isEggAtHome = true;
  }
  for (const LockedEggRewardAnimal& row : eggRewardsData->lockedAnimals) {
    if (!IsEggUnlocked(row.animalType)) continue;
    // With 5 stickers required, an egg that has 3 gets the bar and one that has 5 is passed over.
    if (PlayerDataManager::Instance().GetUnlockedStickersCount(row.animalType) >= row.requiredStickersCount) continue;
    // A bar that already shows this animal only gets a new count; otherwise it is set up for this
    // row.
    if (collectablesController->LockedAnimal() == row.animalType) collectablesController->ChangeBarCount();
    else collectablesController->Init(row);
    // One unfinished egg is enough: the bar stays, and no bubble for the next locked egg is shown.
    return;
  }
  if (collectablesController->DoesLockedEggExists()) collectablesController->HideStickerBar();
  if (!isEggAtHome) ShowNextEgg();
}

/// The one beside the chef is seen anyway.
void FoodMapController::ShowNextEgg() {
  if (!IsEggUnlocked(ChefsRestaurant().Data()->lockedAnimalType)) return;
  const float height = collectablesController->newEggHintButton->Position().y;
  for (const LockedEggRewardAnimal& row : eggRewardsData->lockedAnimals)
    if (!IsEggUnlocked(row.animalType)) return collectablesController->ShowLockedEggHint(row, 1, height);
}

void FoodMapController::GoToLockedAnimalStickerHint(AnimalTypes animal, bool animate) {
  // Without animation the time is 0 and the street jumps.
  const float seconds = animate ? CAMERA_MOVE_TIME * TO_STICKERS : 0;
  // The first sticker still active is preferred; failing that, the view goes to the gift box that
  // holds the animal's egg. With neither, nothing moves.
  for (const Ref<CollectableSticker>& sticker : collectablesController->ClickableStickers(animal))
    if (sticker->Object()->IsActive()) return ScrollTo(*sticker->Object(), seconds, Ease::OutQuad);
  for (const Ref<RestaurantMapLevelsController>& restaurant : restaurants)
    if (restaurant->Data()->lockedAnimalType == animal) return ScrollTo(*restaurant->giftBox->Object(), seconds, Ease::OutQuad);
}

void FoodMapController::PlayHomeButtonPopupAnim() {
  Tweens::Pulse(homeButton->Object(), 1.2f, 0.4f).SetEase(Ease::InBounce);
  SoundController::PlayAnimalSound(AnimalSounds::AnimalEggAppear);
}

// ---- Leaving ----

void FoodMapController::Leave(Scenes scene) {
  CancelCalls();                               // what is new and wasn't shown yet waits for the next visit
  // The scene is captured by value, because the callback may run after this method has returned.
  SceneTransitionController::instance->CoverThen(this, [scene] { SceneTransitionController::instance->StartSceneLoad(scene); });
}

void FoodMapController::OnHomeClick() {
  SoundController::PlayUISound(UISounds::ButtonClick);
  // Disabled at once, so a second click can't begin another departure.
  homeButton->SetInteractable(false);
  MusicController::StopCurrentTrack();
  Leave(TempDataManager::Instance().PreviousRoomScene());
}

// ---- For developers ----

void FoodMapController::DebugUnlockAll() {
  for (const Ref<RestaurantMapLevelsController>& restaurant : restaurants) restaurant->DebugUnlockAll();
}

void FoodMapController::DebugCompleteRecipe() {
  // Goes from the last restaurant to the first and stops after one incomplete one. Testing before
  // the decrement lets the unsigned index end at 0 without wrapping inside the loop: three
  // restaurants give 2, 1, 0.
  for (size_t i = restaurants.size(); i-- > 0;)
    if (!restaurants[i]->IsAllLevelsUnlocked()) return restaurants[i]->DebugCompleteRecipe();
}

REGISTER_COMPONENT(FoodMapController)
