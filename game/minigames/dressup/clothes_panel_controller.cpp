/*
 * Runs the clothes panel: it decides what each list shows, and turns taps into calls on the
 * scene's controller. Opening grows the panel, and only then are the first tab's clothes loaded
 * and the tabs built. After that currentTypes says which tab is open, with an empty list standing
 * for the sets; the lists ask for it while they fill their cells. Each filled list reports back
 * through OnDataReload, upon which its buttons spring up.
 */
#include "game/minigames/dressup/clothes_panel_controller.h"
#include "engine/scene/authored.h"
#include "engine/scene/tween.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/audio/ui_sounds.h"
#include "game/frame/progress/player_data_manager.h"
#include "game/frame/util/extensions.h"
#include "game/minigames/dressup/dress_up_controller.h"

namespace {

constexpr size_t SCALE_IN_ITEM_COUNT = 7;
constexpr float SCALE_IN_STEP = 0.075f, REMAINING_ITEM_SCALE_IN_TIME = 0.1f, SCALE_IN_TIME = 0.35f, PANEL_TIME = 0.25f;      // seconds

// False as soon as either list is empty, so the tab of sets, which has no types, needs its own
// test wherever this is used.
bool Overlap(const std::vector<ClothType>& a, const std::vector<ClothType>& b) {
  return std::ranges::any_of(a, [&b](ClothType type) { return Contains(b, type); });
}

bool IsNew(NotificationLocation location, const std::string& thing) {
  return NotificationDataManager::Instance().PendingNotificationExists(NotificationKey(location, thing), NotificationType::Clothes);
}

}  // namespace

void ClothesPanelController::Enabled() {
  // Registered with this panel as owner, so that Disabled can take them all off again; otherwise
  // reopening the panel would add them twice.
  clothesScroll->OnDataReload.Add(this, [this] { ScaleIn(clothesScroll->ClothButtons()); });
  clothSetScroll->OnDataReload.Add(this, [this] { ScaleIn(clothSetScroll->ClothButtons()); });
  clothTypesScroll->OnDataReload.Add(this, [this] { ScaleIn(clothTypesScroll->ClothTypeButtons()); });
  // No dragging while the panel grows. OnPanelAppear allows it again for clothes and tabs, but not
  // for the sets.
  clothesScroll->ToggleScroll(false);
  clothTypesScroll->ToggleScroll(false);
  clothSetScroll->ToggleScroll(false);         // the arrows move it
  clothSetScroll->Object()->SetActive(false);
  // The panel can be enabled more than once, so the types are gathered afresh.
  maskRemovingTypes.clear();
  for (const SlotAttachment& row : dressUpController->animalClothesManager->AttachmentsData().clothAttachments)
    if (row.removesMask) maskRemovingTypes.push_back(row.type);
  Object()->SetLocalScale(0);
  Tweens::Scale(Object(), 1, PANEL_TIME).OnComplete([this] { OnPanelAppear(); });
}

void ClothesPanelController::Disabled() {
  // The growth carries a callback into this panel, which must not load clothes once it is closed.
  Tweens::Cancel(Object());
  for (ClothPanelScrollController* list : {static_cast<ClothPanelScrollController*>(clothesScroll.Get()), static_cast<ClothPanelScrollController*>(clothSetScroll.Get()),
                                           static_cast<ClothPanelScrollController*>(clothTypesScroll.Get())})
    if (list) list->OnDataReload.RemoveOwner(this);
}

void ClothesPanelController::OnPanelAppear() {
  clothesScroll->ToggleScroll(true);
  clothTypesScroll->ToggleScroll(true);
  // Set before anything is loaded: the worn name, the list of clothes and the mark on the open tab
  // all depend on it.
  if (!clothTypesScroll->ButtonData().empty()) currentTypes = clothTypesScroll->ButtonData().front().types;
  LoadClothType(dressUpController->WornOf(currentTypes));
  clothTypesScroll->Initialize();
}

// ---- What is listed ----

bool ClothesPanelController::IsClothUnlocked(const ClothData& data) {
  // This decides what is listed at all: only special clothes can be left out. ClothItemScroll has
  // a check of the same name that decides about the lock, so a gift not yet won is listed here but
  // shown locked.
  return data.unlockType != ClothUnlockType::Special || PlayerDataManager::Instance().IsClothUnlocked(data.Type(), data.Name());
}

