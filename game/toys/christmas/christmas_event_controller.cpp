/*
 * Links the calendar's window to the room: a door's gift is handed out by its type, and
 * decorations are rebuilt when a tree is loaded. Init comes first, because
 * SetReferencesAndLoadGifts asks the calendar for its unlocked days. A decoration won while the
 * calendar is open is shrunk to nothing and queued in unlockedGifts; closing the calendar starts
 * the queue, and the end of each pop-in calls for the next. One that is loaded while it is closed
 * isn't queued and simply stands there.
 */
#include "game/toys/christmas/christmas_event_controller.h"
#include "engine/scene/authored.h"
#include "game/coins/coins_bar.h"
#include "game/creatures/roster/animals_manager.h"
#include "game/frame/audio/animal_sounds.h"
#include "game/frame/audio/interaction_sounds.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/input/camera_movement.h"
#include "game/frame/input/hover_feedback.h"
#include "game/frame/progress/christmas_event_data_manager.h"
#include "game/frame/progress/player_data_manager.h"
#include "game/frame/scenes/room.h"
#include "game/toys/christmas/advent_calendar.h"
#include "game/toys/christmas/advent_day.h"
#include "game/toys/christmas/christmas_decoration.h"
#include "game/toys/christmas/christmas_party_controller.h"
#include "game/toys/christmas/toy_calendar.h"
#include "game/toys/christmas/toy_christmas_giftbox.h"
#include "game/toys/christmas/toy_christmas_tree.h"
#include "game/toys/items/items_display_main_room.h"

namespace {

constexpr const char* GIFTS_DATA_FOLDER = "ChristmasGifts/Data";
constexpr float DECORATION_POPIN_ANIM_DURATION = 0.5f;
constexpr float BASE_ROOM_WIDTH = 22;          // further right the room may not reach yet
constexpr float MOVE_TO_GIFT_TIME = 4.2f;      // seconds from wall to wall

ChristmasEventDataManager& ChristmasEvent() { return ChristmasEventDataManager::Instance(); }

}  // namespace

void ChristmasEventController::Enabled() {
  if (!adventCalendar) return;
  adventCalendar->OnGiftUnlock.Add(this, &ChristmasEventController::UnlockChristmasGift);
  adventCalendar->OnCalendarClose.Add(this, &ChristmasEventController::OnCalendarClose);
}

void ChristmasEventController::Disabled() {
  if (!adventCalendar) return;
  adventCalendar->OnGiftUnlock.Remove(this, &ChristmasEventController::UnlockChristmasGift);
  adventCalendar->OnCalendarClose.Remove(this, &ChristmasEventController::OnCalendarClose);
}

void ChristmasEventController::Init(EggRewardsCollectablesController* eggRewards) {
  giftsData = LoadChristmasGifts(GIFTS_DATA_FOLDER);
  // The calendar is built from the loaded gifts and the record of those unlocked, and it must
  // exist here; the party controller may be missing.
  adventCalendar->Init(giftsData, ChristmasEvent().UnlockedChristmasGifts(), eggRewards);
  if (partyController) partyController->Initialize();
}

void ChristmasEventController::Unload() {
  if (adventCalendar) adventCalendar->Object()->Destroy();
  Object()->Destroy();
}

// ---- The calendar beside the tree ----

void ChristmasEventController::SetReferencesAndLoadGifts(ToyChristmasTree* tree) {
  christmasTree = tree;
  calendarToy = tree->Calendar();
  giftbox = tree->GiftBox();
  // With the calendar already unlocked, UnlockCalendar skips the gift box and only brings out the
  // toy. Otherwise the box waits for a tap, which leads to the same method.
  if (ChristmasEvent().IsAdventCalendarUnlocked()) {
    UnlockCalendar();
    LoadUnlockedGifts();
    return;
  }
  giftbox->Object()->SetActive(true);
  giftbox->OnGiftBoxClick.Add(this, &ChristmasEventController::UnlockCalendar);
  spawnFX.Instantiate(giftbox->Object(), giftbox->Position());
}

