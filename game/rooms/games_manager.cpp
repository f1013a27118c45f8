/*
 * Leads from the games button to a mini-game. ShowGames refreshes the rows and opens the popup; a
 * click there comes back through OnGameClick to PlayGame, which saves the game as played and
 * leaves the room. The rows of lockData and their saved marks tie this to the badge:
 * RefreshGameList marks what the menu has shown, and TryShowNotification reads the marks to find a
 * game that is still new. The games badge gives way to the shop's, which FrameStep checks on each
 * frame.
 */
#include "game/rooms/games_manager.h"
#include "engine/base/find.h"
#include "engine/scene/authored.h"
#include "engine/scene/tween.h"
#include "game/creatures/roster/animal_balancer.h"
#include "game/creatures/roster/animals_manager.h"
#include "game/frame/audio/music_controller.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/audio/ui_sounds.h"
#include "game/frame/progress/animal_data_manager.h"
#include "game/frame/progress/temp_data_manager.h"
#include "game/frame/ui/new_item_notification.h"
#include "game/frame/ui/popups_manager.h"
#include "game/rooms/room_base.h"
#include "sdk/save/saved_data_helper.h"
#include "sdk/save/shared_keys.h"

namespace {

constexpr float FOCUS_SCALE = 1.12f, FOCUS_TIME = 0.2f;      // seconds for each way, and before it

Scenes SceneOf(GamesList game) {
  switch (game) {
    case GamesList::Jumper: return Scenes::Jumper;
    case GamesList::JumperPortal: return Scenes::JumperPortal;
    case GamesList::Drawing: return Scenes::Drawing;
    case GamesList::Basketball: return Scenes::Basketball;
    case GamesList::Postcard: return Scenes::Masks;
    case GamesList::Food: return Scenes::FoodGameMap;
    case GamesList::Merge: return Scenes::MergeMinigame;
  }
  return Scenes::None;
}

std::string PlayedKey(GamesList game) { return EnumName(game) + "_isPlayed"; }
// The sprite's name is part of the key where there is a sprite, so renaming it makes a game that
// was only seen count as new again.
std::string SeenKey(const LockedGames& row) { return "notif_" + (row.displaySprite ? row.displaySprite->name : EnumName(row.game)); }
bool IsUnlocked(const LockedGames& row) { return AnimalDataManager::Instance().AnimalExists(row.lockItem, AnimalLifeTypes::Adult); }

}  // namespace

void GamesManager::Enabled() {
  GamesPopup* found = nullptr;
  if (popupsManager) popupsManager->TryGetPopupOfType(Popups::Games, found);
  popup = found;
  if (popup) popup->OnGameClick.Add(this, &GamesManager::PlayGame);
}

void GamesManager::Disabled() {
  // Without this, enabling the component again would subscribe a second time, and one click would
  // call PlayGame twice.
  if (popup) popup->OnGameClick.Remove(this, &GamesManager::PlayGame);
  popup = nullptr;
}

// ---- The menu ----

const LockedGames* GamesManager::Row(GamesList game) const { return FindBy(lockData, &LockedGames::game, game); }

void GamesManager::ShowGames() {
  if (gamesNotification) gamesNotification->HideNewContentNotification();
  // Comes before the popup is shown, since a button's Enabled asks IsPlayable and would otherwise
  // see the state of the last refresh.
  RefreshGameList();
  popupsManager->ShowPopup(Popups::Games);
  SoundController::PlayUISound(UISounds::ButtonClick);
}

void GamesManager::ShowGames(GamesList focus) {
  ShowGames();
  if (const LockedGames* row = Row(focus)) AnimateGameButton(*row);
}

void GamesManager::AnimateGameButton(const LockedGames& row) {
  Tweens::Pulse(row.gameListGame->Object(), FOCUS_SCALE, FOCUS_TIME).SetEase(Ease::OutQuad).SetDelay(FOCUS_TIME).SetThereAndBack(4);
}

void GamesManager::RefreshGameList() {
  int count = 0;
  for (LockedGames& row : lockData) {
    row.gameListGame->Object()->SetActive(row.isEnabled);
    if (!row.isEnabled) continue;
    row.isPlayed |= IsGamePlayed(row.game);
    if (!IsUnlocked(row)) {
      row.gameListGame->Disable();
      continue;
    }
    row.gameListGame->Enable();
    // Only unlocked games are marked as seen. A locked one stays unmarked, so that the badge can
    // still announce it once it is unlocked.
    SavedData::SetInt(SeenKey(row), 1);
    ++count;
  }
  SavedData::SetInt(SharedKeys::UNLOCKED_GAMES_COUNT, count);
}

