/*
 * Pays out what a basket is worth, closes a run as won or lost, and then restarts it, continues it
 * or leaves the scene. Both ends save the highscore before CreateRewardData() reads it back for
 * the popup. A loss first offers the paid way on: OnFinishAd() either goes on through
 * PartialRestart(), which keeps the level, or ends in GameLost(). The coins shown are the bar's
 * value less initialCoinValue, so whatever changes the bar for another reason has to shift that as
 * well.
 */
#include "engine/base/random.h"
#include "engine/scene/clock.h"
#include "game/coins/ad_popups.h"
#include "game/coins/coins_bar.h"
#include "game/creatures/skins/animal_skins_manager.h"
#include "game/frame/audio/animal_sounds.h"
#include "game/frame/audio/interaction_sounds.h"
#include "game/frame/audio/minigame_sounds.h"
#include "game/frame/audio/music_controller.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/audio/ui_sounds.h"
#include "game/frame/motion/squash.h"
#include "game/frame/progress/gifts_data_manager.h"
#include "game/frame/progress/player_data_manager.h"
#include "game/frame/progress/save_keys.h"
#include "game/frame/progress/temp_data_manager.h"
#include "game/frame/scenes/scene_transition_controller.h"
#include "game/frame/ui/fade.h"
#include "game/minigames/basketball/basketball_game_controller.h"
#include "game/minigames/basketball/basketball_player.h"
#include "game/minigames/basketball/basketball_progress.h"
#include "game/minigames/basketball/basketball_reward.h"
#include "game/minigames/basketball/basketball_scoreboard.h"
#include "game/minigames/basketball/trophy_for_popup.h"
#include "sdk/analytics/tracking_manager.h"
#include "sdk/save/saved_data.h"

// A run is won with a trophy, the portal's star or the last basket, and lost when nobody is left to throw. Then the player
// may go on for coins, with all creatures back in the line.

namespace {

constexpr const char* HIGHSCORE_FLAG = "BasketballHighscore";
constexpr float POPUP_DELAY = 1;               // seconds in which the friend on the bar reaches the trophy
constexpr float NET_SWING = -0.3f;             // the net gets longer by this share as somebody falls through

std::string TrophyKey(int level) { return "trophie" + std::to_string(level) + "owned"; }

void Hide(PopupController* popup) {
  if (popup) popup->Object()->SetActive(false);
}

}  // namespace

// ---- What is won ----

void BasketballGameController::TakeLevelReward(Vec3 position) {
  // A star pays no coins. A gift pays them like other rewards and adds its own effect on top.
  if (reward->Reward() == RewardType::Star) {
    starHitFX.Instantiate(nullptr, reward->Position());
    SoundController::PlayAnimalSound(AnimalSounds::AnimalEggAppear);
  } else {
    coinsBar->AddCoins(reward->CoinValue(), gameCamera->ToScreen(position));
    coinHitFX.Instantiate(nullptr, reward->Position());
    if (reward->Reward() == RewardType::Gift) giftHitFX.Instantiate(nullptr, reward->Position());
    SoundController::PlayInteractionSound(InteractionSounds::BoxOpen);
  }
  SoundController::PlayMinigameSound(MinigameSounds::BasketballCheer);
  SoundController::PlayMinigameSound(MinigameSounds::BasketBallNet);
  Squash(net.Get(), NET_SWING);
  for (const Ref<BasketballPlayer>& player : gamePlayAnimals) player->Cheer();
  LetAllWatch("hit", "youWon");
  scoreboard->Show(rules.Score() + 1, gamePlayAnimals.size());         // it counts as soon as the player lands
  reward->Hide();
  // From here FrameStep() lets nobody into the cannon. SlideBasket() does so late in its slide and
  // clears the flag at the end.
  isLevelRewardTaken = true;
}

bool BasketballGameController::IsTrophyOwned(int level) { return SavedData::GetInt(TrophyKey(level)) == 1; }

// Star and trophy both give the coin gift and lead to the main room on leaving. A star stops
// there: it marks no trophy as owned and leaves TrophieLevel alone, which grows here no further
// than the number of trophy levels.
void BasketballGameController::TakeTrophy(RunRules::Next what) {
  isTrophyCollected = true;
  GiftsDataManager::Instance().AddOrIncreaseCoinsGift(rewardsData->basketballTrophyObtainBonusCoins, false).SaveGifts();
  if (what != RunRules::Next::Trophy) return;
  SavedData::SetInt(TrophyKey(rules.currentLevel), 1);
  SavedData::SetInt(SaveKeys::SCROLL_TO_TROPHIES, 1);
  PlayerDataManager& player = PlayerDataManager::Instance();
  if (player.TrophieLevel < int(rules.trophieLevels.size())) player.TrophieLevel = player.TrophieLevel + 1;
}

void BasketballGameController::SaveHighscore() {
  if (rules.Score() > SavedData::GetInt(HIGHSCORE_FLAG)) SavedData::SetInt(HIGHSCORE_FLAG, rules.Score());
}

// Each call also reports coins and time to tracking, so call it once for each end of a run.
RewardData BasketballGameController::CreateRewardData() {
  const int score = rules.Score(), coins = coinsBar->Value() - initialCoinValue;
  TrackingManager::TrackSceneCoinsAndTime("Basketball", coins, float(Clock::UnscaledTime() - startTime));
  return {.score = score, .highscore = SavedData::GetInt(HIGHSCORE_FLAG), .coinsCollected = coins, .skinName = Random::Pick(skinNames)};
}