void ChristmasEventController::UnlockCalendar() {
  // True only on the way from the gift box. Its handler is removed and the flag stored, so the box
  // is opened once and later loads go straight to the calendar.
  if (!ChristmasEvent().IsAdventCalendarUnlocked()) {
    giftbox->Object()->SetActive(false);
    giftbox->OnGiftBoxClick.Remove(this, &ChristmasEventController::UnlockCalendar);
    spawnFX.Instantiate(calendarToy->Object(), calendarToy->Position());
    SoundController::PlayInteractionSound(InteractionSounds::BoxOpen, {.spatial = true, .x = giftbox->Position().x});
    ChristmasEvent().SetIsAdventCalendarUnlocked(true);
  }
  ManageCalendarToyAppearance(true);
}

// `isSpawned` is true when the toy first appears or is loaded, false after the calendar was
// closed. A complete calendar hides the toy for good and leaves the rug; otherwise the toy idles
// only while some day can be opened.
void ChristmasEventController::ManageCalendarToyAppearance(bool isSpawned) {
  if (!calendarToy) return;
  if (adventCalendar->IsComplete()) {
    calendarToy->HidePermanently(!isSpawned);
    christmasTree->Rug()->SetActive(true);
    return;
  }
  if (isSpawned) {
    calendarToy->Object()->SetActive(true);
    christmasTree->Rug()->SetActive(true);
  }
  calendarToy->EnableIdleAnimation(adventCalendar->IsAnyDayAvailable());
}

void ChristmasEventController::OnCalendarClose() {
  ShowUnlockedGifts(true);
  ManageCalendarToyAppearance(false);
}

bool ChristmasEventController::IsCalendarOpened() const { return adventCalendar && adventCalendar->Object()->IsActive(); }

// ---- Gifts ----

void ChristmasEventController::UnlockChristmasGift(const ChristmasGift& gift) {
  // The unchecked casts rely on Type() matching the class. ChristmasDecorationGiftData keeps to
  // this by reporting every giftType other than ChristmasTree as Decoration.
  switch (gift->Type()) {
    case ChristmasGiftType::Coins: return GiveCoins(static_cast<const ChristmasCoinsGiftData&>(*gift));
    case ChristmasGiftType::Cloth: return UnlockClothes(static_cast<const ChristmasClothGiftData&>(*gift));
    case ChristmasGiftType::Egg: return UnlockNewEgg(static_cast<const ChristmasEggGiftData&>(*gift));
    case ChristmasGiftType::ChristmasTree:
    case ChristmasGiftType::Decoration: return PutUp(static_cast<const ChristmasDecorationGiftData&>(*gift));
  }
}

/// Coins, clothes and the egg are the player's since their door was opened; the room is decorated anew each time.
void ChristmasEventController::LoadUnlockedGifts() {
  // The cast picks by class, so the tree and the decorations pass and all other gifts give null.
  for (const AdventDay* day : adventCalendar->UnlockedAdventDays())
    if (auto* decoration = dynamic_cast<const ChristmasDecorationGiftData*>(day->GiftData().get())) PutUp(*decoration);
}

void ChristmasEventController::PutUp(const ChristmasDecorationGiftData& data) {
  if (!christmasTree) return;                  // the next visit with a tree shows it
  if (data.Type() == ChristmasGiftType::ChristmasTree) UnlockChristmasTree(data);
  else UnlockChristmasDecoration(data);
}

void ChristmasEventController::UnlockChristmasTree(const ChristmasDecorationGiftData& data) {
  // Stored before anything else, since UnlockChristmasTreeDecoration and ShowUnlockedGifts look at
  // it to learn whether a tree stands.
  christmasTreeObject = data.InRoom().Instantiate<ChristmasDecoration>(christmasTree->DecorationsParent());
  calendarToy->ApplyAfterUnlockPosition();
  christmasTree->Hover()->Object()->SetActive(true);
  EnqueueUnlockedGift(christmasTreeObject.Get());
}

void ChristmasEventController::UnlockChristmasTreeDecoration(const ChristmasDecorationGiftData& data) {
  auto* decoration = data.OnTree().Instantiate<ChristmasDecoration>(christmasTree->DecorationsParent());
  if (!decoration) return;
  treeDecorations.push_back(decoration);
  // With a tree the decoration queues like any other gift. Without one, all tree decorations are
  // hidden, and the flag lets ShowUnlockedGifts bring them out once there is a tree and the queue
  // has run empty.
  if (christmasTreeObject) {
    EnqueueUnlockedGift(decoration);
  } else {
    ShowTreeDecorations(false, false);
    showDecorationsAfterPopup = true;
  }
}

