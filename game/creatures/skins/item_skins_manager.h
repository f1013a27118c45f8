/*
 * Links what the creatures wear, as a derived manager reports it through GetItemsData, to a cache
 * that builds and releases the skins. Created looks up the template skins in the rig; the calls
 * that put items on or take them off hand these templates to the cache, so Created has to run
 * first. Releasing goes through ForItems, which applies one cache operation to the worn names. The
 * class keeps no list of worn items: a change in the data behind GetItemsData counts from the next
 * call.
 */
#pragma once
#include "engine/scene/component.h"
#include "game/creatures/skins/item_skins_cache.h"

/// The wearable items of one family in a scene: puts them on its creatures, takes them off, releases their pictures.
/// All operations read anew what the creatures wear.
template <class T, class TAttachmentsData, class TItemData, class TCacheManager>
class ItemSkinsManagerBase : public Component {
 public:
  virtual const TAttachmentsData& AttachmentsData() const = 0;

  void InitializeAnimalsItemSkins(const std::vector<AnimalTypes>& animalsInRoom);
  void InitializeAnimalItemSkins(AnimalTypes animal);
  void AddItemToAnimalSkin(AnimalTypes animal, const TItemData& data, const WornItems<T>& itemsToRemove = {});
  bool TryRemoveItemFromAnimalSkin(AnimalTypes animal, T type, const std::string& name, bool ignoreCache);

  void TryUnloadAllAnimalsItemAssets();
  void TryUnloadAllAnimalsItemAssets(const std::vector<AnimalTypes>& animalsToIgnore);
  void TryUnloadAllAnimalItemAssets(AnimalTypes animal);
  void TryResetAllAnimalsItemAssetRefs();
  void TryResetAnimalItemAssetRefs(AnimalTypes animal);

  void Created() override;

 protected:
  virtual const SkeletonAsset& SkeletonDataAsset() const = 0;                // the creatures' rig
  virtual TCacheManager& CacheManager() const = 0;
  // Has to return the same map on every call, because the methods compare an iterator from one
  // call with the end() of another.
  virtual const std::map<AnimalTypes, WornItems<T>>& GetItemsData() const = 0;
  // Names that ForItems passes over when it unloads or resets, none by default. The creatures to
  // ignore in TryUnloadAllAnimalsItemAssets are the exception: their references are reset without
  // this list.
  virtual std::vector<std::string> GetItemsToIgnoreUnload() const { return {}; }
  // Runs at the end of Created, when the templates can already be used.
  virtual void OnInitialize() {}
  const Skin* Template(T type) const;                                        // null when the rig has none

  // Filled in Created. A kind without a row in the attachments table gets a null entry.
  typename TCacheManager::Templates ItemTemplatesCache;

 private:
  // Takes the cache operation as a member pointer, so that unloading and resetting references
  // share one walk over the worn items.
  void ForItems(AnimalTypes animal, const std::vector<std::string>& ignored, void (TCacheManager::*operation)(const std::string&));
};

template <class T, class TAttachmentsData, class TItemData, class TCacheManager>
void ItemSkinsManagerBase<T, TAttachmentsData, TItemData, TCacheManager>::Created() {
  for (T type : EnumValues<T>()) {
    const auto* row = AttachmentsData().Find(type);
    ItemTemplatesCache[type] = row ? SkeletonDataAsset()->FindSkin(row->spineSkinTemplateName) : nullptr;
  }
  OnInitialize();
}

template <class T, class TAttachmentsData, class TItemData, class TCacheManager>
void ItemSkinsManagerBase<T, TAttachmentsData, TItemData, TCacheManager>::InitializeAnimalsItemSkins(
    const std::vector<AnimalTypes>& animalsInRoom) {
  AnimalSkinsManager::Instance().TrySetDataAsset(SkeletonDataAsset());
  // Creatures without an entry in the worn items are left out, and one that is listed twice goes
  // in once, since a map ignores a second insert of the same key.
  std::map<AnimalTypes, WornItems<T>> worn;
  for (AnimalTypes animal : animalsInRoom)
    if (auto found = GetItemsData().find(animal); found != GetItemsData().end()) worn.insert(*found);
  CacheManager().TryInitAnimalsItemSkins(AttachmentsData(), worn, ItemTemplatesCache);
}

template <class T, class TAttachmentsData, class TItemData, class TCacheManager>
void ItemSkinsManagerBase<T, TAttachmentsData, TItemData, TCacheManager>::InitializeAnimalItemSkins(AnimalTypes animal) {
  AnimalSkinsManager::Instance().TrySetDataAsset(SkeletonDataAsset());
  if (auto worn = GetItemsData().find(animal); worn != GetItemsData().end())
    CacheManager().TryInitAnimalItemSkins(AttachmentsData(), animal, worn->second, ItemTemplatesCache);
}

