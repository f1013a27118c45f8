#include "game/rooms/room_base.h"
#include "engine/base/wall_clock.h"
#include "engine/scene/clock.h"
#include "game/coins/coins_bar.h"
#include "game/creatures/care/food_items_manager.h"
#include "game/creatures/records/animal_data_manager.h"
#include "game/creatures/trash/trash_manager.h"
#include "game/frame/audio/interaction_sounds.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/input/camera_movement.h"
#include "game/frame/ui/new_item_notification.h"
#include "game/rooms/games_manager.h"
#include "game/rooms/painting.h"
#include "game/rooms/room_ui_manager.h"
#include "game/shop/shop_controller.h"
#include "game/toys/gifts/gifts_manager.h"
#include "game/toys/items/items_display_base.h"
#include "game/toys/items/unlockable_item.h"

void RoomBase::Created() {
  instance = this;
  AnimalDataManager::currentRoom = roomID;
  startTime = Clock::UnscaledTime();
}

void RoomBase::Destroyed() {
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
  uiManager->OnGamesButtonClick().Add(this, [this] { gamesManager->ShowGames(); });
  uiManager->OnShopButtonClick().Add(this, [this] { shopController->ShowShop(); });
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
  if (uiManager->coinsBar) uiManager->coinsBar->onCoinsAdded.RemoveOwner(this);
}

void RoomBase::OnPopupShown() {
  HideNotifications();
  uiManager->foodItemsManager->DeactivateNoDecorateGroup();
}

void RoomBase::OnPopupHidden() { uiManager->foodItemsManager->ActivateNoDecorateGroup(); }

void RoomBase::HideNotifications() {
  if (shopController && shopController->EggNotification()) shopController->EggNotification()->Hide(false);
  if (gamesManager && gamesManager->gamesNotification) gamesManager->gamesNotification->Hide(false);
}

void RoomBase::TryActivateFoodUI() {
  if (uiManager->foodItemsManager) uiManager->foodItemsManager->ActivateFoodBoxUI(false);
}

// ---- Gifts and coins ----

void RoomBase::OnItemLoaded(UnlockableItem* item) { item->Init(); }

void RoomBase::CreateItemLevelGift(int toy) {
  const ToyDataBase* row;
  if (itemsDisplay && itemsDisplay->TryGetLockedUnlockableItemData(toy, row)) giftsManager->CreateItemLevelGift(*row, toy);
}

void RoomBase::AddHatchReward(const Vec3& position) { AddCoinsFromWorld(giftsManager->HatchReward(), position, uiManager->ui.Get()); }

void RoomBase::AddCoinsFromWorld(int coins, const Vec3& position, SceneObject* parent) {
  if (uiManager && uiManager->coinsBar) uiManager->coinsBar->AddCoins(coins, gameCamera->ToScreen(position), parent);
}

SceneObject* RoomBase::CreateCoinInstance(const Vec3& position) {
  TrashBehaviour* coin = trashManager->CreateCoinTrash(position);
  return coin ? coin->Object() : nullptr;
}

void RoomBase::SpawnStarParticles(const Vec3& position) {
  starsFX.Instantiate(nullptr, position - Vec3(0, 0, 1));
  SoundController::PlayInteractionSound(InteractionSounds::BoxOpen, {.evenDuringTransition = true});
}

bool RoomBase::IsAnyPaintingUnlocked() const {
  return std::any_of(paintings.begin(), paintings.end(), [](const Ref<Painting>& painting) { return painting && !painting->IsDestroyed; });
}

// ---- Helpers for what lives here ----

bool RoomBase::ObjIsInCameraArea(const SceneObject* object, float padding) const {
  return std::abs(object->Position().x - gameCamera->Position().x) <= gameCamera->HalfWidth() + padding;
}

void RoomBase::SetCameraX(float x, bool clamp) {
  if (camMovement) camMovement->SetPosition(x, clamp);
}

int64_t RoomBase::GetTime() { return int64_t(DateTime::UtcNow().UnixSeconds()); }
