/*
 * Ties a room's managers together: button, popup and coin events lead to the shop, the games or
 * the way out, and what creatures and toys ask for is passed to the manager that serves it.
 * Created() publishes the room as `instance`, through which the door, the paintings and the
 * background loader reach it, and Destroyed() withdraws it. Enabled() and Disabled() must stay
 * mirror images, or listeners would pile up or outlast the room. Where a manager is checked for
 * null, a room without it simply skips the request.
 */
#include "game/rooms/room_base.h"
#include "engine/base/wall_clock.h"
#include "engine/scene/clock.h"
#include "game/coins/coins_bar.h"
#include "game/creatures/adult/animal_behaviour.h"
#include "game/creatures/care/food_items_manager.h"
#include "game/creatures/trash/trash_manager.h"
#include "game/frame/audio/interaction_sounds.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/input/unlockable_item.h"
#include "game/frame/progress/animal_data_manager.h"
#include "game/frame/progress/gifts_data_manager.h"
#include "game/frame/ui/new_item_notification.h"
#include "game/frame/ui/popups_manager.h"
#include "game/rooms/games_manager.h"
#include "game/rooms/painting.h"
#include "game/rooms/room_background_loader.h"
#include "game/rooms/room_door.h"
#include "game/rooms/room_shop.h"
#include "game/rooms/room_ui_manager.h"
#include "game/toys/gifts/gifts_manager.h"
#include "game/toys/items/items_display_base.h"
#include "game/toys/party/birthday_controller.h"
#include "sdk/save/saved_data.h"

void RoomBase::Created() {
  instance = this;
  current = this;
  AnimalDataManager::currentRoom = roomID;
  startTime = Clock::UnscaledTime();
}

void RoomBase::Destroyed() {
  // The next room may have been created before this one is destroyed. `instance` and `currentRoom`
  // then belong to the new room and must be left alone.
  if (instance != this) return;
  instance = nullptr;
  AnimalDataManager::currentRoom = RoomID::Main;
}

void RoomBase::FrameStep() { TimeInRoom += Clock::DeltaTime(); }

// ---- Its buttons and popups ----

void RoomBase::Enabled() {
  if (popupsManager) {
    popupsManager->OnShow.Add(this, &RoomBase::OnPopupShown);
    popupsManager->OnHide.Add(this, &RoomBase::OnPopupHidden);
  }
  if (!uiManager) return;
  uiManager->OnBackButtonClick().Add(this, &RoomBase::OnBack);
  // Lambdas are added under `this` as owner too, which lets Disabled() remove them without keeping
  // a handle for each.
  uiManager->OnGamesButtonClick().Add(this, [this] { gamesManager->ShowGames(); });
  uiManager->OnShopButtonClick().Add(this, [this] { OnShopButton(); });
  uiManager->coinsBar->onCoinsAdded.Add(this, [this] { shopController->TryNotifyIfCanPurchaseNewEgg(); });
}

void RoomBase::Disabled() {
  if (popupsManager) {
    popupsManager->OnShow.RemoveOwner(this);
    popupsManager->OnHide.RemoveOwner(this);
  }
  if (!uiManager) return;
  uiManager->OnBackButtonClick().RemoveOwner(this);
  uiManager->OnGamesButtonClick().RemoveOwner(this);
  uiManager->OnShopButtonClick().RemoveOwner(this);
  // Here the counter is checked on its own, because it may be gone already when the room is
  // switched off.
  if (uiManager->coinsBar) uiManager->coinsBar->onCoinsAdded.RemoveOwner(this);
}

void RoomBase::OnShopButton() { shopController->ShowShop(); }

void RoomBase::OnPopupShown() {
  // Badges go away when a popup opens, and OnPopupHidden() does not bring them back; it only
  // reactivates the group that is switched off on the next line.
  HideNotifications();
  uiManager->foodItemsManager->DeactivateNoDecorateGroup();
}

void RoomBase::OnPopupHidden() { uiManager->foodItemsManager->ActivateNoDecorateGroup(); }

void RoomBase::HideNotifications() {
  if (shopController && shopController->EggNotification()) shopController->EggNotification()->Hide(false);
  if (gamesManager && gamesManager->gamesNotification) gamesManager->gamesNotification->Hide(false);
}

void RoomBase::BadgeHasRested(bool isOfShop) {
  // The shop is asked again only when its own badge has rested. The games badge is looked at in
  // either case, but shown only if its state says that it can be enabled.
  if (isOfShop && shopController) shopController->TryNotifyIfCanPurchaseNewEgg();
  const NewItemNotification* ofGames = gamesManager ? gamesManager->gamesNotification.Get() : nullptr;
  if (ofGames && ofGames->State() == NotificationState::CanBeEnabled) gamesManager->TryShowNotification();
}

