#pragma once
#include <vector>
#include "engine/scene/component.h"
#include "game/creatures/types.h"

/// The make-up of the creatures in a scene. They wear none yet.
class MakeUpSkinsManager : public Component {
 public:
  void InitializeAnimalsItemSkins(const std::vector<AnimalTypes>& /*animalsInRoom*/) {}
  void InitializeAnimalItemSkins(AnimalTypes /*animal*/) {}
  bool TryRemoveItemFromAnimalSkin(AnimalTypes /*animal*/, MakeUpType /*type*/, const std::string& /*name*/, bool /*ignoreCache*/) { return false; }
  void TryUnloadAllAnimalsItemAssets() {}
  void TryUnloadAllAnimalsItemAssets(const std::vector<AnimalTypes>& /*animalsToIgnore*/) {}
  void TryUnloadAllAnimalItemAssets(AnimalTypes /*animal*/) {}
  void TryResetAllAnimalsItemAssetRefs() {}
  void TryResetAnimalItemAssetRefs(AnimalTypes /*animal*/) {}

  BOOST_DESCRIBE_CLASS(MakeUpSkinsManager, (Component), (), (), ())
};
