#pragma once
#include "engine/scene/component.h"
#include "game/creatures/skins/item_slots.h"
#include "game/frame/progress/temp_data_manager.h"

/// What one creature wears of a family while it is being dressed: the choice of the player, which `SaveSkinData` keeps.
template <class T, class TItemData, class TSkinsManager>
class AnimalItemsManagerBase : public Component {
 public:
  const WornItems<T>& CurrentItems() const { return SelectedItems; }
  void LoadItemsData(AnimalTypes type);
  virtual void SaveSkinData() = 0;

  void AddItem(const TItemData& data);
  /// False when it wears none of that kind, or has no customization skin. `ignoreCache`: only for a while, nothing is counted.
  bool TryRemoveItem(T type, bool ignoreCache);
  bool TryRemoveItems(const std::vector<T>& types, bool ignoreCache);        // whether any was worn
  void RemoveAllItems(bool ignoreCache);                                     // with `ignoreCache` they stay chosen
  void ResetReferences() { SkinsManager().TryResetAnimalItemAssetRefs(Animal); }

 protected:
  virtual TSkinsManager& SkinsManager() const = 0;
  virtual WornItems<T> LoadData() = 0;                                       // what `Animal` wears
  /// Takes out of the choice what doesn't go together with the new kind, and adds it to `removed`.
  virtual void OnProcessAddNewAndRemoveOldItem(T newType, WornItems<T>& removed) = 0;
  /// Chooses the item and says which ones had to go: the one of its kind, or else what the family thinks.
  WornItems<T> AddNewItemAndGetRemovedItems(const std::string& name, T type);

  AnimalTypes Animal = AnimalTypes::None;
  WornItems<T> SelectedItems;
};

template <class T, class TItemData, class TSkinsManager>
void AnimalItemsManagerBase<T, TItemData, TSkinsManager>::LoadItemsData(AnimalTypes type) {
  Animal = type;
  SelectedItems = LoadData();
}

template <class T, class TItemData, class TSkinsManager>
void AnimalItemsManagerBase<T, TItemData, TSkinsManager>::AddItem(const TItemData& data) {
  WornItems<T> removed = AddNewItemAndGetRemovedItems(data.Name(), data.Type());
  SkinsManager().AddItemToAnimalSkin(Animal, data, removed);
}

template <class T, class TItemData, class TSkinsManager>
WornItems<T> AnimalItemsManagerBase<T, TItemData, TSkinsManager>::AddNewItemAndGetRemovedItems(const std::string& name, T type) {
  WornItems<T> removed;
  if (auto worn = SelectedItems.find(type); worn != SelectedItems.end()) removed.insert(*worn);
  else OnProcessAddNewAndRemoveOldItem(type, removed);
  SelectedItems[type] = name;
  return removed;
}

template <class T, class TItemData, class TSkinsManager>
bool AnimalItemsManagerBase<T, TItemData, TSkinsManager>::TryRemoveItem(T type, bool ignoreCache) {
  auto worn = SelectedItems.find(type);
  if (worn == SelectedItems.end() || !SkinsManager().TryRemoveItemFromAnimalSkin(Animal, type, worn->second, ignoreCache)) return false;
  SelectedItems.erase(worn);
  return true;
}

template <class T, class TItemData, class TSkinsManager>
bool AnimalItemsManagerBase<T, TItemData, TSkinsManager>::TryRemoveItems(const std::vector<T>& types, bool ignoreCache) {
  bool any = false;
  for (T type : types) any |= TryRemoveItem(type, ignoreCache);
  return any;
}

template <class T, class TItemData, class TSkinsManager>
void AnimalItemsManagerBase<T, TItemData, TSkinsManager>::RemoveAllItems(bool ignoreCache) {
  const AnimalTypes dressed = TempDataManager::Instance().SelectedAnimalForActivity;
  for (const auto& [type, name] : SelectedItems) SkinsManager().TryRemoveItemFromAnimalSkin(dressed, type, name, ignoreCache);
  if (!ignoreCache) SelectedItems.clear();
}
