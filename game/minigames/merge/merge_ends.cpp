/*
 * Closes a level, won or lost, and leaves the scene. A win goes through SpawnGiftBox, which saves
 * through SetLevelAsComplete and lets the gift open the popup later. A loss goes through LoseLevel
 * to the offer to go on, and from there to ContinueLevel or the losing popup. The endings share
 * hasGameEnded, which ContinueLevel clears again, and lostAnimals, which keeps the merge levels of
 * the fallen until they are put back.
 */
#include <cmath>
#include "engine/scene/clock.h"
#include "game/frame/audio/minigame_sounds.h"
#include "game/frame/audio/music_controller.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/audio/ui_sounds.h"
#include "game/frame/progress/gifts_data_manager.h"
#include "game/frame/progress/merge_data_manager.h"
#include "game/frame/progress/player_data_manager.h"
#include "game/frame/progress/temp_data_manager.h"
#include "game/frame/scenes/scene_transition_controller.h"
#include "game/frame/ui/fade.h"
#include "game/creatures/skins/animal_skins_manager.h"
#include "game/minigames/merge/merge_game_controller.h"
#include "sdk/analytics/google_analytics.h"
#include "sdk/analytics/tracking_manager.h"
#include "sdk/save/saved_data_helper.h"

// A level is won with its last step: what it brings is saved at once, the gift box only shows it. It is lost when a creature
// falls; for coins all who fell come back.

namespace {
constexpr const char* MERGE_CATEGORY_KEY = "Merge-Game";
constexpr Rect ROOM_FOR_GUESTS{-5, -1.7f, 10, 5};      // units from the gift
}

// ---- Won ----

void MergeGameController::SpawnGiftBox() {
  platformsManager->StopCollapsingPlatforms();           // first, as the gift's may be one of them
  // The weights 4, 2 and 1 rank the wishes strictly: a falling platform with a creature and no
  // space scores 4, a steady empty one with space only 3.
  const auto fitness = [](const MergePlatform* one) { return 4 * one->IsAnimalSpawned() + 2 * !one->IsFalling() + one->HasFreeSpaceAround(); };
  // The result is dereferenced at once, so there must be at least one platform.
  MergePlatform* platform = *std::ranges::max_element(platformsManager->All(), {}, fitness);       // the first of the best
  platform->SpawnGift(giftboxPrefab, [this] { ShowEndGamePopup(true); });
  for (MergePlatform* one : platformsManager->All()) {   // where those who celebrate have clouds of their own
    const bool isFree = one->IsSteady() && one->State() == MergePlatform::PlatformState::Empty;
    if (isFree && ROOM_FOR_GUESTS.Contains((one->MovePosition() - platform->MovePosition()).XY())) one->StartCollapse();
  }
  // From now on FollowPlatforms frames this platform instead of the whole board.
  giftPlatform = platform;
  SetLevelAsComplete();
}

void MergeGameController::SetLevelAsComplete() {
  if (IsGameEndless()) return;
  if (IsTutorialEnabled()) mergeTutorialHints->SetActive(false);
  hasGameEnded = true;
  GetAndSaveHighscore();
  PlayerDataManager::Instance().SetIsBirthdayCakeUnlocked(true);
  // Capped at the number of levels, which is the value that starts endless mode. With 10 levels,
  // winning level 9 stores 10.
  MergeDataManager::Instance().SetMergeGameLevel(std::min(int(data->levelsData.size()), mergeLevel + 1));
  GiftsDataManager::Instance().AddOrIncreaseCoinsGift(rewardsData->mergeFinishBonusCoins, false).AddLevelItemGift(RoomID::Second, mergeLevel).SaveGifts();
  GiveClothReward();
}

/// The wardrobe shows them when it is next opened.
void MergeGameController::GiveClothReward() {
  // Levels past the end of the list bring no clothes.
  if (mergeLevel >= int(rewardsData->mergeMinigameClothRewards.size())) return;
  const ClothPackReward& pack = rewardsData->mergeMinigameClothRewards[size_t(mergeLevel)];
  for (const ClothReward& cloth : pack.rewards) PlayerDataManager::Instance().UnlockCloth(cloth.Type, cloth.Name);
  SavedDataHelper::SetAsJson(PlayerDataManager::GIFT_CLOTHES, pack);
}

void MergeGameController::ShowEndGamePopup(bool hasWon) {
  // One popup at a time: a later call is ignored while either is open.
  if (winPopup->Object()->IsActive() || losePopup->Object()->IsActive()) return;
  if (hasWon) SoundController::PlayMinigameSound(MinigameSounds::JumperWin);
  popupFriends->Choose(popupAnimal, hasWon ? neededToWin : AnimalTypes::None);
  popupFriends->Show(hasWon ? PopupAnimState::Win : PopupAnimState::Lose);
  PopupController& popup = hasWon ? *winPopup : *losePopup;
  popup.InitPopupData(GetRewardData());
  popup.Object()->SetActive(true);
}

