/*
 * Gathers clothes data from their folders and puts single clothes on skins outside the counted
 * wardrobe. Loaders append one folder's tables after another's, so the order of calls is the order
 * of the list. The custom skin methods only read the cache through Find.
 */
#include "game/creatures/skins/cloth_skins_cache_manager.h"

template class ItemSkinsCacheManagerBase<ClothType, ClothData, SlotAttachmentsData>;

namespace {

constexpr const char* SETS_FOLDER = "ClothesSets";
constexpr const char *PACK_FOLDER = "Clothes/IAP/ClothesPack1/", *BEACH_FOLDER = "Clothes/IAP/BeachClothes/";

// `more` must be another vector than `list`, since a vector can't insert a range of its own
// elements.
template <class T>
void Append(std::vector<T>& list, const std::vector<T>& more) { list.insert(list.end(), more.begin(), more.end()); }

}  // namespace

void ClothSkinsCacheManager::SetAdditionalClothes(std::map<ClothType, Clothes> clothes) {
  additionalClothes = std::move(clothes);
  // The names are built anew, so a second call replaces the earlier clothes instead of adding to
  // them.
  additionalNames.clear();
  for (const auto& [type, ofType] : additionalClothes)
    for (const Item& cloth : ofType) additionalNames.push_back(cloth->Name());
}

// ---- Data ----

ClothSkinsCacheManager::Clothes ClothSkinsCacheManager::LoadItemsDataByType(ClothType type) const {
  // The base class takes the first item with the wanted name, so the kind's own folder goes before
  // the additional clothes, and those before the pack. For Bow the folders are Clothes/Bow and
  // Clothes/IAP/ClothesPack1/Bow.
  Clothes clothes = LoadTables<ClothData>(Text(AssetsFolder(), EnumName(type)));
  if (auto additional = additionalClothes.find(type); additional != additionalClothes.end()) Append(clothes, additional->second);
  Append(clothes, LoadTables<ClothData>(Text(PACK_FOLDER, EnumName(type))));
  return clothes;
}

ClothSkinsCacheManager::Clothes ClothSkinsCacheManager::LoadRegularClothesByTypes(const std::vector<ClothType>& types) const {
  Clothes clothes;
  // Kinds stay together: for two kinds the list holds the first's own clothes, its pack clothes,
  // then the same for the second. A kind given twice is listed twice.
  for (ClothType type : types) {
    Append(clothes, LoadTables<ClothData>(Text(AssetsFolder(), EnumName(type))));
    Append(clothes, LoadTables<ClothData>(Text(PACK_FOLDER, EnumName(type))));
  }
  return clothes;
}

ClothSkinsCacheManager::Sets ClothSkinsCacheManager::LoadRegularClothSets() const {
  Sets sets = LoadTables<ClothSetData>(Text(AssetsFolder(), SETS_FOLDER));
  Append(sets, LoadTables<ClothSetData>(Text(PACK_FOLDER, SETS_FOLDER)));
  return sets;
}

ClothSkinsCacheManager::Sets ClothSkinsCacheManager::LoadMoreClothSets() const {
  return LoadTables<ClothSetData>(Text(AssetsFolder(), SETS_FOLDER, "/Extra"));
}

ClothSkinsCacheManager::Clothes ClothSkinsCacheManager::LoadBeachClothesByTypes(const std::vector<ClothType>& types) const {
  Clothes clothes;
  for (ClothType type : types) Append(clothes, LoadTables<ClothData>(Text(BEACH_FOLDER, EnumName(type))));
  return clothes;
}

ClothSkinsCacheManager::Sets ClothSkinsCacheManager::LoadBeachClothSets() const { return LoadTables<ClothSetData>(Text(BEACH_FOLDER, SETS_FOLDER)); }

// ---- Skins besides what creatures wear ----

void ClothSkinsCacheManager::TryAddClothToCustomSkinFromCache(Skin& skin, const std::string& name) const {
  // A name that isn't cached leaves the skin as it was.
  if (const SkinRef* cached = Find(name)) skin.Add(*cached->skin);
}

void ClothSkinsCacheManager::AddClothToCustomSkin(Skin& skin, const SlotAttachmentsData& attachments, const ClothData& cloth,
                                                  const Skin* templateSkin) const {
  const SkinRef* cached = Find(cloth.Name());
  // A skin built here isn't cached; it lives just until Add returns, and the next call builds it
  // again.
  skin.Add(cached ? *cached->skin : *CreateItemSkin(attachments, cloth, templateSkin));
}

void ClothSkinsCacheManager::RemoveClothFromCustomSkin(Skin& skin, const Skin* templateSkin) {
  // The kind's template says what to remove, so the item itself needn't be known or cached.
  // Without a template nothing changes.
  if (templateSkin) skin.Remove(*templateSkin);
}
