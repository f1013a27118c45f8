#pragma once
#include <map>
#include <memory>
#include <string>
#include <vector>
#include "engine/skeleton/animated_skeleton.h"
#include "game/frame/progress/animal_types.h"
#include "game/frame/util/lazy_single.h"

/// Builds, keeps, shows and releases the skins of all creatures, which share one rig. Each type has
/// - its base skin, which bears the type's name in the rig;
/// - a customization skin: the base skin with all that it wears. Changing it shows at once on every skeleton;
/// - at most one custom skin, a look of its own for a mini-game.
class AnimalSkinsManager : public LazySingle<AnimalSkinsManager> {
  friend LazySingle;

 public:
  using SkinPtr = std::shared_ptr<Skin>;

  /// The rig, unless there is one already. Showing a skin also brings it.
  void TrySetDataAsset(const SkeletonAsset& asset);

  void SetSkin(AnimalTypes type, AnimatedSkeleton& skeleton);
  void SetCustomizationSkin(AnimalTypes type, AnimatedSkeleton& skeleton);
  SkinPtr GetCustomizationSkin(AnimalTypes type) const;                      // null until it was first shown
  /// Puts an item on the creature. One that comes before the customization skin waits for it.
  void SetAttachmentsToCustomizationSkin(AnimalTypes type, const Skin& item);

  // ---- Custom skins ----
  /// The type's custom skin, made if there is none, whatever its name; with its pictures loaded.
  SkinPtr CreateAndPreLoadCustomSkin(AnimalTypes type, const std::string& skinName);
  SkinPtr GetCustomSkin(AnimalTypes type) const;                             // null when there is none
  void TrySetCustomSkin(AnimalTypes type, AnimatedSkeleton& skeleton);
  /// Without a custom skin it makes one; from what the creature wears, when asked, and then for this skeleton only.
  void SetCustomSkin(AnimalTypes type, AnimatedSkeleton& skeleton, const std::string& skinName, bool useCustomizationSkinAsBase = false);
  void RemoveCustomSkinFromCache(AnimalTypes type) { customSkins.erase(type); }
  void RemoveAndUnloadCustomSkinAdditionalAssets(AnimalTypes type);

  // ---- Releasing pictures. The skins stay, and load again when they are next shown ----
  void TryUnloadSkins(const std::vector<AnimalTypes>& animalsToIgnore = {});
  /// Forgets the custom skin; with `removeDefault` also releases what the creature shows in the rooms.
  void TryUnloadSkin(AnimalTypes type, bool removeDefault);

 private:
  SkinPtr BaseSkin(AnimalTypes type);
  SkinPtr CopyOfBase(AnimalTypes type, const std::string& suffix);
  SkinPtr CustomSkin(AnimalTypes type, const std::string& skinName);
  void Show(AnimatedSkeleton& skeleton, const SkinPtr& skin);

  SkeletonAsset data;
  std::map<AnimalTypes, SkinPtr> animalSkins, customizationSkins, pendingAttachments, customSkins;
};
