/*
 * Carries a level from the gift or the fall to the next scene, with jumperState as the gate at
 * each stage. Failed turns GAMEPLAY into FAILED; after a delay ShowGameOverPopup shows the win,
 * offers to go on, or leaves it to GameLost. A paid offer leads through FindSafePlatform and
 * ResetToPlatform back to GAMEPLAY. OnDone can leave from any state but EXIT, and once the screen
 * is covered it settles the portal's level before it loads a scene.
 */
#include "engine/scene/clock.h"
#include "game/coins/coins_bar.h"
#include "game/creatures/skins/animal_skins_manager.h"
#include "game/frame/audio/interaction_sounds.h"
#include "game/frame/audio/minigame_sounds.h"
#include "game/frame/audio/music_controller.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/audio/ui_sounds.h"
#include "game/frame/progress/gifts_data_manager.h"
#include "game/frame/progress/player_data_manager.h"
#include "game/frame/progress/temp_data_manager.h"
#include "game/frame/scenes/scene_transition_controller.h"
#include "game/minigames/jumper/jumper_controller_v2.h"
#include "game/minigames/jumper/jumper_platform_v2.h"
#include "game/minigames/jumper/jumper_ui_controller.h"
#include "sdk/analytics/tracking_manager.h"
#include "sdk/save/saved_data.h"

// A level ends at the gift, or with a fall. After a fall the player may go on for coins, but not while the portal holds its
// egg or star.

namespace {
constexpr float GAME_OVER_TIME = 1;            // seconds until the popup
constexpr float RISES_FROM = 3;                // units below where it fell, once that was paid for
}  // namespace

// ---- What is won ----

void JumperControllerV2::AddCoin() {
  // Cut to a whole number once, so that the total and the bar grow by the same amount.
  const int value = int(rewardsData->jumperCoinsMultiplier);
  CoinsCollected += value;
  if (coinsBar) coinsBar->AddCoins(value, gameCamera->ToScreen(animal->Position()));
}

// The prize is recorded and a save asked for before the popup's delay starts, so leaving during
// the delay does not lose it. Failed(false) is the winning end.
void JumperControllerV2::TakeGift() {
  AddGift();
  SavedData::SaveSoon();
  uiController->SetGiftboxVisibility(false);
  SoundController::PlayInteractionSound(InteractionSounds::BoxOpen);
  Preset().prefabFXGiftBox.Instantiate(nullptr, animal->Position());
  Failed(false);
}

// The star is checked before the kind of jumper, so it can be won in either one. In the portal an
// egg moves the state on to the star, and the star to coins; with coins the gift itself adds
// nothing here. isGiftCollected is set first because LoadScene and the portal's level need it in
// each of these cases.
void JumperControllerV2::AddGift() {
  isGiftCollected = true;
  PlayerDataManager& player = PlayerDataManager::Instance();
  if (player.PortalState == PortalStates::SpawnStar) {
    player.CollectedJumperPortalStar = true;
    player.PortalState = PortalStates::SpawnCoins;
    return;
  }
  if (IsPortal() && player.PortalState == PortalStates::SpawnCoins) return;
  if (IsPortal() && player.PortalState == PortalStates::SpawnEgg) {
    player.PortalState = PortalStates::SpawnStar;
    return;
  }
  GiftsDataManager& gifts = GiftsDataManager::Instance();
  const int toys = TempDataManager::Instance().JumperToysCount;
  // No toy is left, so their box comes at once. The last ones may have come early: a friend that grows up in an empty room brings two.
  const bool isOnlyCoins = levelTopRow == LONG_LEVEL || (toys > 0 && gifts.LevelGiftIndex() >= toys);
  gifts.AddOrIncreaseCoinsGift(rewardsData->jumperFinishBonusCoins, isOnlyCoins).AddLevelItemGift(RoomID::Main, 0).SaveGifts();
  player.SetIsBirthdayCakeUnlocked(true);
  player.MinigameLevel = player.MinigameLevel + 1;
}

// Also reports to tracking, so it must run once per ending; its callers change jumperState first.
// Failed has already raised the high score, so a record climb shows its own row as the high score.
RewardData JumperControllerV2::CreateRewardData() {
  TrackingManager::TrackSceneCoinsAndTime(IsPortal() ? "PortalJumper" : "Jumper", CoinsCollected, float(Clock::UnscaledTime() - startTime));
  return {.score = row, .highscore = PlayerDataManager::Instance().JumperHighScore, .coinsCollected = CoinsCollected};
}