AnimalTypes GamesManager::GetGameAnimalLockType(GamesList game) const {
  // These three report no lock whatever their row's lockItem is, while CanBePlayed and
  // RefreshGameList still ask for that creature.
  if (game == GamesList::Postcard || game == GamesList::Food || game == GamesList::Merge) return AnimalTypes::None;
  const LockedGames* row = Row(game);
  return row ? row->lockItem : AnimalTypes::None;
}

bool GamesManager::CanBePlayed(GamesList game) const {
  const LockedGames* row = Row(game);
  return row && row->isEnabled && IsUnlocked(*row);
}

bool GamesManager::IsGamePlayed(GamesList game) { return SavedDataHelper::GetBool(PlayedKey(game)); }

// ---- To a game ----

void GamesManager::PlayGame(GamesList game) {
  // A click that comes while the room is already leaving is dropped, so it can't save or start
  // another game.
  if (RoomBase::instance->IsLeaving()) return;
  KeepAnimalsLoaded(game);
  popupsManager->CloseActivePopup();
  SavedDataHelper::SetBool(PlayedKey(game), true);
  SoundController::PlayUISound(UISounds::ButtonClick);
  if (game == GamesList::Postcard) MusicController::StopAndUnloadCelebrationMusic();
  else MusicController::StopCurrentTrack();
  if (const LockedGames* row = Row(game); row && row->gameListGame->Notification())
    row->gameListGame->Notification()->TryRemoveNotification();
  RoomBase::instance->ToScene(SceneOf(game));
}

/// Who plays keeps its pictures for the next scene.
void GamesManager::KeepAnimalsLoaded(GamesList game) {
  TempDataManager& session = TempDataManager::Instance();
  AnimalsManager* animals = RoomBase::instance->animalsManager.Get();
  switch (game) {
    case GamesList::Jumper:
      // JumperPortal keeps the creature selected here loaded. Plain Jumper clears the selection
      // and falls through, to keep its row's lockItem instead.
      session.SelectedAnimalForJumper = AnimalTypes::None;
      [[fallthrough]];
    case GamesList::Basketball:
    case GamesList::Food:
      if (const LockedGames* row = Row(game)) animals->SetAnimalToKeepLoaded(row->lockItem);
      break;
    case GamesList::JumperPortal: animals->SetAnimalToKeepLoaded(session.SelectedAnimalForJumper); break;
    case GamesList::Merge: AnimalBalancer::Instance().SetAnimalsToNotBeUnloaded(); break;
    default: break;
  }
}

// ---- The badge ----

bool GamesManager::IsShopBadgeShowing() const { return shopNotification && shopNotification->State() == NotificationState::Enabled; }

void GamesManager::TryShowNotification() {
  if (!gamesNotification) return;
  // Goes from the back, so where several games are new the badge shows the last of them in
  // lockData.
  for (auto row = lockData.rbegin(); row != lockData.rend(); ++row) {
    // Having been seen in the menu counts as much as having been played, and the result stays in
    // the row, so later calls skip it even without the saved marks.
    row->isPlayed |= IsGamePlayed(row->game) || SavedData::GetInt(SeenKey(*row)) == 1;
    if (row->isPlayed || !IsUnlocked(*row) || IsShopBadgeShowing()) continue;
    // While no creature has been spawned no game is announced, and the loop runs out to the
    // fallback below.
    if (RoomBase::instance->animalsManager->SpawnedAnimalCount() == 0) continue;
    gamesNotification->Show(ButtonNotificationType::NewGame, row->displaySprite, 0);
    return;
  }
  // The badge is hidden only if ShowNewContentNotification returned false. While the shop's badge
  // is up neither is tried, and FrameStep does the hiding.
  if (!IsShopBadgeShowing() && !gamesNotification->ShowNewContentNotification()) gamesNotification->Hide(false);
}

void GamesManager::FrameStep() {
  if (IsShopBadgeShowing() && gamesNotification && gamesNotification->State() == NotificationState::Enabled) gamesNotification->Hide(false);
}

REGISTER_COMPONENT(GamesManager)
