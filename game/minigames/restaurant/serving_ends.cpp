#include "game/creatures/skins/animal_skins_manager.h"
#include "game/frame/audio/music_controller.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/audio/ui_sounds.h"
#include "game/frame/progress/player_data_manager.h"
#include "game/frame/progress/rewards_data.h"
#include "game/frame/progress/temp_data_manager.h"
#include "game/frame/scenes/scene_transition_controller.h"
#include "game/frame/ui/fade.h"
#include "game/minigames/restaurant/food_game_sounds.h"
#include "game/minigames/restaurant/server_game_manager.h"
#include "game/minigames/restaurant/won_level.h"

// A level is won with enough served orders, and saved with its last dish. One that is lost can be tried again: for coins only
// what failed. Tips are paid at once too, but a new try gives them back, and they can't buy it.

namespace {
constexpr int MAX_FAILED_LEVELS = 3;           // patience changes no further
constexpr float POPUP_DELAY = 1.5f;            // seconds in which the last tip flies, and the kitchen rejoices
}

void ServerGameManager::SaveIfWon() {
  PlayerDataManager& player = PlayerDataManager::Instance();
  if (isLevelWon || !Level().IsWon(successfullyServed, player.FailedOrderList.size())) return;
  isLevelWon = true;
  player.FailedFoodGameLevels = std::max(-MAX_FAILED_LEVELS, player.FailedFoodGameLevels - 1);
  TempDataManager& next = TempDataManager::Instance();
  if (next.SelectedFoodLevel) next.WonFoodLevel = std::make_shared<WonLevel>(WonLevel::Save(restaurant, Level().food->type));
}

void ServerGameManager::FinishGame() {
  if (std::exchange(hasEnded, true)) return;
  isWaitingForOrder = false;
  timer->Stop();
  SaveIfWon();
  soundsController->PlayEndGameSounds(isLevelWon);
  chefAnimal->Feel(isLevelWon ? &animations->happy : &animations->sad);
  chefAnimal->controller->PlayAnimation(isLevelWon ? animations->nod : animations->headShake, true);
  if (isLevelWon) {
    for (const Ref<SceneObject>& particles : winParticles) particles->SetActive(true);
    return CallLater(POPUP_DELAY, [this] {
      if (!isLeaving) ShowResult(true);
    });
  }
  auto& failedLevels = PlayerDataManager::Instance().FailedFoodGameLevels;
  failedLevels = failedLevels < 0 ? 0 : std::min(failedLevels + 1, MAX_FAILED_LEVELS);
  PayTips(0);
  playersCoins->SetActive(true);
  tips->SetActive(false);
  if (!watchAdPopup->TryShow()) ShowResult(false);
}

/// So many coins of this level are the player's, instead of those that were before.
void ServerGameManager::PayTips(int amount) {
  PlayerDataManager& player = PlayerDataManager::Instance();
  player.Coins = player.Coins + amount - std::exchange(paidTips, amount);
}

/// Phones may end the game while the offer is open.
void ServerGameManager::Paused(bool paused) {
  if (playersCoins->IsActiveSelf() && !isTriedAgain) PayTips(paused ? totalCoins : 0);
}

void ServerGameManager::ShowResult(bool isWon) {
  PayTips(totalCoins);
  playersCoins->SetActive(false);
  popupFriends->Choose(chefAnimalType, currentAnimal ? currentAnimal->type : AnimalTypes::None);
  popupFriends->Show(isWon ? PopupAnimState::Win : PopupAnimState::Lose);
  PopupController& popup = isWon ? *popupWin : *popupLose;
  popup.InitPopupData({.score = successfullyServed, .coinsCollected = totalCoins});
  popup.Object()->SetActive(true);
}

void ServerGameManager::RestartLevel() { RewindLevel(false); }

void ServerGameManager::RewindLevel(bool onlyFailed) {
  if (isLeaving) return;
  PlayerDataManager::Instance().FailedOrderList = onlyFailed ? failedOrders : std::vector<int>();
  watchAdPopup->Object()->SetActive(false);
  constexpr Scenes KITCHENS[] = {Scenes::FastFood, Scenes::Diner, Scenes::Restaurant};
  Leave(KITCHENS[int(restaurant)]);
}

void ServerGameManager::GoBackClick() {
  if (!isLeaving) Leave(Scenes::FoodGameMap);
}

/// Whichever way the player goes, also by a link: all wear their own clothes elsewhere, and the next kitchen begins its own
/// level.
void ServerGameManager::Destroyed() {
  for (AnimalTypes type : selectedAnimals) AnimalSkinsManager::Instance().RemoveCustomSkinFromCache(type);
  AnimalSkinsManager::Instance().RemoveCustomSkinFromCache(chefAnimalType);
  if (isTriedAgain) return;
  PayTips(totalCoins);                         // the offer may still have been open
  TempDataManager::Instance().SelectedFoodLevel = nullptr;
  PlayerDataManager::Instance().FailedOrderList.clear();
}

void ServerGameManager::Leave(Scenes scene) {
  isLeaving = true;
  if (Fade::instance) Fade::instance->InstantFade(false);
  SoundController::PlayUISound(UISounds::ButtonClick);
  SceneTransitionController::instance->CoverThen(this, [=, this] {
    isTriedAgain = scene != Scenes::FoodGameMap;         // no earlier: a link may still lead elsewhere, or the game end
    if (isTriedAgain) PayTips(0);                        // those of a lost try are gone
    SceneTransitionController::instance->StartSceneLoad(scene);
  });
  MusicController::StopCurrentTrack();
}

void ServerGameManager::CompleteLevel() {
  if (hasEnded) return;
  for (const Order& order : orders) totalCoins += order.Reward();
  successfullyServed = int(Level().orders.size());
  FinishGame();
}
