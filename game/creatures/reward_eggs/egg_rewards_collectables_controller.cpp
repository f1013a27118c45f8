/*
 * Keeps the bar in step with the saved stickers of one locked egg, brings the missing stickers
 * onto the food map and opens the hints popup. `Init` chooses the egg by storing its row in
 * `counted`, which the bar's methods then read. A clicked sticker is saved at once, but
 * `OnBarUpdate` is raised only when it has arrived, so the save may be ahead of `stickerCount`.
 * `ChangeBarCount` closes that gap by comparing the two.
 */
#include "game/creatures/reward_eggs/egg_rewards_collectables_controller.h"
#include "engine/scene/authored.h"
#include "game/creatures/reward_eggs/collectable_sticker.h"
#include "game/creatures/reward_eggs/egg_rewards_hints_controller.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/audio/ui_sounds.h"
#include "game/frame/progress/player_data_manager.h"
#include "game/frame/progress/temp_data_manager.h"
#include "game/frame/scenes/room.h"
#include "game/frame/ui/popups_manager.h"
#include "game/frame/ui/stars_bar.h"
#include "sdk/analytics/google_analytics.h"

namespace {

constexpr float COME_TIME = 0.9f, GROW_TIME = 0.75f;         // of a clickable sticker, seconds

int CollectedStickers(AnimalTypes type) { return PlayerDataManager::Instance().GetUnlockedStickersCount(type); }

}  // namespace

void EggRewardsCollectablesController::Enabled() {
  // Before the first `Init` the popup isn't known, and there is nothing to subscribe to.
  if (hintsPopup) hintsPopup->OnFoodMiniGameButtonClick().Add(this, &EggRewardsCollectablesController::ShowFoodGameHint);
}

void EggRewardsCollectablesController::Disabled() {
  if (hintsPopup) hintsPopup->OnFoodMiniGameButtonClick().Remove(this, &EggRewardsCollectablesController::ShowFoodGameHint);
}

// ---- The bar ----

void EggRewardsCollectablesController::Init(const LockedEggRewardAnimal& row) {
  // Looked up before the object is activated, since `Enabled` can subscribe only to a popup that
  // is already known.
  if (!hintsPopup && popupsManager) hintsPopup = static_cast<EggRewardsHintsController*>(popupsManager->GetPopup(Popups::EggRewardsHints));
  Object()->SetActive(true);
  counted = row;
  if (foodGameStickerIcon) {
    foodGameStickerIcon->Object()->SetActive(true);
    foodGameStickerIcon->picture = row.sticker;
  }
  // Matches no real count, so if the bar isn't filled below, the next `ChangeBarCount` still finds
  // a difference.
  stickerCount = -1;
  if (!collectableStarsController || !collectableStarsController->IsActive()) UpdateBar();
}

void EggRewardsCollectablesController::UpdateBar() {
  stickerCount = CollectedStickers(LockedAnimal());
  starsBar->Show(stickerCount, LockedAnimal());
  starsBar->SetIcon(counted.collectableBarIcon);
  // Rooms and the map may fill the bar repeatedly; removing first keeps one click from being
  // handled twice.
  starsBar->OnBarClick().Remove(this, &EggRewardsCollectablesController::OnCollectablesBarClick);
  starsBar->OnBarClick().Add(this, &EggRewardsCollectablesController::OnCollectablesBarClick);
}

// The new count is noted before the animation ends. If the bar shows 3 and 5 are saved, the first
// call moves it to 5 and hands over `done`; a second call meanwhile finds 5 on both sides,
// returns, and drops its own `done`.
void EggRewardsCollectablesController::ChangeBarCount(std::function<void()> done) {
  if (!DoesLockedEggExists() || stickerCount == CollectedStickers(LockedAnimal())) return;
  stickerCount = CollectedStickers(LockedAnimal());
  starsBar->ChangeStars(stickerCount).OnComplete(std::move(done));
}

void EggRewardsCollectablesController::HideStickerBar() {
  // The callback holds its own reference to the bar and checks it, because the bar may be gone by
  // the time the count has finished.
  ChangeBarCount([bar = starsBar] { if (bar) bar->Hide(); });
  starsBar->OnBarClick().Remove(this, &EggRewardsCollectablesController::OnCollectablesBarClick);
  // The bubbles depend on this component too, so it stays active while either of them is shown.
  if (!isNewEggHintShown && !isUnlockedEggHintShown) Object()->SetActive(false);
}

void EggRewardsCollectablesController::OnCollectablesBarClick() {
  // Listeners decide what a click means: with one attached it leads to the egg, without one it
  // opens the popup.
  if (OnBarClickInFoodGame.HasHandlers()) LeadTo(LockedAnimal());
  else ShowHints(counted);
}

