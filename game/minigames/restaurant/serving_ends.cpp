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

// A level is won with enough served orders. One that is lost can be tried again: for coins only what failed. Tips are paid
// when the player leaves for the map, which learns of a win by the level that is still selected.

namespace {
constexpr int MAX_FAILED_LEVELS = 3;           // patience changes no further
}

void ServerGameManager::FinishGame() {
  if (std::exchange(hasEnded, true)) return;
  isWaitingForOrder = false;
  timer->Stop();
  auto& failedLevels = PlayerDataManager::Instance().FailedFoodGameLevels;
  isLevelWon = Level().IsWon(successfullyServed, PlayerDataManager::Instance().FailedOrderList.size());
  soundsController->PlayEndGameSounds(isLevelWon);
  chefAnimal->Feel(isLevelWon ? &animations->happy : &animations->sad);
  chefAnimal->controller->PlayAnimation(isLevelWon ? animations->nod : animations->headShake, true);
  if (isLevelWon) {
    for (const Ref<SceneObject>& particles : winParticles) particles->SetActive(true);
    failedLevels = std::max(-MAX_FAILED_LEVELS, failedLevels - 1);
    return ShowResult(true);
  }
  failedLevels = failedLevels < 0 ? 0 : std::min(failedLevels + 1, MAX_FAILED_LEVELS);
  playersCoins->SetActive(true);
  tips->SetActive(false);
  if (!watchAdPopup->TryShow()) ShowResult(false);
}

void ServerGameManager::ShowResult(bool isWon) {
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
  totalCoins = 0;                              // tips of a lost try are gone
  constexpr Scenes KITCHENS[] = {Scenes::FastFood, Scenes::Diner, Scenes::Restaurant};
  Leave(KITCHENS[int(restaurant)]);
}

void ServerGameManager::GoBackClick() {
  if (isLeaving) return;
  PlayerDataManager& player = PlayerDataManager::Instance();
  player.Coins = player.Coins + totalCoins;
  player.FailedOrderList.clear();
  if (!isLevelWon) TempDataManager::Instance().SelectedFoodLevel = nullptr;
  Leave(Scenes::FoodGameMap);
}

void ServerGameManager::Leave(Scenes scene) {
  isLeaving = true;
  if (Fade::instance) Fade::instance->InstantFade(false);
  SoundController::PlayUISound(UISounds::ButtonClick);
  SceneTransitionController::instance->CoverThen(this, [this, scene] {
    for (AnimalTypes type : selectedAnimals) AnimalSkinsManager::Instance().RemoveCustomSkinFromCache(type);
    AnimalSkinsManager::Instance().RemoveCustomSkinFromCache(chefAnimalType);
    MusicController::StopCurrentTrack();
    SceneTransitionController::instance->StartSceneLoad(scene);
  });
}

void ServerGameManager::CompleteLevel() {
  for (const Order& order : orders) totalCoins += order.Reward();
  successfullyServed = int(Level().orders.size());
  FinishGame();
}
