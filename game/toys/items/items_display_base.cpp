/*
 * Loads a room's toys from table rows, keeps them in maps by kind and tells which are still
 * locked. LoadItem creates the object, reports it to the hover controller and the room, and brings
 * its companions; the caller's map entry then makes it count as unlocked. DisplayItems restores
 * what was earned before without any show, while the Unlock methods load one toy and let it spring
 * up. A derived room supplies the tables and the loading of level toys. The asking methods hand
 * out a row just for things that aren't loaded and have a template.
 */
#include "game/toys/items/items_display_base.h"
#include "engine/scene/template.h"
#include "game/creatures/beds/bed_behaviour.h"
#include "game/frame/audio/moment_sounds.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/input/hover_feedback.h"
#include "game/frame/input/hover_feedback_controller.h"
#include "game/frame/motion/reveal.h"
#include "game/frame/progress/animal_data_manager.h"
#include "game/frame/scenes/room.h"
#include "game/frame/util/extensions.h"
#include "game/toys/gifts/gifts_manager.h"
#include "sdk/save/saved_data_helper.h"

namespace {

constexpr float TOY_SIZE = 1.6f;               // of most toys, in grown creatures
constexpr float NEXT_TIME = 0.5f;              // seconds until the next thing out of the same box

// A missing key and an entry with an empty reference both count as not loaded.
template <class Map, class Key>
bool IsLoaded(const Map& items, Key key) { return bool(FindOr(items, key)); }

/// What has no template yet is never offered.
bool Give(const ToyDataBase* row, const ToyDataBase*& data) {
  // Written in either case, so a caller never keeps an old row after false.
  data = row && !row->loadPath.empty() ? row : nullptr;
  return data != nullptr;
}

}  // namespace

template <class Action>
void ItemsDisplayBase::ForEachItem(Action&& action) const {
  // Entries may be empty after a failed load. One toy can also stand in two maps, as the demasking
  // machine may in the main room, so an action has to bear being run twice on it.
  for (const auto& [key, item] : itemsMap) if (item) action(item.Get());
  for (const auto& [key, item] : specialItemsMap) if (item) action(item.Get());
  for (const auto& [key, item] : animalItemsMap) if (item) action(item.Get());
  for (const Ref<UnlockableItem>& item : companions) if (item) action(item.Get());
}

void ItemsDisplayBase::Created() { instance = this; }

// ---- Loading ----

UnlockableItem* ItemsDisplayBase::LoadItem(const ToyDataBase& row, const SceneObject* customPlace) {
  if (row.loadPath.empty()) return nullptr;
  // A custom place replaces the row's position for this item alone; companions go to their own.
  UnlockableItem* item = Template(row.loadPath).Instantiate<UnlockableItem>(Object(), customPlace ? customPlace->Position() : row.ToyPosition());
  if (!item) return nullptr;
  SetUpHoverFeedbackReference(item);
  Room::current->OnItemLoaded(item);
  // Companions may bring companions in turn, so rows must not lead back to themselves or this
  // would not end. One that fails to load is left out.
  for (const ToyDataBase& other : row.together)
    if (UnlockableItem* companion = LoadItem(other)) companions.emplace_back(companion);
  return item;
}

/// Things without one of their own have one for each seat.
void ItemsDisplayBase::SetUpHoverFeedbackReference(UnlockableItem* item) {
  HoverFeedbackController* controller = HoverFeedbackController::instance.Get();
  if (!controller) return;
  if (item->hoverFeedback) return controller->AddNewHoverFeedback(item->hoverFeedback.Get());
  for (HoverFeedback* seat : item->Object()->FindAllInChildren<HoverFeedback>()) controller->AddNewHoverFeedback(seat);
}

template <class Row, class Items>
void ItemsDisplayBase::LoadInto(Items& items, const Row& row) {
  UnlockableItem* item = LoadItem(row);
  // A failed load leaves no map entry and no saved flag, so the thing stays locked and can be
  // offered again.
  if (!item) return;
  items[row.type] = item;
  SavedDataHelper::SetBool(row.type, true);
}

void ItemsDisplayBase::DisplayItems() {
  // The check for loaded things makes repeated calls harmless. Animal items follow their saved
  // flag; for special ones the room decides.
  for (const AnimalUnlockableToyData& row : AnimalRows())
    if (!IsLoaded(animalItemsMap, row.type) && SavedDataHelper::GetBool(row.type)) LoadInto(animalItemsMap, row);
  for (const SpecialUnlockableToyData& row : SpecialRows())
    if (!IsLoaded(specialItemsMap, row.type) && Room::current->ShouldLoadSpecialItem(row.type)) LoadInto(specialItemsMap, row);
}

// SortedItemUnlocked with 3 gives "SortedItemUnlocked3". Changing a name in the enum would lose
// what players have saved.
std::string ItemsDisplayBase::SaveKey(UnlockedItemTypesKeys key, int value) { return EnumName(key) + std::to_string(value); }

bool ItemsDisplayBase::IsUnloadedItemUnlocked(UnlockedItemTypesKeys key, int value, bool useOldKey) const {
  if (IsLoaded(itemsMap, value)) return false;
  // With the old key allowed, "ItemUnlocked3" unlocks item 3 as well.
  return SavedDataHelper::GetBool(SaveKey(key, value)) ||
         (useOldKey && SavedDataHelper::GetBool(SaveKey(UnlockedItemTypesKeys::ItemUnlocked, value)));
}

