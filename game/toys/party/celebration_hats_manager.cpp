#include "game/toys/party/celebration_hats_manager.h"
#include "engine/base/random.h"
#include "engine/scene/authored.h"
#include "game/creatures/adult/animal_behaviour.h"
#include "game/creatures/skins/animal_skins_manager.h"
#include "game/creatures/skins/cloth_skins_manager.h"

void CelebrationHatsManager::Initialize() {
  if (!clothSkinsController) clothSkinsController = ClothSkinsManager::instance;
}

void CelebrationHatsManager::PutHatOnAnimal(AnimalBehaviour* animal) {
  const AnimalTypes type = animal->AnimalType();
  if (birthdayHats.empty() || HasHat(type)) return;
  animal->HideHeadGear();
  animal->TryInitSkin();                       // one without clothes shows the rig's own skin, which isn't to be changed
  const TableAsset<ClothData>& hat = Random::Pick(birthdayHats);
  clothSkinsController->AddClothToCustomSkin(*AnimalSkinsManager::Instance().GetCustomizationSkin(type), *hat);
  animal->RefreshSkeletonSlots();
  animalHat[type] = {hat, animal};
}

void CelebrationHatsManager::RemoveHat(AnimalBehaviour* animal) {
  if (auto worn = animalHat.extract(animal->AnimalType())) TakeOff(worn.key(), worn.mapped());
}

void CelebrationHatsManager::RemoveHats() {
  for (const auto& [type, worn] : std::exchange(animalHat, {})) TakeOff(type, worn);
}

/// The skin belongs to all creatures of that type, so it has to lose the hat even when its wearer has left.
void CelebrationHatsManager::TakeOff(AnimalTypes type, const WornHat& worn) {
  if (auto skin = AnimalSkinsManager::Instance().GetCustomizationSkin(type); skin && clothSkinsController)
    clothSkinsController->RemoveCustomSkinCloth(*skin, *worn.hat);
  if (worn.wearer) worn.wearer->ShowHeadGear();
}

REGISTER_COMPONENT(CelebrationHatsManager)
