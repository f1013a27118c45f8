#pragma once
#include "engine/data/table.h"
#include "engine/scene/authored.h"
#include "game/creatures/skins/animal_skins_manager.h"
#include "game/creatures/skins/item_slots.h"

/// The skins of one family of wearable items, for the whole run: each is built once for an item's name, from the template
/// skin of its kind with the item's own pictures, and then put on every creature that wears it.
///
/// `TItemData`, an authored record, has `Name()`, `Type()` and `const PictureAsset* PartPicture(size_t index, const Part& part)`:
/// what it shows at the part of that index in its kind's row, null for the template's own.
/// `TAttachmentsData` has `const Row* Find(T type)`; a row has `attachments` (the parts, in order), `spineSkinTemplateName`
/// and `isUsingSameNames`.
///
/// The counts say whose pictures to release. They are rough by nature: a creature elsewhere keeps its clothes on. What was
/// released too early loads itself when it is next drawn.
template <class T, class TItemData, class TAttachmentsData>
class ItemSkinsCacheManagerBase {
 public:
  using Item = TableAsset<TItemData>;
  using Templates = std::map<T, std::shared_ptr<Skin>>;

  struct SkinRef {
    std::shared_ptr<Skin> skin;
    int AnimalRefsCount = 1;             // creatures that wear it
    int UseRefsCount = 1;                // of them, those whose pictures are loaded
  };

  // ---- What a family says of itself ----
  virtual std::string AssetsFolder() const = 0;                              // below content/resources, with "/"
  /// An item that takes the place of one of the same name first takes that off.
  virtual bool AllowToRemoveWithSameName() const = 0;
  /// Whether creatures in the rooms show items of that kind.
  virtual bool InitializeItemsFilter(const TAttachmentsData&, T) const { return true; }
  virtual std::vector<Item> LoadItemsDataByType(T type) const { return LoadTables<TItemData>(Text(AssetsFolder(), EnumName(type))); }
  Item LoadItem(T type, const std::string& name) const { return FindTable<TItemData>(Text(AssetsFolder(), EnumName(type), "/", name)); }

  // ---- Creatures come into a room ----
  void TryInitAnimalsItemSkins(const TAttachmentsData& attachments, const std::map<AnimalTypes, WornItems<T>>& animalsItems,
                               const Templates& templates);
  void TryInitAnimalItemSkins(const TAttachmentsData& attachments, AnimalTypes animal, const WornItems<T>& items, const Templates& templates);

  // ---- One item on one creature ----
  void AddItem(AnimalTypes animal, const TAttachmentsData& attachments, const TItemData& data, const Skin* templateSkin,
               const WornItems<T>& itemsToRemove = {});
  /// False when the creature has no customization skin. `ignoreCache`: taken off for a while, so nothing is counted.
  bool TryRemoveItem(AnimalTypes animal, const Skin* templateSkin, const std::string& name, bool ignoreCache);
  /// A new skin with the item's pictures. It isn't kept here.
  std::shared_ptr<Skin> CreateItemSkin(const TAttachmentsData& attachments, const TItemData& data, const Skin* templateSkin) const;

  // ---- Creatures leave ----
  void TryUnloadItemAssets(const std::string& name);
  void TryResetItemAssetsRefs(const std::string& name);
  void CleanUnusedItemSkinsCache();

  const SkinRef* Find(const std::string& name) const;

 protected:
  virtual ~ItemSkinsCacheManagerBase() = default;
  void RemoveItems(AnimalTypes animal, const TItemData& newItem, const WornItems<T>& itemsToRemove);

 private:
  using LoadedItems = std::map<T, std::vector<Item>>;
  void InitItems(const TAttachmentsData& attachments, AnimalTypes animal, const WornItems<T>& items, const Templates& templates, LoadedItems& loaded);
  static bool TakeOff(AnimalTypes animal, const Skin* itemOrTemplate);
  static void ReleasePictures(const Skin& item);

  std::map<std::string, SkinRef> itemSkinsCache;
};

