/*
 * Keeps the look and the clicks of a game's button in step with whether it can be played.
 * SetPlayable writes that state into the groups' interactable flags and IsPlayable reads it back
 * from animal, so a button has to be set before its Enabled runs, which passes the state to the
 * notification and chooses between box and cake.
 */
#include "game/rooms/games_popup.h"
#include "engine/scene/authored.h"
#include "engine/scene/tween.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/audio/ui_sounds.h"
#include "game/frame/progress/player_data_manager.h"
#include "game/frame/ui/lerp_color.h"
#include "game/frame/ui/lerp_scale.h"
#include "game/frame/ui/notification_controller.h"

namespace {

constexpr float CAKE_SWELL = 1.05f, CAKE_TIME = 1;           // seconds for each way

void Show(const Ref<UiGroup>& group, bool isShown) { group->alpha = isShown; }

}  // namespace

void GameListGame::SetPlayable(bool isPlayable) {
  for (const Ref<UiGroup>& group : {animal, play, background}) group->interactable = isPlayable;
  animalEgg->interactable = false;
  Show(animal, isPlayable);
  Show(animalEgg, !isPlayable);
  Show(inactiveClickHandler, !isPlayable);
  // The handler lies over the button, so it may block raycasts only while the game is locked;
  // otherwise it would take the clicks meant for play.
  inactiveClickHandler->interactable = inactiveClickHandler->blocksRaycasts = !isPlayable;
}

void GameListGame::OnClickInactive() {
  if (inactiveScaleFeedback) inactiveScaleFeedback->StartLerp();
  if (inactiveColorFeedback) inactiveColorFeedback->StartLerp();
  SoundController::PlayUISound(UISounds::NotEnough);
}

void GameListGame::Enabled() {
  const std::string key = NotificationKey(NotificationLocation::GamesPanel, EnumName(gameId));
  if (notification) notification->InitNotification(key, NotificationType::Misc, IsPlayable());
}

void GameListFoodGame::Enabled() {
  GameListGame::Enabled();
  const bool hasCake = !PlayerDataManager::Instance().IsBirthdayCakeUnlocked() && IsPlayable();
  box->Object()->SetActive(!hasCake);
  cake->SetActive(hasCake);
  if (hasCake) Tweens::Scale(cake.Get(), {CAKE_SWELL, CAKE_SWELL, 1}, CAKE_TIME).SetThereAndBack();
  else box->SetColor(IsPlayable() ? Color::WHITE : disabledColor);
}

void GameListFoodGame::Disabled() {
  Tweens::Cancel(cake.Get());
  // The swelling can be broken off anywhere between 1 and 1.05, so the size is put back for the
  // next Enabled.
  cake->SetLocalScale(1);
}

REGISTER_COMPONENT(GameListGame, GameListFoodGame, GamesPopup)