// Each call also sends the coins and time to tracking, so it belongs once to each popup and is no
// plain getter.
RewardData MergeGameController::GetRewardData() {
  TrackingManager::TrackSceneCoinsAndTime("Merge", collectedCoins, float(Clock::UnscaledTime() - startTime));
  return {.score = int(currentStepsCount), .highscore = GetAndSaveHighscore(), .coinsCollected = collectedCoins};
}

// Writes only a higher score, so the several ways to an end may each call it.
int MergeGameController::GetAndSaveHighscore() {
  MergeDataManager& saved = MergeDataManager::Instance();
  if (int(currentStepsCount) > saved.MergesHighscore()) saved.SetMergesHighscore(int(currentStepsCount));
  return saved.MergesHighscore();
}

// ---- Lost ----

void MergeGameController::LoseLevel() {
  hasGameEnded = true;
  GetAndSaveHighscore();
  if (!IsGameEndless()) TrackProgress("Fail level");
  const AnimalTypes lost = data->animalsMergeOrder[size_t(*std::max_element(lostAnimals.begin(), lostAnimals.end()))];
  popupFriends->Choose(lost, lost);            // how it falls, and how it could be back
  // If the offer cannot be shown, the losing popup comes at once.
  if (watchAdPopup->TryShow()) popupFriends->Show(PopupAnimState::WatchAd);
  else ShowEndGamePopup(false);
  for (MergePlatform* one : platformsManager->All()) {
    if (!one->IsCollapsing()) continue;
    // Creatures on platforms that are still collapsing count as lost too, so they come back with
    // the rest. The erase comes first as a test: one already taken off the list is not added
    // twice.
    if (one->IsAnimalSpawned() && std::erase(platformsManager->platformsWithAnimals, one)) lostAnimals.push_back(one->Animal()->MergeLevel);
    one->DestroyPlatform(false);
  }
  platformsManager->ClearBlockedPlatforms();
}

void MergeGameController::ContinueLevel() {
  popupFriends->Show(PopupAnimState::Empty);
  // Must precede OnGameStateUpdate, which does nothing while the game counts as ended.
  hasGameEnded = false;
  // The exchange empties the list before the update below; otherwise TryAddLostAnimals would
  // report the same creatures lost again.
  for (int level : std::exchange(lostAnimals, {})) {
    MergePlatform* platform = platformsManager->FindOrSpawnNewPlatform([](const MergePlatform& one) { return one.HasEmptySpot(); }, false,
                                                                       MergePlatform::PlatformState::Empty);
    platformsManager->SpawnAnimalOnEmptyPlatform(platform, level);
  }
  // Set just for this one update, so that an egg spawned by UpdateGameState does not raise the
  // camera.
  hasContinued = true;
  OnGameStateUpdate();
  hasContinued = false;
}

// ---- Leaving ----

void MergeGameController::TrackProgress(const char* action) const {
  const float share = currentStepsCount / rules->TotalStepsCount();
  // Sent as a whole percentage: 7 of 20 steps give 35.
  GoogleAnalytics::TrackEvent(MERGE_CATEGORY_KEY, action, std::to_string(mergeLevel), int(std::nearbyint(share * 100)));
}

void MergeGameController::RestartLevel() { Leave(Scenes::MergeMinigame); }

void MergeGameController::OnHomeButtonClick() {
  if (!IsGameEndless()) TrackProgress("Exit level");
  ReturnToRoom();
}

void MergeGameController::ReturnToRoom() {
  GetAndSaveHighscore();
  Leave(TempDataManager::Instance().PreviousRoomScene());
}

void MergeGameController::Leave(Scenes scene) {
  if (Fade::instance) Fade::instance->InstantFade(false);
  SoundController::PlayUISound(UISounds::ButtonClick);
  // Makes TryEndLevel return early, so changes on the board no longer spawn anything while the
  // scene is being covered.
  hasGameEnded = true;
  SceneTransitionController::instance->CoverThen(this, [this, scene] {
    const int seconds = int(Clock::Time() - screenTime);
    GoogleAnalytics::TrackEvent(MERGE_CATEGORY_KEY, "End level " + std::to_string(mergeLevel), "0", seconds);
    SceneTransitionController::instance->StartSceneLoad(scene);
  });
  // A restart keeps the music running.
  if (scene != Scenes::MergeMinigame) MusicController::StopCurrentTrack();
}

// ---- For developers ----

void MergeGameController::DebugWinLevel() {
  if (hasGameEnded) return;
  // With a grown creature on the board the win takes its usual way through the gift; otherwise
  // progress is saved and the popup opened directly.
  if (std::ranges::any_of(platformsManager->platformsWithAnimals, &MergePlatform::HasAdultAnimal)) return SpawnGiftBox();
  SetLevelAsComplete();
  ShowEndGamePopup(true);
}
