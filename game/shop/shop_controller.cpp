/*
 * Fills the shop with a button for each listed creature and decides what a tap on one does.
 * Initialize must come first: it builds the rows and the map of what is bought, from which
 * RefreshShop fills the buttons each time the shop is shown. A tap goes through OnClick, which
 * calls the creature over, sells it, starts the food game or points at its parents. The same map
 * and the player's coins decide what the badge on the room's shop button shows.
 */
#include "game/shop/shop_controller.h"
#include "engine/base/find.h"
#include "engine/scene/authored.h"
#include "game/coins/coins_bar.h"
#include "game/creatures/roster/animals_manager.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/audio/ui_sounds.h"
#include "game/frame/progress/animal_data_manager.h"
#include "game/frame/progress/christmas_event_data_manager.h"
#include "game/frame/progress/egg_rewards_data.h"
#include "game/frame/progress/player_data_manager.h"
#include "game/frame/progress/portal_data.h"
#include "game/frame/progress/temp_data_manager.h"
#include "game/frame/ui/popups_manager.h"
#include "game/rooms/games_manager.h"
#include "game/rooms/main_room.h"
#include "game/rooms/second_room.h"
#include "game/rooms/teleport_tutorial.h"
#include "game/shop/shop_item_button.h"
#include "game/toys/items/items_display_base.h"
#include "game/toys/machines/machine.h"
#include "sdk/analytics/tracking_manager.h"
#include "sdk/save/saved_data_helper.h"

namespace {

constexpr float SCROLL_TIME = 0.3f;            // seconds, to the parents of one that is bred

/// In the second room the player first learns how to call creatures over.
bool IsTutorialRunning() {
  const RoomBase* room = RoomBase::instance.Get();
  return room && room->roomID == RoomID::Second && !PlayerDataManager::Instance().CompletedTeleportingTutorial;
}

}  // namespace

// ---- What it lists ----

void ShopController::Initialize() {
  const ChristmasEventDataManager& event = ChristmasEventDataManager::Instance();
  isChristmasEvent = event.IsChristmasEventEnabled();
  // Needs isChristmasEvent set already, as does IsPurchasable in the loop below.
  OrderRows();
  isPurchased.clear();
  // Only creatures sold for coins get a key, so a missing key means "not for sale", which is
  // different from false, "not bought yet".
  for (const TableAsset<AnimalSpawnData>& row : rows)
    if (IsPurchasable(*row)) isPurchased[row->animalType] = row->owned || IsAnimalUnlocked(row->animalType);
}

/// The event's creature comes last while the event runs, and not at all before.
void ShopController::OrderRows() {
  const ChristmasEventDataManager& event = ChristmasEventDataManager::Instance();
  rows.clear();
  // With the list A, E, B, where E is the event's creature, a running event gives A, B, E. Without
  // the event the list stays A, E, B if the egg is enabled, and shrinks to A, B if not.
  for (AnimalTypes type : animalsData)
    if (type != event.EventAnimalType() || (!isChristmasEvent && event.IsChristmasEggEnabled())) rows.emplace_back("AnimalSpawnData/" + EnumName(type));
  if (isChristmasEvent && Contains(animalsData, event.EventAnimalType()))
    rows.emplace_back("AnimalSpawnData/" + EnumName(event.EventAnimalType()));
}

bool ShopController::IsAnimalUnlocked(AnimalTypes type) { return AnimalDataManager::Instance().AnimalExists(type); }

bool ShopController::IsPurchasable(const AnimalSpawnData& row) const {
  // While the event runs its creature is listed but not sold, whatever its row says.
  return row.purchaseType == PurchaseTypes::Shop && !(isChristmasEvent && row.animalType == ChristmasEventDataManager::Instance().EventAnimalType());
}

bool ShopController::IsPurchased(const AnimalSpawnData& row) const { return FindOr(isPurchased, row.animalType); }

void ShopController::UpdateShopAnimal(AnimalTypes type, bool value) {
  // Changes existing keys only. Adding one here would make the badge treat a creature that isn't
  // for sale as something to buy.
  if (auto found = isPurchased.find(type); found != isPurchased.end()) found->second = value;
}

const AnimalSpawnData* ShopController::Row(AnimalTypes type) const {
  for (const TableAsset<AnimalSpawnData>& row : rows)
    if (row->animalType == type) return &*row;
  return nullptr;
}