// ---- Creatures come into a room ----

template <class T, class TItemData, class TAttachmentsData>
void ItemSkinsCacheManagerBase<T, TItemData, TAttachmentsData>::TryInitAnimalsItemSkins(
    const TAttachmentsData& attachments, const std::map<AnimalTypes, WornItems<T>>& animalsItems, const Templates& templates) {
  LoadedItems loaded;
  for (const auto& [animal, items] : animalsItems) InitItems(attachments, animal, items, templates, loaded);
  std::erase_if(itemSkinsCache, [](const auto& entry) {
    if (entry.second.UseRefsCount > 0) return false;
    ReleasePictures(*entry.second.skin);
    return true;
  });
}

template <class T, class TItemData, class TAttachmentsData>
void ItemSkinsCacheManagerBase<T, TItemData, TAttachmentsData>::TryInitAnimalItemSkins(
    const TAttachmentsData& attachments, AnimalTypes animal, const WornItems<T>& items, const Templates& templates) {
  LoadedItems loaded;
  InitItems(attachments, animal, items, templates, loaded);
}

template <class T, class TItemData, class TAttachmentsData>
void ItemSkinsCacheManagerBase<T, TItemData, TAttachmentsData>::InitItems(
    const TAttachmentsData& attachments, AnimalTypes animal, const WornItems<T>& items, const Templates& templates, LoadedItems& loaded) {
  for (const auto& [type, name] : items) {
    if (!InitializeItemsFilter(attachments, type)) continue;
    if (auto cached = itemSkinsCache.find(name); cached != itemSkinsCache.end()) {
      int& uses = cached->second.UseRefsCount;
      uses = std::max(uses, 0) + 1;          // below 0 once somebody took it off after a reset
      AnimalSkinsManager::Instance().SetAttachmentsToCustomizationSkin(animal, *cached->second.skin);
      continue;
    }
    if (!loaded.count(type)) loaded[type] = LoadItemsDataByType(type);
    const std::vector<Item>& ofType = loaded[type];
    auto item = std::ranges::find_if(ofType, [&wanted = name](const Item& candidate) { return candidate->Name() == wanted; });
    if (item == ofType.end()) {
      LogWarning(Text("Item data not found: ", name, ". Animal: ", EnumName(animal), ". Ignoring."));
      continue;
    }
    AddItem(animal, attachments, **item, templates.at(type).get());
  }
}

// ---- One item on one creature ----

template <class T, class TItemData, class TAttachmentsData>
void ItemSkinsCacheManagerBase<T, TItemData, TAttachmentsData>::AddItem(
    AnimalTypes animal, const TAttachmentsData& attachments, const TItemData& data, const Skin* templateSkin, const WornItems<T>& itemsToRemove) {
  RemoveItems(animal, data, itemsToRemove);
  auto cached = itemSkinsCache.find(data.Name());
  if (cached == itemSkinsCache.end()) {
    cached = itemSkinsCache.insert({data.Name(), {CreateItemSkin(attachments, data, templateSkin)}}).first;
  } else {
    ++cached->second.AnimalRefsCount;
    ++cached->second.UseRefsCount;
  }
  AnimalSkinsManager::Instance().SetAttachmentsToCustomizationSkin(animal, *cached->second.skin);
}

template <class T, class TItemData, class TAttachmentsData>
void ItemSkinsCacheManagerBase<T, TItemData, TAttachmentsData>::RemoveItems(AnimalTypes animal, const TItemData& newItem,
                                                                            const WornItems<T>& itemsToRemove) {
  for (const auto& [type, name] : itemsToRemove) {
    if (name == newItem.Name() && !AllowToRemoveWithSameName()) continue;
    auto cached = itemSkinsCache.find(name);
    if (cached == itemSkinsCache.end()) continue;
    SkinRef& item = cached->second;
    if (type == newItem.Type()) --item.AnimalRefsCount;
    TakeOff(animal, item.skin.get());
    --item.UseRefsCount;
    if (AllowToRemoveWithSameName() && item.AnimalRefsCount + item.UseRefsCount < 1) itemSkinsCache.erase(cached);
  }
}