// ---- The end, and going on ----

void BasketballGameController::GameComplete() {
  SetState(BasketballGameState::Win);
  SaveHighscore();
  PlayerDataManager& player = PlayerDataManager::Instance();
  player.SetIsBirthdayCakeUnlocked(true);
  // Asked before the flag below is set, and handed to the popup before that becomes active.
  const bool isStar = player.SpawnStarInBasketball();
  if (isStar) player.CollectedBasketballPortalStar = true;
  popupWin->FindInChildren<TrophyForPopUp>()->isStar = isStar;
  poppers.Instantiate(nullptr);
  LetAllWatch("hit", "youWon");
  // Drops a reward that is still to appear. After CallLater() it would drop the popup, too.
  CancelCalls();
  CallLater(POPUP_DELAY, [this] {
    SoundController::PlayMinigameSound(MinigameSounds::BasketBallWin);
    popupFriends->Show(PopupAnimState::Win);
    popupWin->InitPopupData(CreateRewardData());
    popupWin->Object()->SetActive(true);
  });
}

void BasketballGameController::GameLose() {
  // In endless mode a new record is a win: 12 levels against a saved 10 go to GameComplete().
  // Saving first could lift the record and hide that.
  if (rules.endlessMode && rules.endlessLevelCount > SavedData::GetInt(HIGHSCORE_FLAG)) return GameComplete();
  SaveHighscore();
  SetState(BasketballGameState::Lose);
  CancelCalls();
  if (popupWatchAd->TryShow()) popupFriends->Show(PopupAnimState::WatchAd);
  else GameLost();
}

void BasketballGameController::GameLost() {
  popupFriends->Show(PopupAnimState::Lose);
  SoundController::PlayMinigameSound(MinigameSounds::JumperFallDown);
  popupLose->InitPopupData(CreateRewardData());
  popupLose->Object()->SetActive(true);
}

void BasketballGameController::HideWatchAdPopUp() {
  popupFriends->Show(PopupAnimState::Empty);
  if (Fade::instance) Fade::instance->InstantFade(false);
  Hide(popupWatchAd.Get());
}

void BasketballGameController::OnFinishAd(bool success) {
  HideWatchAdPopUp();
  if (!success) return GameLost();
  // Whoever began with 100 and won 30 has 130 on the bar. A price of 50 leaves 80, and 80 - 50
  // still gives 30.
  initialCoinValue -= rewardsData->rewindCost;           // the price takes nothing from what was won
  PartialRestart();
}

/// It also closes once it is paid, when the run goes on already.
void BasketballGameController::UserCancelWatchAdPopUp() {
  // A close in Lose means that nothing was paid, as PartialRestart() leaves that state.
  if (state == BasketballGameState::Lose) OnFinishAd(false);
}

// The line is filled first, because BeginIntro() asks the rules what comes next for that many
// creatures. Level and score stay as they are unless Restart() has reset them before.
void BasketballGameController::PartialRestart() {
  InitBasketballPlayers();
  BeginIntro();
}

void BasketballGameController::Restart() {
  SoundController::PlayUISound(UISounds::ButtonClick);
  HideWatchAdPopUp();
  Hide(popupWin.Get());
  Hide(popupLose.Get());
  // The next run counts its coins from what the bar shows now.
  initialCoinValue = coinsBar->Value();
  rules.Restart();
  progress->Restart();
  PartialRestart();
}

// ---- Leaving ----

void BasketballGameController::LoadHome() {
  if (state == BasketballGameState::Exit) return;
  SetState(BasketballGameState::Exit);
  // Otherwise a delayed popup could still open while the scene is being left.
  CancelCalls();
  SoundController::PlayUISound(UISounds::ButtonClick);
  SceneTransitionController::instance->CoverThen(this, [this] { LoadScene(); });
  MusicController::StopCurrentTrack();
}

void BasketballGameController::LoadScene() {
  SceneTransitionController::instance->StartSceneLoad(isTrophyCollected ? Scenes::MainRoom : TempDataManager::Instance().PreviousRoomScene());
}

// ---- For developers ----

void BasketballGameController::DebugEndLevel() {
  if (HasEnded()) return;
  // Takes the first of these levels for which the rules yield a trophy or the star. If there is
  // none, currentLevel stays at the last one tried.
  for (int level : rules.trophieLevels) {
    rules.currentLevel = level;
    const RunRules::Next next = rules.WhatComes(gamePlayAnimals.size(), IsTrophyOwned);
    if (next != RunRules::Next::Trophy && next != RunRules::Next::Star) continue;
    TakeTrophy(next);
    break;
  }
  int coins = 0;
  // Level 10 pays the entries 0 to 9, already multiplied in FirstFrame(). The minimum keeps the
  // index within levelData.
  for (int i = 0; i < std::min(rules.currentLevel, rules.levels); ++i) coins += levelData[size_t(i)].coinValue;
  PlayerDataManager& player = PlayerDataManager::Instance();
  player.Coins = player.Coins + coins;
  coinsBar->UpdateText();
  GameComplete();
}