/// What only hangs on the tree has no template for the room.
void ChristmasEventController::UnlockChristmasDecoration(const ChristmasDecorationGiftData& data) {
  // The three checks are independent. A gift with a room template that is also a tree decoration
  // makes two objects; if the tree stands and the calendar is open, both are queued, the one for
  // the room first.
  if (data.InRoom().Exists()) EnqueueUnlockedGift(data.InRoom().Instantiate<ChristmasDecoration>(decorationsParent.Get()));
  if (data.isTreeDecoration) UnlockChristmasTreeDecoration(data);
  if (data.hasCustomBackground && Room::current) Room::current->BringWinter();
}

void ChristmasEventController::GiveCoins(const ChristmasCoinsGiftData& data) {
  // The payment doesn't need a bar on the screen; only the refreshed text does.
  CoinsBar::Pay(data.amount);
  if (CoinsBar::instance) CoinsBar::instance->UpdateText();
}

void ChristmasEventController::UnlockClothes(const ChristmasClothGiftData& data) {
  PlayerDataManager::Instance().UnlockCloth(data.clothType, data.clothName);
}

void ChristmasEventController::UnlockNewEgg(const ChristmasEggGiftData& data) {
  if (AnimalsManager::instance) AnimalsManager::instance->SpawnNewAnimal(data.animalType, true, CameraMoveTypesOnSpawn::Animated);
  // Only this gift closes the calendar; the others leave it open for the next door.
  adventCalendar->Close();
}

// ---- What waits until the calendar is closed ----

void ChristmasEventController::EnqueueUnlockedGift(ChristmasDecoration* decoration) {
  // A closed calendar means that the decoration is being loaded, not won: it keeps its size and
  // skips the pop-in. A template that gave no object is dropped here too.
  if (!decoration || !IsCalendarOpened()) return;
  decoration->SetScale({});
  unlockedGifts.push_back(decoration);
}

void ChristmasEventController::PopIn(ChristmasDecoration& decoration, std::function<void(bool)> done) {
  spawnFX.Instantiate(decoration.Object(), decoration.Pivot()->Position());
  decoration.PlayPopInAnimation(std::move(done), DECORATION_POPIN_ANIM_DURATION);
}

// Takes one gift from the queue and is called again when that one stands. PlayPopInAnimation hands
// back false, so of three gifts only the first may move the camera, and the other two spring up
// without a move.
void ChristmasEventController::ShowUnlockedGifts(bool moveToUnlockedPosition) {
  if (unlockedGifts.empty()) {
    // Reached after the last gift, so a tree from the same queue already stands when its
    // decorations follow. The exchange clears the flag, and they come out once.
    if (christmasTreeObject && std::exchange(showDecorationsAfterPopup, false)) ShowTreeDecorations(true, true);
    return;
  }
  const Ref<ChristmasDecoration> decoration = unlockedGifts.front();
  unlockedGifts.pop_front();
  // The object was destroyed while it waited. The permission to move the camera passes on to the
  // next gift.
  if (!decoration) return ShowUnlockedGifts(moveToUnlockedPosition);
  PopIn(*decoration, [this](bool move) { ShowUnlockedGifts(move); });
  SoundController::PlayAnimalSound(AnimalSounds::EggHatch);

  const float x = decoration->Pivot()->Position().x;
  const auto* items = dynamic_cast<ItemsDisplayMainRoom*>(ItemsDisplayBase::instance.Get());
  // At x = 20 the camera may go; at x = 25 only if the treadmill is unlocked. Without a main room
  // display just the first test counts.
  const bool isInRoom = x < BASE_ROOM_WIDTH || (items && items->IsJumperUnlockableItemUnlocked(UnlockableItemType::Treadmill));
  CameraMovement* view = CameraMovement::instance.Get();
  if (moveToUnlockedPosition && isInRoom && view && view->AllowMovement()) view->MoveCameraTo(x, MOVE_TO_GIFT_TIME, {}, false);
}

void ChristmasEventController::ShowTreeDecorations(bool isEnabled, bool playAnimation) {
  for (const Ref<ChristmasDecoration>& decoration : treeDecorations) {
    // Decorations that already show are left alone, or they would shrink and spring up again.
    if (isEnabled && decoration->Object()->IsActive()) continue;
    decoration->Object()->SetActive(isEnabled);
    if (!playAnimation) continue;
    decoration->SetScale({});
    // Unlike the queue, these all spring up together, and nothing waits for their end.
    PopIn(*decoration, {});
  }
}

REGISTER_COMPONENT(ChristmasEventController)