// ---- The end, and going on ----

void JumperControllerV2::Failed(bool isFalling) {
  // The first ending counts: a fall or a gift during the delay changes nothing.
  if (jumperState != JumperState::GAMEPLAY) return;
  jumperState = JumperState::FAILED;
  fell = isFalling;
  PlayerDataManager& player = PlayerDataManager::Instance();
  player.JumperHighScore = std::max(row, int(player.JumperHighScore));
  uiController->TryRemoveStartText();
  uiController->SetJumpButtonStatus(false);
  uiController->SetBackButtonState(false);
  float delay = GAME_OVER_TIME;
  if (isFalling) {
    if (IsPortal()) Play("ubrella_open", false, "umbrella_fall");
    else Play("dandelion_open", false, "dandelion_fall");
    SoundController::PlayMinigameSound(MinigameSounds::JumperFallDown);
    if (IsPortal() && player.PortalState != PortalStates::SpawnCoins) delay = gameOverPortalTime;
  } else {
    Play("idle", true);
    skelAnim->Animations().Set(1, "happy", true);
  }
  CallLater(delay, [this] { ShowGameOverPopup(); });
}

void JumperControllerV2::ShowGameOverPopup() {
  if (jumperState != JumperState::FAILED) return;        // left meanwhile
  if (!fell) {
    SoundController::PlayMinigameSound(MinigameSounds::JumperWin);
    jumperState = JumperState::WIN;
    return uiController->OnGameWin(CreateRewardData());
  }
  // The state stays FAILED while the offer is open, as GameLost accepts no other. Where going on
  // is not allowed, the offer is not even tried.
  const bool canGoOn = !IsPortal() || PlayerDataManager::Instance().PortalState == PortalStates::SpawnCoins;
  if (!canGoOn || !uiController->TryShowWatchAdPopup()) GameLost();
}

// The offer is hidden first, as that empties the popup's friends, whom GameLost then shows as
// losing.
void JumperControllerV2::OnAdFinished(bool success) {
  if (success) return PartialRestart();
  uiController->HideWatchAddPopUp();
  GameLost();
}

/// The creature rises from below onto the next platform of the path that holds.
void JumperControllerV2::PartialRestart() {
  uiController->HideWatchAddPopUp();
  // The search starts at the row it was jumping to, so the score cannot drop.
  int onRow = row;
  if (JumperPlatformV2* platform = FindSafePlatform(onRow)) ResetToPlatform(platform, onRow);
  else GameLost();
}

// Searches upward from onRow and leaves there the row of the platform it returns. Null means that
// the rows ran out, and the caller has to end the level or stay put.
JumperPlatformV2* JumperControllerV2::FindSafePlatform(int& onRow) {
  for (; platforms.contains(onRow) || !grid->IsComplete(); ++onRow) {
    // Each step above the creature's row asks for a new one, as climbing in AddProgress does. From
    // row 12, a look at row 13 generates once.
    if (onRow > row) GenerateRow();
    auto places = platforms.find(onRow);
    if (places == platforms.end()) return nullptr;
    for (Ref<JumperPlatformV2>& platform : places->second) {
      if (!platform || !platform->IsCorrectPath) continue;
      if (platform->isCollapsing) {                      // a plain one takes its place, with its coin
        // Coin and column are read before the old platform is destroyed. The reference in the row
        // is then replaced, so that later lookups find the new one.
        JumperPlatformV2* safe = Place({.kind = 0, .isPath = true, .hasCoin = bool(platform->coin)}, onRow, platform->column);
        platform->Object()->Destroy();
        platform = safe;
      }
      if (platform && platform->IsSafe()) return platform.Get();
    }
  }
  return nullptr;
}

void JumperControllerV2::ResetToPlatform(JumperPlatformV2* platform, int onRow) {
  row = onRow;
  column = platform->column;
  currentPlatform = nullptr;
  landingFromJump = fell = false;
  queuedInput = 0;
  velocityFall = jumpTimer = 0;
  // Must come before jumpEnd is overwritten: the rise starts below the old target. With that at
  // height 20 it starts at 17, and moves across to the new column on the way.
  jumpStart = jumpEnd - Vec3(0, RISES_FROM, 0);
  jumpEnd = {GetXPosInGrid(column), GetYPosInGrid(row), jumpEnd.z};
  // From here it is an ordinary jump with its timer at 0, so landing is handled as usual.
  isJumping = true;
  jumperState = JumperState::GAMEPLAY;
  uiController->SetBackButtonState(true);
  uiController->SetJumpButtonStatus(true);
  Play("in_the_air", true);
}

