/*
 * Fills four maps of skins by animal type as they are asked for: base skins come from the rig,
 * while customization and custom skins are copies under a new name, so the rig's own skins stay
 * unchanged. Methods that take a skeleton first adopt its rig if none is known, then settle on a
 * skin and hand it to Show.
 */
#include "game/creatures/skins/animal_skins_manager.h"
#include "engine/base/find.h"
#include "engine/data/describe.h"

using SkinPtr = AnimalSkinsManager::SkinPtr;

void AnimalSkinsManager::TrySetDataAsset(const SkeletonAsset& asset) {
  if (!data) data = asset;
}

SkinPtr AnimalSkinsManager::BaseSkin(AnimalTypes type) {
  // The lookup leaves a null entry when there is no rig yet; such a type is searched for again at
  // the next call.
  SkinPtr& skin = animalSkins[type];
  if (!skin && data) skin = data->FindSkin(EnumName(type));
  return skin;
}

SkinPtr AnimalSkinsManager::CopyOfBase(AnimalTypes type, const std::string& suffix) {
  const std::string name = EnumName(type) + "_" + suffix;
  SkinPtr base = BaseSkin(type);
  // With no base skin an empty one of that name is made, so callers get a skin they can add to.
  return base ? base->Copy(name) : std::make_shared<Skin>(name);
}

/// Loads of pictures are counted and the roster releases each creature's once, so a skeleton gives back what it showed before.
void AnimalSkinsManager::Show(AnimatedSkeleton& skeleton, const SkinPtr& skin) {
  SkinPtr before = skeleton.Pose().GetSkin();
  // The new skin is loaded before the old one is released. When both are the same skin, its count
  // goes up before it goes down and its pictures stay.
  skeleton.LoadSkin(skin);
  if (before) skeleton.UnloadSkin(before.get());
}

void AnimalSkinsManager::SetSkin(AnimalTypes type, AnimatedSkeleton& skeleton) {
  TrySetDataAsset(skeleton.skeleton);
  Show(skeleton, BaseSkin(type));
}

// ---- What creatures wear ----

SkinPtr AnimalSkinsManager::GetCustomizationSkin(AnimalTypes type) const { return FindOr(customizationSkins, type); }

void AnimalSkinsManager::SetCustomizationSkin(AnimalTypes type, AnimatedSkeleton& skeleton) {
  TrySetDataAsset(skeleton.skeleton);
  SkinPtr& skin = customizationSkins[type];
  if (!skin) {
    skin = CopyOfBase(type, "Customization");
    // Items that came early go on once, when the skin is made, and are then forgotten.
    if (SkinPtr waiting = FindOr(pendingAttachments, type)) skin->Add(*waiting);
    pendingAttachments.erase(type);
  }
  Show(skeleton, skin);
}

void AnimalSkinsManager::SetAttachmentsToCustomizationSkin(AnimalTypes type, const Skin& item) {
  if (SkinPtr skin = GetCustomizationSkin(type)) return skin->Add(item);
  SkinPtr& waiting = pendingAttachments[type];
  // The first item is copied and later ones are added to that copy, because `item` may be a cached
  // skin that other creatures share.
  if (!waiting) waiting = item.Copy(EnumName(type) + "_temp");
  else waiting->Add(item);
}

// ---- Custom skins ----

SkinPtr AnimalSkinsManager::GetCustomSkin(AnimalTypes type) const { return FindOr(customSkins, type); }

SkinPtr AnimalSkinsManager::CustomSkin(AnimalTypes type, const std::string& skinName) {
  SkinPtr& skin = customSkins[type];
  // The name counts only when the skin is made; a later call with another name gets the skin that
  // is there.
  if (!skin) skin = CopyOfBase(type, skinName);
  return skin;
}

SkinPtr AnimalSkinsManager::CreateAndPreLoadCustomSkin(AnimalTypes type, const std::string& skinName) {
  SkinPtr skin = CustomSkin(type, skinName);
  if (data) data->LoadSkin(skin.get());
  return skin;
}

void AnimalSkinsManager::TrySetCustomSkin(AnimalTypes type, AnimatedSkeleton& skeleton) {
  TrySetDataAsset(skeleton.skeleton);
  if (SkinPtr skin = GetCustomSkin(type)) Show(skeleton, skin);
}

void AnimalSkinsManager::SetCustomSkin(AnimalTypes type, AnimatedSkeleton& skeleton, const std::string& skinName,
                                       bool useCustomizationSkinAsBase) {
  TrySetDataAsset(skeleton.skeleton);
  // An existing custom skin wins over the dressed copy. The copy isn't put into `customSkins`, so
  // GetCustomSkin still gives null afterwards.
  SkinPtr dressed = useCustomizationSkinAsBase && !GetCustomSkin(type) ? GetCustomizationSkin(type) : nullptr;
  Show(skeleton, dressed ? dressed->Copy(skinName) : CustomSkin(type, skinName));
}

// ---- Releasing pictures ----

void AnimalSkinsManager::TryUnloadSkins(const std::vector<AnimalTypes>& animalsToIgnore) {
  // TryUnloadSkin erases from `customSkins` only, so this walk over `animalSkins` stays valid.
  // Types whose base skin was never asked for aren't visited.
  for (const auto& [type, skin] : animalSkins)
    if (!Contains(animalsToIgnore, type)) TryUnloadSkin(type, true);
}

void AnimalSkinsManager::TryUnloadSkin(AnimalTypes type, bool removeDefault) {
  RemoveCustomSkinFromCache(type);
  if (!removeDefault || !data) return;
  SkinPtr shown = GetCustomizationSkin(type);
  if (!shown) shown = data->FindSkin(EnumName(type));
  data->UnloadSkin(shown.get());
}

void AnimalSkinsManager::RemoveAndUnloadCustomSkinAdditionalAssets(AnimalTypes type) {
  // Releasing comes before forgetting, as the skin is found through its map entry. The base skin
  // is passed as the exception, or null if it was never asked for.
  if (SkinPtr skin = GetCustomSkin(type); skin && data) data->UnloadSkinExcept(skin.get(), FindOr(animalSkins, type).get());
  RemoveCustomSkinFromCache(type);
}