void RoomBase::TryActivateFoodUI() {
  if (uiManager->foodItemsManager) uiManager->foodItemsManager->ActivateFoodBoxUI(false);
}

// ---- Gifts and coins ----

void RoomBase::CreateItemLevelGift(int toy) {
  const ToyDataBase* row;
  // `row` starts without a value and is read only after the lookup has returned true. A toy that
  // is not a locked unlockable item therefore yields no gift.
  if (itemsDisplay && itemsDisplay->TryGetLockedUnlockableItemData(toy, row)) giftsManager->CreateItemLevelGift(*row, toy);
}

void RoomBase::AddHatchReward(const Vec3& position) { AddCoinsFromWorld(giftsManager->HatchReward(), position, uiManager->ui.Get()); }

void RoomBase::AddCoinsFromWorld(int coins, const Vec3& position, SceneObject* parent) {
  // The place in the world is turned into a screen position here, since the counter belongs to the
  // interface. Without a counter the call does nothing, and no coins are added.
  if (uiManager && uiManager->coinsBar) uiManager->coinsBar->AddCoins(coins, gameCamera->ToScreen(position), parent);
}

SceneObject* RoomBase::CreateCoinInstance(const Vec3& position) {
  TrashBehaviour* coin = trashManager->CreateCoinTrash(position);
  // The trash manager may return no coin, so callers have to be ready for null.
  return coin ? coin->Object() : nullptr;
}

void RoomBase::SpawnStarParticles(const Vec3& position) {
  starsFX.Instantiate(nullptr, position - Vec3(0, 0, 1));
  SoundController::PlayInteractionSound(InteractionSounds::BoxOpen, {.pitch = 1, .evenDuringTransition = true});
}

bool RoomBase::IsAnyPaintingUnlocked() const {
  // Empty entries and frames that found no picture are passed over. A list of frames that are all
  // without a picture gives false, as an empty list does.
  return std::ranges::any_of(paintings, [](const Ref<Painting>& painting) { return painting && !painting->IsDestroyed; });
}

// ---- What its things ask and tell ----

const SceneObject* RoomBase::Door() const { return roomDoor ? roomDoor->Object() : nullptr; }
void RoomBase::PlayGame(GamesList game) { gamesManager->PlayGame(game); }

void RoomBase::ToggleButtons(bool shown) {
  if (uiManager) uiManager->ToggleAllButtons(shown);
}

void RoomBase::ToggleGamesButton() {
  if (uiManager) uiManager->ToggleGamesButton(true);
}

void RoomBase::TryShowNews() {
  // Both calls only try: shop and games decide for themselves whether there is something to
  // announce.
  if (shopController) shopController->TryNotifyIfCanPurchaseNewEgg();
  if (gamesManager) gamesManager->TryShowNotification();
}

void RoomBase::TeleportStatusChanged(AnimalTypes type) {
  if (shopController) shopController->UpdateTeleportStatus(type);
}

void RoomBase::BringWinter() {
  if (backgroundLoader) backgroundLoader->LoadCustomBackground();
}

void RoomBase::StartBirthday(SceneObject* animal) {
  if (bdayController) bdayController->StartCelebration(animal->Find<AnimalBehaviour>(), CelebrationTypes::BirthdayParty);
}

void RoomBase::FirstEggHatched() {
  constexpr const char* FIRST_GIFT_COINS = "FirstGiftCoins";
  // The saved number makes this a one-time gift. It is written only after the gift was made, so a
  // room without a gifts manager leaves it at 0 and a later call can still give the gift.
  if (SavedData::GetInt(FIRST_GIFT_COINS) == 0 && giftsManager) {
    giftsManager->CreateGiftWithDailyReward();
    SavedData::SetInt(FIRST_GIFT_COINS, 1);
  }
  TryActivateFoodUI();
}

/// It finds a bed and a trampoline: at once in the main room, where they belong.
void RoomBase::FirstAnimalGrows() {
  // Both gifts are saved for the main room whichever room this is, and before the return below.
  // Elsewhere they stay saved only, while the main room also creates the two toys' gifts now.
  GiftsDataManager::Instance().AddLevelItemGift(RoomID::Main, 0).AddLevelItemGift(RoomID::Main, 0).SaveGifts();
  if (roomID != RoomID::Main) return;
  for (UnlockableItemType toy : {UnlockableItemType::Bed1, UnlockableItemType::Trampoline}) CreateItemLevelGift(int(toy));
}

void RoomBase::AnimalHasGrown(SceneObject*) {
  // Every grown creature leads to this check, whichever it is; the room only passes on the event
  // and leaves the choice of items to the display.
  if (itemsDisplay) itemsDisplay->TryGiveAnimalItems();
}

int64_t RoomBase::GetTime() { return int64_t(DateTime::UtcNow().UnixSeconds()); }