void EggRewardsCollectablesController::LeadTo(AnimalTypes egg) {
  OnBarClickInFoodGame.Raise(egg, true);
  SoundController::PlayUISound(UISounds::ButtonClick);
}

void EggRewardsCollectablesController::OnEggTouch(const LockedEggRewardAnimal& row) {
  // Several locked eggs can lie in the room while the bar counts for one, so it flashes only for
  // its own.
  if (starsBar->LockedAnimal == row.animalType) starsBar->Flash();
  ShowHints(row);
}

void EggRewardsCollectablesController::ShowHints(const LockedEggRewardAnimal& row) {
  if (!hintsPopup) return;
  hintsPopup->SetPopup(row.popupLabel, row.lockIcon);
  // The popup's button doesn't say which egg it is about, so `ShowFoodGameHint` reads it from
  // here.
  selectedEggRewardAnimal = row.animalType;
  SoundController::PlayUISound(UISounds::ButtonClick);
  popupsManager->ShowPopup(Popups::EggRewardsHints);
}

void EggRewardsCollectablesController::ShowFoodGameHint() {
  // Stored before the game is started, so that the choice is there when the food map looks for it.
  TempDataManager::Instance().SelectedLockedAnimalForHint = selectedEggRewardAnimal;
  Room::current->PlayGame(GamesList::Food);
}

// ---- Stickers that can be clicked ----

const std::vector<Ref<CollectableSticker>>& EggRewardsCollectablesController::ClickableStickers(AnimalTypes type) const {
  // The result is a reference, so the empty list has to outlive the call.
  static const std::vector<Ref<CollectableSticker>> NONE;
  const EggRewardsClickableSticker* row = FindBy(clickableStickers, &EggRewardsClickableSticker::animal, type);
  return row ? row->stickers : NONE;
}

void EggRewardsCollectablesController::SpawnClickableStickers(const EggRewardsData& data, const LockedEggRewardAnimal& row, Vec2 startPosition,
                                                              Vec2 exitPosition, bool animate) {
  const std::vector<Ref<CollectableSticker>>& stickers = ClickableStickers(row.animalType);
  // The animal must have a row in `data`; the result of `Find` is used unchecked.
  const int count = data.Find(row.animalType)->requiredStickersCount;
  // `i` is both the place in the list and the index in the save, so the order of the list must not
  // change between versions. With 5 required and 4 laid out, 4 are considered.
  for (int i = 0; i < std::min(count, int(stickers.size())); ++i) {
    if (PlayerDataManager::Instance().IsEggRewardsStickerUnlocked(row.animalType, i)) continue;
    CollectableSticker* sticker = stickers[size_t(i)].Get();
    SceneObject* object = sticker->Object();
    // Scaled down before it is activated, so that it can't appear at full size first.
    object->SetLocalScale(0);
    sticker->SetStickerIcon(row.collectableBarIcon);
    object->SetActive(true);
    if (animate) {
      // Must be read before the next line, which moves the sticker to the start and would lose its
      // place.
      const Vec3 place = object->LocalPosition();      // it has one since it was laid out
      object->SetPosition(Vec3(startPosition));
      Tweens::MoveLocal(object, place, COME_TIME).SetEase(Ease::OutSine);
    }
    // The sticker gets its data when it has grown, after 0.75 s; an animated one then still has
    // 0.15 s to fly. The lambda copies `row`, since the caller's may be gone by then.
    Tweens::Scale(object, 1, GROW_TIME).SetEase(Ease::OutElastic).OnComplete([=] { sticker->Init(row, exitPosition, i, count); });
    sticker->OnStickerClick.Add(this, &EggRewardsCollectablesController::OnStickerUnlock);
    sticker->OnArrived.Add(this, [this, row] {         // another egg's may still be flying
      // Set before the event is raised, so that listeners who ask `ClickedStickerAnimal` get the
      // egg of this sticker.
      clickedStickerAnimal = row;
      OnBarUpdate.Raise();
    });
  }
}

void EggRewardsCollectablesController::OnStickerUnlock(const LockedEggRewardAnimal& row, int index, int count) {
  PlayerDataManager& player = PlayerDataManager::Instance();
  // A repeated click neither saves nor reports the sticker a second time.
  if (player.IsEggRewardsStickerUnlocked(row.animalType, index)) return;
  player.SetEggRewardsStickerUnlocked(row.animalType, index, count);
  GoogleAnalytics::TrackEvent("Food-Game", "Collect sticker", EnumName(row.animalType), index);
}

REGISTER_COMPONENT(EggRewardsCollectablesController)