void ClothesPanelController::LoadClothType(const std::string& wornName) {
  const ClothSkinsCacheManager& cache = ClothSkinsCacheManager::Instance();
  ClothItemScroll::Clothes clothes = cache.LoadRegularClothesByTypes(currentTypes);
  // The additional clothes are added before filtering and sorting, so both apply to them as well.
  AppendItemsFromDictionary(clothes, cache.AdditionalClothes(), currentTypes);
  std::erase_if(clothes, [](const auto& cloth) { return !IsClothUnlocked(*cloth); });
  // Stable, so clothes of equal order stay as loaded: orders 2, 1, 1 become 1, 1, 2 with the two
  // ones in their old sequence. The hanger is added later, in InitData, and so stays in front.
  std::ranges::stable_sort(clothes, {}, [](const auto& cloth) { return cloth->order; });
  clothesScroll->Object()->SetActive(true);
  clothesScroll->InitData(std::move(clothes), wornName);
}

void ClothesPanelController::LoadClothSets() {
  auto isLocked = [](const TableAsset<ClothData>& part) {
    return part->unlockType == ClothUnlockType::Ad && !PlayerDataManager::Instance().IsClothUnlocked(part->Type(), part->Name());
  };
  const ClothSkinsCacheManager& cache = ClothSkinsCacheManager::Instance();
  ClothSetScroll::Sets sets = cache.LoadRegularClothSets();
  // One locked part is enough to drop the whole set. Here only clothes unlocked by an ad count as
  // locked, and the sets added below don't pass through this filter.
  std::erase_if(sets, [&](const auto& set) { return std::ranges::any_of(set->setParts, isLocked); });
  for (const auto& set : cache.LoadMoreClothSets()) sets.push_back(set);
  std::ranges::stable_sort(sets, {}, [](const auto& set) { return set->order; });
  clothSetScroll->Object()->SetActive(true);
  clothSetScroll->InitData(std::move(sets));
}

bool ClothesPanelController::IsSelected(const std::vector<ClothType>& types) const {
  // The tab of sets is selected only while currentTypes is empty; any other tab needs just one
  // type in common with it.
  return types.empty() ? currentTypes.empty() : Overlap(types, currentTypes);
}

bool ClothesPanelController::RemovesMask(const std::vector<ClothType>& types) const {
  // The sets count as removing the mask, whatever they contain.
  return types.empty() || Overlap(types, maskRemovingTypes);
}

void ClothesPanelController::ToggleMaskWarnings(bool isEnabled) {
  // Reaches only tabs that have a cell now; the others get their state in SetCell when they come
  // into view.
  for (ClothTypeButton* tab : clothTypesScroll->ClothTypeButtons()) tab->ToggleMaskRemoveIcon(isEnabled);
}

void ClothesPanelController::UpdateClothesInteraction(const std::string& currentItemName) {
  // The name is stored for cells that are filled later, while the loop corrects those already
  // there.
  clothesScroll->SetItemName(currentItemName);
  for (ClothButton* button : clothesScroll->ClothButtons()) button->MarkChosen(button->Data->Name() == currentItemName);
}

// ---- Taps ----

void ClothesPanelController::AddClothButtonCallback(ClothButton& button) {
  // Assigned anew each time a cell is filled; it replaces the old handler, so a reused cell still
  // calls only once.
  button.OnClick = [this](const auto& data, bool isUnlocked) { OnClothClick(data, isUnlocked); };
}

void ClothesPanelController::AddClothSetCallback(ClothSetButton& button) {
  button.OnClick = [this](const auto& data) { OnClothSetClick(data); };
}

void ClothesPanelController::SetTypeButtonCallback(ClothTypeButton& button) {
  button.OnClick = [this](const auto& types) { OnClothTypeClick(types); };
}

void ClothesPanelController::OnClothTypeClick(const std::vector<ClothType>& types) {
  // Comes first, because IsSelected compares the tabs with it and the scene can read it through
  // CurrentTypes.
  currentTypes = types;
  for (ClothTypeButton* tab : clothTypesScroll->ClothTypeButtons()) tab->MarkChosen(IsSelected(tab->Types));
  if (types.empty()) {
    // Only the list that isn't needed is hidden here; LoadClothSets and LoadClothType each switch
    // their own list on.
    clothesScroll->Object()->SetActive(false);
    dressUpController->OnSetButtonClick();
  } else {
    clothSetScroll->Object()->SetActive(false);
    dressUpController->ChangeClothType();
  }
}

