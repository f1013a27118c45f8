/*
 * Furnishes the main room with its level toys and stages the arrival of the portal. Level toys are
 * saved and mapped by their index in the table. The portal's box opens its locks as two kinds of
 * animals grow; when it opens, the portal state is set first, then the camera travels, the box
 * drops and the portal toy takes its place. On later visits Init reads that state to decide
 * whether the box is still needed.
 */
#include "game/toys/items/items_display_main_room.h"
#include "engine/scene/authored.h"
#include "engine/scene/tween.h"
#include "game/creatures/adult/animal_behaviour.h"
#include "game/frame/audio/interaction_sounds.h"
#include "game/frame/audio/main_room_toys_sounds.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/input/camera_movement.h"
#include "game/frame/input/sight.h"
#include "game/frame/motion/reveal.h"
#include "game/frame/progress/animal_data_manager.h"
#include "game/frame/progress/christmas_event_data_manager.h"
#include "game/frame/progress/player_data_manager.h"
#include "game/frame/progress/temp_data_manager.h"
#include "game/frame/scenes/room.h"
#include "game/frame/util/extensions.h"
#include "game/toys/gifts/gifts_manager.h"
#include "game/toys/machines/demasking_machine.h"
#include "game/toys/portal/collectable_stars_controller.h"
#include "game/toys/portal/portal_box.h"
#include "game/toys/portal/portal_controller.h"
#include "sdk/analytics/google_analytics.h"
#include "sdk/save/saved_data_helper.h"

namespace {
constexpr float CAMERA_TIME = 1.5f;            // from wall to wall, seconds
constexpr float DROP_TIME = 0.7f;              // seconds
constexpr float RIGHT_OF_PORTAL = 4, BURST_HEIGHT = 3;       // units
}  // namespace

void ItemsDisplayMainRoom::Init() {
  TempDataManager::Instance().JumperToysCount = LevelToyCount();
  // A room without the box has nothing more to prepare.
  if (!portalBox) return;
  portalBox->OnOpening.Add(this, &ItemsDisplayMainRoom::OnBoxOpening);
  portalBox->OnBoxOpen.Add(this, [this] { StartRoutine(DropBoxAndOpen()); });
  // Once the portal is earned the box goes at once. Before that it is set up as soon as one animal
  // has reached the required stage.
  if (IsPortalAvailable()) UnloadPortalBox();
  else if (AnimalDataManager::Instance().GetAnimalsCount(portalData->unlockAfterAnimalLifeType) > 0) InitBox();
}

void ItemsDisplayMainRoom::DisplayItems() {
  for (int i = 0; i < LevelToyCount(); ++i)
    if (IsUnloadedItemUnlocked(UnlockedItemTypesKeys::SortedItemUnlocked, i, true)) LoadMinigameUnlockableItem(i);
  ItemsDisplayBase::DisplayItems();
}

bool ItemsDisplayMainRoom::LoadMinigameUnlockableItem(int index) {
  // Saved before the early return below, so a machine that came as a gift counts for this index
  // too.
  SavedDataHelper::SetBool(SaveKey(UnlockedItemTypesKeys::SortedItemUnlocked, index), true);
  const JumperUnlockableToyData& row = items->toyData[size_t(index)];
  if (row.toyType == UnlockableItemType::DemaskingMachine && DemaskingMachine) {         // it came as a gift before
    // The same object now stands under this index as well, which stops the level toy from being
    // offered again. False keeps it from springing up a second time.
    itemsMap[index] = DemaskingMachine.Get();
    return false;
  }
  // The trampoline moves aside just during the event, and just when the scene gives it another
  // spot; else the null below leaves it at its row's position.
  bool makesRoom = row.toyType == UnlockableItemType::Trampoline && customTrampolineTransform &&
                   ChristmasEventDataManager::Instance().IsChristmasEventEnabled();
  itemsMap[index] = LoadItem(row, makesRoom ? customTrampolineTransform.Get() : nullptr);
  // The portal box has to shift along with the trampoline.
  if (makesRoom && portalBox && customPortalBoxTransform) portalBox->SetPosition(customPortalBoxTransform->Position());
  return true;
}

void ItemsDisplayMainRoom::TrackUnlocked(int index) const {
  GoogleAnalytics::TrackEvent(TOY_TRACKING_CATEGORY, "Unlock Main Room Toy", EnumName(items->toyData[size_t(index)].toyType));
}

Vec2 ItemsDisplayMainRoom::GetMinMax() const {
  const Vec2 range = ItemsDisplayBase::GetMinMax();
  // Until the portal stands, its box counts towards the width. Afterwards both ends of the stars
  // do: 0 to 8 with stars from -2 to 12 gives -2 to 12.
  if (!PortalController) return portalBox ? Including(range, portalBox->Position().x) : range;
  const Vec2 stars = starsController->GetMinMaxStars();
  return Including(Including(range, stars.x), stars.y);
}

// ---- The portal, and the box in which it comes ----