PictureAsset ShopController::GetAnimalEggSprite(AnimalTypes type) const {
  const AnimalSpawnData* row = Row(type);
  return row ? row->egg : PictureAsset();
}

bool ShopController::OpensSomething(AnimalTypes type) {
  const TableAsset<PortalData> portal = PortalData::Load();
  // The portal's two creatures count in any room, but the second room's creature only while the
  // player is in the main room and its door is visible.
  if (type == portal->unlockAfterAnimal1 || type == portal->unlockAfterAnimal2) return true;
  const MainRoom* room = dynamic_cast<const MainRoom*>(RoomBase::instance.Get());
  return type == SecondRoom::UNLOCKING_ANIMAL && room && room->RoomDoorVisible();
}

/// And the restaurants can be played.
bool ShopController::IsWonAtRestaurants(AnimalTypes type) {
  const GamesManager* games = RoomBase::instance ? RoomBase::instance->gamesManager.Get() : nullptr;
  return games && EggRewardsData::Load()->Find(type) && games->CanBePlayed(GamesList::Food);
}

// ---- Showing ----

ShopItemButton* ShopController::ButtonOf(AnimalTypes type) const {
  for (const Ref<ShopItemButton>& button : shopButtons)
    if (button && button->AnimalData() && button->AnimalData()->animalType == type) return button.Get();
  return nullptr;
}

void ShopController::ShowShop() {
  RefreshShop();
  if (newItemNotification) {
    newItemNotification->HidePermanent();
    newItemNotification->HideNewContentNotification();
  }
  popupManager->ShowPopup(Popups::Shop);
  SoundController::PlayUISound(UISounds::ButtonClick);
}

void ShopController::RefreshShop() {
  // What the machine is making counts as bought, so that OnBuy refuses to sell it a second time.
  if (const Machine* machine = RoomBase::instance->itemsDisplay->MatchingMachine.Get()) UpdateShopAnimal(machine->AnimalInTheMaking(), true);
  // Buttons are kept between openings and only the lacking ones are made, so each gets its click
  // handlers once. The handlers ask the button for its creature at the time of the tap, because a
  // refresh may have given it another row.
  while (shopButtons.size() < rows.size()) {
    ShopItemButton* button = buttonTemplate.Instantiate<ShopItemButton>(content->Object());
    // The loop below needs a button for every row, so it must not be reached with fewer.
    if (!button) return;
    button->OnClick().Add(this, [this, button] { OnClick(button->AnimalData()->animalType); });
    button->priceButton->onClick.Add(this, [this, button] { OnClick(button->AnimalData()->animalType); });
    shopButtons.push_back(button);
  }
  for (size_t i = 0; i < rows.size(); ++i) {
    const AnimalSpawnData& row = *rows[i];
    shopButtons[i]->SetKeySprite(row.lockKeySprite);
    shopButtons[i]->SetAnimalData(row, IsPurchasable(row), IsPurchased(row), OpensSomething(row.animalType), IsWonAtRestaurants(row.animalType));
  }
}

void ShopController::UpdateTeleportStatus(AnimalTypes type) {
  if (ShopItemButton* button = ButtonOf(type)) button->UpdateTeleportStatus();
}

// ---- Tapping a creature ----

void ShopController::OnClick(AnimalTypes type) {
  // The order of these checks matters: a creature the player has is called over even if it is also
  // for sale. One that is for sale never leads to the restaurants or to the hint, even when it is
  // bought but not there yet; OnBuy then does nothing.
  if (IsAnimalUnlocked(type)) return CallOver(type);
  if (const AnimalSpawnData* row = Row(type); row && IsPurchasable(*row)) return OnBuy(*row);
  if (!IsWonAtRestaurants(type)) return ShowAnimalCombinationHint(type);
  // Stored before the game starts, so that the choice is already there when it does.
  TempDataManager::Instance().SelectedLockedAnimalForHint = type;
  RoomBase::instance->gamesManager->PlayGame(GamesList::Food);
}