template <class T, class TItemData, class TAttachmentsData>
bool ItemSkinsCacheManagerBase<T, TItemData, TAttachmentsData>::TryRemoveItem(AnimalTypes animal, const Skin* templateSkin,
                                                                              const std::string& name, bool ignoreCache) {
  if (!TakeOff(animal, templateSkin)) return false;
  auto cached = itemSkinsCache.find(name);
  if (ignoreCache || cached == itemSkinsCache.end()) return true;
  --cached->second.AnimalRefsCount;
  --cached->second.UseRefsCount;
  return true;
}

template <class T, class TItemData, class TAttachmentsData>
std::shared_ptr<Skin> ItemSkinsCacheManagerBase<T, TItemData, TAttachmentsData>::CreateItemSkin(
    const TAttachmentsData& attachments, const TItemData& data, const Skin* templateSkin) const {
  if (!templateSkin) return std::make_shared<Skin>(data.Name());
  std::shared_ptr<Skin> skin = templateSkin->Copy(data.Name());
  const auto* row = attachments.Find(data.Type());
  FillSlots(*row, *skin, [&](size_t index, const Skin::Entry& entry) {
    const PictureAsset* picture = data.PartPicture(index, row->attachments[index]);
    if (!picture) return;
    std::shared_ptr<Attachment> part = entry.attachment->CloneWith(picture->Shared());
    part->path = picture->Path();          // from which it comes back when it is drawn after a release
    skin->Set(entry.slot, entry.name, part);
  });
  return skin;
}

template <class T, class TItemData, class TAttachmentsData>
bool ItemSkinsCacheManagerBase<T, TItemData, TAttachmentsData>::TakeOff(AnimalTypes animal, const Skin* itemOrTemplate) {
  auto worn = AnimalSkinsManager::Instance().GetCustomizationSkin(animal);
  if (!worn) return false;
  if (itemOrTemplate) worn->Remove(*itemOrTemplate);
  return true;
}

// ---- Creatures leave ----

template <class T, class TItemData, class TAttachmentsData>
void ItemSkinsCacheManagerBase<T, TItemData, TAttachmentsData>::TryUnloadItemAssets(const std::string& name) {
  auto cached = itemSkinsCache.find(name);
  if (cached == itemSkinsCache.end()) return;
  SkinRef& item = cached->second;
  if (--item.UseRefsCount > 0 && item.AnimalRefsCount > 0) return;
  item.UseRefsCount = 0;
  ReleasePictures(*item.skin);
}

template <class T, class TItemData, class TAttachmentsData>
void ItemSkinsCacheManagerBase<T, TItemData, TAttachmentsData>::TryResetItemAssetsRefs(const std::string& name) {
  if (auto cached = itemSkinsCache.find(name); cached != itemSkinsCache.end()) cached->second.UseRefsCount = 0;
}

template <class T, class TItemData, class TAttachmentsData>
void ItemSkinsCacheManagerBase<T, TItemData, TAttachmentsData>::CleanUnusedItemSkinsCache() {
  std::erase_if(itemSkinsCache, [](const auto& entry) {
    if (entry.second.AnimalRefsCount > 0) return false;
    ReleasePictures(*entry.second.skin);
    return true;
  });
}

template <class T, class TItemData, class TAttachmentsData>
void ItemSkinsCacheManagerBase<T, TItemData, TAttachmentsData>::ReleasePictures(const Skin& item) {
  for (const Skin::Entry& entry : item.Entries())
    if (!entry.attachment->path.empty()) entry.attachment->SetPicture(nullptr);
}

template <class T, class TItemData, class TAttachmentsData>
auto ItemSkinsCacheManagerBase<T, TItemData, TAttachmentsData>::Find(const std::string& name) const -> const SkinRef* {
  auto cached = itemSkinsCache.find(name);
  return cached == itemSkinsCache.end() ? nullptr : &cached->second;
}