void JumperControllerV2::GameLost() {
  if (jumperState != JumperState::FAILED) return;
  jumperState = JumperState::GAMEOVER;
  uiController->OnGameLost(CreateRewardData());
}

// ---- Leaving ----

void JumperControllerV2::OnLevelRestart() { retry |= OnDone(); }

// True only for the call that starts the leaving, so a restart click after a click on exit does
// not set retry. LoadScene reads retry, which is set after this returns; the callback therefore
// has to run later, not inside CoverThen.
bool JumperControllerV2::OnDone() {
  if (jumperState == JumperState::EXIT) return false;
  jumperState = JumperState::EXIT;
  SoundController::PlayUISound(UISounds::ButtonClick);
  SceneTransitionController::instance->CoverThen(this, [this] {
    UpdatePortalGameData();
    LoadScene();
  });
  return true;
}

void JumperControllerV2::UpdatePortalGameData() {
  // AddGift may have moved the state on by now. An egg just won in the portal reads as SpawnStar,
  // which closes the portal; a star just won reads as SpawnCoins, which does not.
  const PortalStates state = PlayerDataManager::Instance().PortalState;
  if (IsPortal()) {
    UpdatePortalLevel(isGiftCollected);
    if (state != PortalStates::SpawnCoins) TempDataManager::Instance().ClosePortal = true;
  } else if (state == PortalStates::SpawnStar) {
    UpdatePortalLevel(isGiftCollected);
  }
}

void JumperControllerV2::UpdatePortalLevel(bool isWon) {
  PlayerDataManager& player = PlayerDataManager::Instance();
  // Leaving without the gift counts as a loss. With a step of 2 either way, level 5 becomes 7 or
  // 3, and level 2 stops at 1.
  player.PortalMinigameLevel = std::max(1, player.PortalMinigameLevel + (isWon ? portalData->jumperDifficultyIncreasePerWin : -portalData->jumperDifficultyDecreasePerLose));
}

void JumperControllerV2::LoadScene() {
  SceneTransitionController& transition = *SceneTransitionController::instance;
  // A retry returns before the skin is dropped from the cache and the music stopped, since the
  // same creature plays on.
  if (retry) return transition.StartSceneLoad(IsPortal() ? Scenes::JumperPortal : Scenes::Jumper);
  AnimalSkinsManager::Instance().RemoveCustomSkinFromCache(TempDataManager::Instance().SelectedAnimalForJumper);
  transition.StartSceneLoad(isGiftCollected ? Scenes::MainRoom : TempDataManager::Instance().PreviousRoomScene());
  MusicController::StopCurrentTrack();
}

// ---- For developers ----

void JumperControllerV2::DebugEndLevel() {
  if (jumperState != JumperState::GAMEPLAY) return;
  // An estimate of what the climb would have brought: 2 a coin, a chance of 0.25 and 40 rows give
  // 20. Without a gift row it is 0.
  CoinsCollected = std::max(0, int(float(int(rewardsData->jumperCoinsMultiplier)) * CoinSpawnChance() * float(levelTopRow)));
  if (coinsBar) coinsBar->AddCoins(CoinsCollected, gameCamera->ToScreen(animal->Position()));
  TakeGift();
}

void JumperControllerV2::AddProgress(int rows) {
  if (jumperState != JumperState::GAMEPLAY || isJumping) return;
  // Stops one row short of the gift, which is still to be reached by a jump: from row 35, 10 more
  // with the gift at 40 lead to 39.
  const int target = levelTopRow > 0 ? std::min(row + rows, levelTopRow - 1) : row + rows;
  grid->UnlockAllKinds();
  PlayerDataManager::Instance().UnlockedJumperPlatformTypes = grid->UnlockedKinds();
  while (row < target) {
    ++row;
    GenerateRow();
  }
  int onRow = row;
  JumperPlatformV2* platform = FindSafePlatform(onRow);
  // ResetToPlatform starts its rise from jumpEnd, so this places the start just below the new row
  // instead of far down at the old one.
  jumpEnd = {GetXPosInGrid(column), GetYPosInGrid(onRow), animal->Position().z};
  if (platform) ResetToPlatform(platform, onRow);
}