void ShopController::CallOver(AnimalTypes type) {
  const SecondRoom* second = dynamic_cast<const SecondRoom*>(RoomBase::instance.Get());
  // During the tutorial the creature goes to the tutorial's own spot and the tutorial closes the
  // shop. If it can't be moved the shop stays open, and in neither case is the use tracked.
  if (TeleportTutorial* tutorial = second ? second->GetTeleportTutorial() : nullptr; tutorial && tutorial->IsRunning()) {
    if (RoomBase::instance->animalsManager->MoveAnimalOnscreen(type, tutorial->GetSpawnPosition(), true)) tutorial->CloseShop();
    return;
  }
  if (!RoomBase::instance->animalsManager->MoveAnimalOnscreen(type, true)) {
    SoundController::PlayUISound(UISounds::NotEnough);
    return;
  }
  TrackingManager::TrackTeleportUsage(RoomBase::instance->roomID);
  popupManager->CloseActivePopup();
}

void ShopController::OnBuy(const AnimalSpawnData& row) {
  if (IsPurchased(row) || scrollView->isOpening) return;     // a tap then was meant for the room
  // Having exactly the price is enough.
  if (PlayerDataManager::Instance().Coins < row.price) {
    coinsBar->CoinsNotEnough();
    SoundController::PlayUISound(UISounds::NotEnough);
    return;
  }
  // Marked before anything else happens, so that another tap is refused by the check above and the
  // badge below no longer counts this creature.
  isPurchased[row.animalType] = true;
  RoomBase::instance->animalsManager->SpawnNewAnimal(row.animalType, false, CameraMoveTypesOnSpawn::Instant);      // is heard too
  coinsBar->RemoveCoins(row.price);
  popupManager->CloseActivePopup();
  TryNotifyIfCanPurchaseNewEgg();
  if (ShopItemButton* button = ButtonOf(row.animalType)) button->Notification()->TryRemoveNotification();
}

void ShopController::ShowAnimalCombinationHint(AnimalTypes result) {
  TableAsset<MatchingSchemeData> scheme = MatchingSchemeData::Load();
  const AnimalCombination* parents = scheme->TryGetAnimalCombination(result);
  if (!parents) {
    SoundController::PlayUISound(UISounds::NotEnough);
    return;
  }
  // Stops the pulses of an earlier hint, so that only the two parents stand out.
  for (const Ref<ShopItemButton>& button : shopButtons) button->ResetColorAndScale();
  const ShopItemButton* upper = nullptr;               // with it in view, the other one is too: they stand in neighbouring rows
  for (AnimalTypes parent : {parents->type1, parents->type2}) {
    ShopItemButton* button = ButtonOf(parent);
    // A parent that isn't listed has no button; the other one is still shown.
    if (!button) continue;
    // The pulse waits as long as the scrolling takes, so it starts when the parents are in view.
    button->PlayPulsateAnimation(SCROLL_TIME);
    // A larger y is higher up: of -100 and -400, the button at -100 is chosen.
    if (!upper || button->Position().y > upper->Position().y) upper = button;
  }
  if (upper) scrollView->ScrollTo(upper->Find<UiRect>(), SCROLL_TIME);
  SoundController::PlayUISound(UISounds::ButtonClick);
}

// ---- The badge ----

void ShopController::TryNotifyIfCanPurchaseNewEgg() {
  if (!newItemNotification || IsTutorialRunning()) return;
  const int coins = PlayerDataManager::Instance().Coins;
  const AnimalSpawnData* affordable = nullptr;
  // Takes the first match in the order of the rows, not the cheapest: with 50 coins and prices of
  // 40 and then 30, it is the one for 40.
  for (const TableAsset<AnimalSpawnData>& row : rows)
    if (!affordable && isPurchased.contains(row->animalType) && !IsPurchased(*row) && row->price <= coins) affordable = &*row;
  // In any other state the badge is left as it is, except that it is hidden when nothing can be
  // bought.
  if (newItemNotification->State() != NotificationState::CanBeEnabled) {
    if (!affordable) newItemNotification->Hide(false);
    return;
  }
  // The egg is shown only while no flag is saved for that creature. With the flag set, or with
  // nothing affordable, the notice of new content is used instead.
  if (affordable && !SavedDataHelper::GetBool("notif_" + EnumName(affordable->animalType)))
    newItemNotification->Show(ButtonNotificationType::NewShopItem, affordable->egg, 0);
  else newItemNotification->ShowNewContentNotification();
}

REGISTER_COMPONENT(ShopController)