void ItemsDisplayMainRoom::InitBox() {
  const auto hasGrown = [this](AnimalTypes type) { return AnimalDataManager::Instance().AnimalExists(type, portalData->unlockAfterAnimalLifeType); };
  // Animals that have grown already have their locks open from the start.
  portalBox->Init(hasGrown(portalData->unlockAfterAnimal1), hasGrown(portalData->unlockAfterAnimal2));
}

void ItemsDisplayMainRoom::TrySpawnPortalBox(AnimalBehaviour* animal) {
  // With both locks open there is nothing left for another animal to do.
  if (!portalBox || portalBox->IsBothUnlocked()) return;
  const AnimalTypes type = animal->AnimalType();
  // The first call reveals the box, with locks set from the animals on record. Later calls open
  // the lock that belongs to the animal, and other kinds change nothing.
  if (!portalBox->Object()->IsActive()) {
    InitBox();
    SoundController::PlayInteractionSound(InteractionSounds::GiftAppear);
    Reveal(portalBox->boxSkeleton->Object());
  } else if (type == portalData->unlockAfterAnimal1 || type == portalData->unlockAfterAnimal2) {
    portalBox->UnlockLock(type == portalData->unlockAfterAnimal1, animal);
  }
}

/// With the coins, before the box flies: whoever leaves the room meanwhile finds the portal, and no second box.
void ItemsDisplayMainRoom::OnBoxOpening() {
  const bool hasSheep = AnimalDataManager::Instance().AnimalExists(portalData->spawnEgg);
  // The egg is for players who don't have that animal yet; the others get coins.
  PlayerDataManager::Instance().PortalState = hasSheep ? PortalStates::SpawnCoins : PortalStates::SpawnEgg;
  GiftsManager::instance->CreateCoinsGift(portalData->boxUnlockBonusCoins, true);
}

/// For the screen's shape at this moment: it may be turned while the box flies.
float ItemsDisplayMainRoom::PortalViewX() const {
  // Puts the right edge of the view 4 units past the portal: with the portal at 20 and a half
  // width of 6 the camera goes to 18, and the edge lies at 24.
  return GetSpecialItemData(SpecialUnlockableItems::PortalToy)->ToyPosition().x + RIGHT_OF_PORTAL - Room::current->camMovement->CameraHalfWidth();
}

Routine ItemsDisplayMainRoom::DropBoxAndOpen() {
  co_await Sight::Turn();                      // the player may have tapped it on the way to another sight
  // Not used by name, but it lives until the routine ends, which the wait at the bottom delays
  // until the box is gone.
  const Sight portal;
  const Vec3 place = GetSpecialItemData(SpecialUnlockableItems::PortalToy)->ToyPosition();
  // Keeps its height, so that it hangs over the portal's place and can drop straight down.
  portalBox->SetPosition({place.x, portalBox->Position().y, place.z});
  // Widened before the camera sets out, so that the room reaches as far as the portal.
  Room::current->ExtendRoomWidth(place.x);
  co_await Sight::GoTo(PortalViewX(), CAMERA_TIME);
  // Stays off during the drop; OpenBox turns it on again.
  Room::current->camMovement->SetAllowMovement(false);
  // The target is worked out anew, as the screen may have been turned during the first move.
  Room::current->camMovement->MoveCameraTo(PortalViewX(), CAMERA_TIME);
  SoundController::PlayMainRoomToySound(MainRoomToysSounds::PortalBoxDown, {.spatial = true, .x = place.x});
  Tweens::MoveY(portalBox->Object(), place.y, DROP_TIME).SetEase(Ease::InQuart).OnComplete([this] { OpenBox(); });
  // OpenBox destroys the box at the end of the drop, which empties the reference and ends this
  // wait.
  co_await Until([this] { return !portalBox; });
}

void ItemsDisplayMainRoom::OpenBox() {
  // Comes first because it needs the box's position, which is gone after the unloading.
  portalBox->PlayFx(portalBox->Position() + Vec3(0, BURST_HEIGHT, 0));
  UnloadPortalBox();
  UnlockSpecialItem(SpecialUnlockableItems::PortalToy);
  // The portal has to be loaded by now to be counted in the room's width.
  Room::current->ExtendRoom(true);
  Room::current->camMovement->MoveCameraTo(PortalViewX(), CAMERA_TIME);
  Room::current->camMovement->SetAllowMovement(true);
}

void ItemsDisplayMainRoom::UnloadPortalBox() {
  // Destroyed immediately, since its assets would still be in use when ReleaseUnused looks for
  // idle ones.
  portalBox->Object()->DestroyNow();
  Assets::ReleaseUnused();
}

bool ItemsDisplayMainRoom::IsPortalAvailable() const { return PlayerDataManager::Instance().PortalState != PortalStates::Unavailable; }

bool ItemsDisplayMainRoom::IsJumperUnlockableItemUnlocked(UnlockableItemType type) const {
  for (int i = 0; i < LevelToyCount(); ++i)
    if (items->toyData[size_t(i)].toyType == type) return bool(FindOr(itemsMap, i));
  return false;
}

REGISTER_COMPONENT(ItemsDisplayMainRoom)