void ClothesPanelController::OnClothClick(const TableAsset<ClothData>& data, bool isUnlocked) {
  // The hanger is handled before the lock is considered. A locked piece matches neither branch, so
  // its tap changes nothing here.
  if (data->isRemoveEntry) {
    SoundController::PlayUISound(UISounds::Pop);
    dressUpController->RemoveCloth();
    UpdateClothesInteraction(ClothItemScroll::NO_CLOTH);
  } else if (isUnlocked) {
    // The tapped button has already dropped its own badge, so only the other pieces can still hold
    // the tab's badge.
    CheckForCategoryNotificationRemove();
    dressUpController->ChangeCloth(*data);
    clothesScroll->SetItemName(data->Name());
    // Compares type as well as name, since one tab can list several types.
    for (ClothButton* button : clothesScroll->ClothButtons()) button->MarkChosen(button->IsThisClothButton(*data));
  }
}

void ClothesPanelController::OnClothSetClick(const TableAsset<ClothSetData>& data) {
  if (data->isRemoveEntry) return dressUpController->RemoveAllClothes(true);
  // As with single clothes, the tapped set has given up its badge before this check.
  CheckForSetCategoryNotificationRemove();
  dressUpController->ApplySet(*data);
}

// ---- Badges: a tab keeps its own until everything new in it was seen ----

void ClothesPanelController::CheckForCategoryNotificationRemove() {
  // Goes through all the data of the list, not just the cells in view, so a new piece further down
  // still keeps the tab's badge.
  for (const auto& cloth : clothesScroll->ButtonData())
    if (IsNew(NotificationLocation::ClothesItems, cloth->Name())) return;
  for (ClothTypeButton* tab : clothTypesScroll->ClothTypeButtons())
    if (Overlap(tab->Types, currentTypes)) tab->ClearNotification();
}

void ClothesPanelController::CheckForSetCategoryNotificationRemove() {
  // The hanger is passed over, as it is no set that could be new.
  for (const auto& set : clothSetScroll->ButtonData())
    if (!set->isRemoveEntry && IsNew(NotificationLocation::ClothesSets, set->itemName)) return;
  // If the tab of sets has a cell, its own badge is cleared and the work is done.
  for (ClothTypeButton* tab : clothTypesScroll->ClothTypeButtons())
    if (tab->Types.empty()) return tab->ClearNotification();
  // Otherwise the stored notification is cleared directly. The key must be put together as in
  // ClothTypeButton::SetData: scene "a" and row "b" give "a_b".
  for (const ClothTypeButtonData& row : clothTypesScroll->ButtonData())        // the tab isn't in view
    if (row.types.empty())
      NotificationDataManager::Instance().ClearNotification(
          NotificationKey(NotificationLocation::ClothesTypes, Text(dressUpController->dressupSceneId, "_", row.id)), NotificationType::Clothes);
}

// ---- Buttons spring up one after another ----

float ClothesPanelController::ScaleInDelay(size_t index) {
  // Indexes 0 to 5 are 0.075 seconds apart, so index 5 waits 0.375 seconds; from index 6 on, all
  // wait 0.1 seconds.
  return index + 1 < SCALE_IN_ITEM_COUNT ? SCALE_IN_STEP * float(index) : REMAINING_ITEM_SCALE_IN_TIME;
}

template <class Cells>
void ClothesPanelController::ScaleIn(const Cells& cells) {
  // The index counts the cells at hand, not the entries of the data.
  for (size_t i = 0; i < cells.size(); ++i) {
    SceneObject* content = cells[i]->contentParentTransform.Get();
    // A growth left from an earlier fill would work against the new one. The size is then set to
    // zero, so that the button stays hidden through its delay.
    Tweens::Cancel(content);
    content->SetLocalScale(0);
    Tweens::Scale(content, 1, SCALE_IN_TIME).SetEase(Ease::OutBounce).SetDelay(ScaleInDelay(i));
  }
}

REGISTER_COMPONENT(ClothesPanelController)