// ---- For the room ----

void ItemsDisplayBase::DisableAllItems() {
  ForEachItem([](UnlockableItem* item) { item->Object()->SetActive(false); });
}

Vec2 ItemsDisplayBase::GetMinMax() const {
  // Starts at 0 on both ends: items at 2 and 5 give 0 to 5, items at -3 and 5 give -3 to 5.
  Vec2 range;
  ForEachItem([&](UnlockableItem* item) {
    range = Including(range, item->ItemTransform()->Position().x);
  });
  return range;
}

void ItemsDisplayBase::TryInitBeds() {
  for (const auto& [key, item] : itemsMap)
    if (auto* bed = dynamic_cast<BedBehaviour*>(item.Get())) bed->TryInitBedWithAnimal();
}

void ItemsDisplayBase::TryGiveAnimalItems() {
  GiftsManager* gifts = GiftsManager::instance.Get();
  int adults = AnimalDataManager::Instance().GetAnimalsCount(AnimalLifeTypes::Adult);
  bool isAnyNew = false;
  for (const AnimalUnlockableToyData& row : AnimalRows())
    if (!IsLoaded(animalItemsMap, row.type) && !row.loadPath.empty() && adults >= row.numberOfAnimals) isAnyNew |= gifts->TrySpawnGift(row.giftbox, row);
  // One save covers all boxes of this round.
  if (isAnyNew) GiftsDataManager::Instance().SaveGifts();
  DisplayItems();
  Room::current->ExtendRoom(true);
}

// ---- Unlocking ----

void ItemsDisplayBase::SpringUp(UnlockableItem* item) {
  if (!item) return;
  Reveal(item->Object(), {.parts = RevealParts::Ribbons, .size = TOY_SIZE});
  // The delay holds the sound back until the toy lands.
  SoundController::Play(MomentSounds::ToyLands, {.spatial = true, .x = item->Position().x, .delay = REVEAL_LANDING});
}

void ItemsDisplayBase::SpringUpLater(const Ref<UnlockableItem>& item, float seconds) {
  // Hidden at once, or it would be seen before its turn. The lambda holds its own reference and
  // skips an item that is gone by then.
  item->Object()->SetActive(false);
  CallLater(seconds, [item] {
    if (!item) return;
    item->Object()->SetActive(true);
    SpringUp(item.Get());
  });
}

bool ItemsDisplayBase::UnlockMinigameUnlockableItem(int level) {
  if (level < 0 || level >= LevelToyCount()) return false;
  // Loading appends to companions, so those from this index on came with the new toy.
  const size_t others = companions.size();
  // A gift may have been opened twice, with the game ending in between.
  const bool isNew = !IsLoaded(itemsMap, LevelToyKey(level)) && LoadMinigameUnlockableItem(level);
  if (isNew) {
    SpringUp(itemsMap[LevelToyKey(level)].Get());
    // The first companion follows after 0.5 seconds, the second after 1.
    for (size_t i = others; i < companions.size(); ++i) SpringUpLater(companions[i], NEXT_TIME * float(i - others + 1));
  }
  TrackUnlocked(level);
  return isNew;
}

template <class Row, class Items>
void ItemsDisplayBase::Unlock(Items& items, const Row* row) {
  // A null row means that the table has no such thing.
  if (!row || IsLoaded(items, row->type)) return;
  LoadInto(items, *row);
  // After a failed load this is null, and SpringUp returns at once.
  SpringUp(items[row->type].Get());
}

void ItemsDisplayBase::UnlockAnimalItem(GiftboxType type) {
  // Searched by the kind of box, since that is what the opened gift knows.
  Unlock(animalItemsMap, FindBy(AnimalRows(), &AnimalUnlockableToyData::giftbox, type));
}

void ItemsDisplayBase::UnlockSpecialItem(SpecialUnlockableItems type) { Unlock(specialItemsMap, GetSpecialItemData(type)); }

// ---- Asking ----

bool ItemsDisplayBase::TryGetLockedUnlockableItemData(int index, const ToyDataBase*& data) const {
  // The range is tested first, so LevelToyKey and LevelToy aren't asked for an index outside the
  // table.
  bool isThere = index >= 0 && index < LevelToyCount() && !IsLoaded(itemsMap, LevelToyKey(index));
  return Give(isThere ? &LevelToy(index) : nullptr, data);
}

bool ItemsDisplayBase::TryGetLockedAnimalItemData(ToyUnlockedByAnimalType type, const ToyDataBase*& data) const {
  return Give(IsLoaded(animalItemsMap, type) ? nullptr : FindBy(AnimalRows(), &AnimalUnlockableToyData::type, type), data);
}

bool ItemsDisplayBase::TryGetLockedSpecialItemData(SpecialUnlockableItems type, const ToyDataBase*& data) const {
  return Give(IsLoaded(specialItemsMap, type) ? nullptr : GetSpecialItemData(type), data);
}

const SpecialUnlockableToyData* ItemsDisplayBase::GetSpecialItemData(SpecialUnlockableItems type) const {
  return FindBy(SpecialRows(), &SpecialUnlockableToyData::type, type);
}