template <class T, class TAttachmentsData, class TItemData, class TCacheManager>
void ItemSkinsManagerBase<T, TAttachmentsData, TItemData, TCacheManager>::AddItemToAnimalSkin(AnimalTypes animal, const TItemData& data,
                                                                                              const WornItems<T>& itemsToRemove) {
  // The template is chosen by the kind in the data itself, so item and template can't disagree. It
  // may be null and is passed on as it is.
  CacheManager().AddItem(animal, AttachmentsData(), data, Template(data.Type()), itemsToRemove);
}

template <class T, class TAttachmentsData, class TItemData, class TCacheManager>
bool ItemSkinsManagerBase<T, TAttachmentsData, TItemData, TCacheManager>::TryRemoveItemFromAnimalSkin(AnimalTypes animal, T type,
                                                                                                      const std::string& name, bool ignoreCache) {
  return CacheManager().TryRemoveItem(animal, Template(type), name, ignoreCache);
}

template <class T, class TAttachmentsData, class TItemData, class TCacheManager>
const Skin* ItemSkinsManagerBase<T, TAttachmentsData, TItemData, TCacheManager>::Template(T type) const {
  return FindOr(ItemTemplatesCache, type).get();
}

// ---- Releasing ----

template <class T, class TAttachmentsData, class TItemData, class TCacheManager>
void ItemSkinsManagerBase<T, TAttachmentsData, TItemData, TCacheManager>::ForItems(AnimalTypes animal, const std::vector<std::string>& ignored,
                                                                                   void (TCacheManager::*operation)(const std::string&)) {
  // The loop walks the progress data itself and not a copy, so an operation must not erase the
  // item that it is called for. A creature without an entry wears nothing of this family, and
  // nothing happens.
  auto worn = GetItemsData().find(animal);
  if (worn == GetItemsData().end()) return;
  for (const auto& [type, name] : worn->second)
    if (!Contains(ignored, name)) (CacheManager().*operation)(name);
}

template <class T, class TAttachmentsData, class TItemData, class TCacheManager>
void ItemSkinsManagerBase<T, TAttachmentsData, TItemData, TCacheManager>::TryUnloadAllAnimalsItemAssets() {
  // Just the key is used here; ForItems looks up the items again. An item that two creatures wear
  // is therefore handed to the cache twice.
  for (const auto& [animal, worn] : GetItemsData()) TryUnloadAllAnimalItemAssets(animal);
}

template <class T, class TAttachmentsData, class TItemData, class TCacheManager>
void ItemSkinsManagerBase<T, TAttachmentsData, TItemData, TCacheManager>::TryUnloadAllAnimalsItemAssets(
    const std::vector<AnimalTypes>& animalsToIgnore) {
  // Unloading goes by name alone, so what the ignored creatures wear must be kept on the others
  // too. If an ignored creature wears "hat" and another one wears "hat" and "scarf", `kept` holds
  // "hat", and the second creature's pass unloads just "scarf". All names have to be gathered
  // before the loop below, as the map may list the other creature first.
  std::vector<std::string> kept = GetItemsToIgnoreUnload();
  for (AnimalTypes animal : animalsToIgnore)
    if (auto worn = GetItemsData().find(animal); worn != GetItemsData().end())
      for (const auto& [type, name] : worn->second) kept.push_back(name);
  for (const auto& [animal, worn] : GetItemsData()) {
    // Ignored creatures keep their pictures, but the references to them are reset, with no name
    // left out.
    if (Contains(animalsToIgnore, animal)) ForItems(animal, {}, &TCacheManager::TryResetItemAssetsRefs);
    else ForItems(animal, kept, &TCacheManager::TryUnloadItemAssets);
  }
}

template <class T, class TAttachmentsData, class TItemData, class TCacheManager>
void ItemSkinsManagerBase<T, TAttachmentsData, TItemData, TCacheManager>::TryUnloadAllAnimalItemAssets(AnimalTypes animal) {
  // Looks at this creature alone: an item that others wear as well is unloaded too, unless
  // GetItemsToIgnoreUnload names it. To spare what others wear, use the overload with creatures to
  // ignore.
  ForItems(animal, GetItemsToIgnoreUnload(), &TCacheManager::TryUnloadItemAssets);
}

template <class T, class TAttachmentsData, class TItemData, class TCacheManager>
void ItemSkinsManagerBase<T, TAttachmentsData, TItemData, TCacheManager>::TryResetAllAnimalsItemAssetRefs() {
  for (const auto& [animal, worn] : GetItemsData()) TryResetAnimalItemAssetRefs(animal);
}

template <class T, class TAttachmentsData, class TItemData, class TCacheManager>
void ItemSkinsManagerBase<T, TAttachmentsData, TItemData, TCacheManager>::TryResetAnimalItemAssetRefs(AnimalTypes animal) {
  ForItems(animal, GetItemsToIgnoreUnload(), &TCacheManager::TryResetItemAssetsRefs);
}
