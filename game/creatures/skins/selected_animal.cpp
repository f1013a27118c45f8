/*
 * Dresses a skeleton in the creature's shared customization skin. Clothes and make-up are
 * initialized first if that skin doesn't exist yet, so the instances of both managers must be set
 * by then.
 */
#include "game/creatures/skins/selected_animal.h"
#include "game/creatures/skins/cloth_skins_manager.h"
#include "game/creatures/skins/make_up_skins_manager.h"
#include "game/frame/progress/temp_data_manager.h"

void ShowAsDressed(AnimalTypes type, AnimatedSkeleton& skeleton) {
  AnimalSkinsManager& skins = AnimalSkinsManager::Instance();
  if (!skins.GetCustomizationSkin(type)) {
    ClothSkinsManager::instance->InitializeAnimalItemSkins(type);
    MakeUpSkinsManager::instance->InitializeAnimalItemSkins(type);
  }
  skins.SetCustomizationSkin(type, skeleton);
}

AnimalTypes ShowSelectedAnimal(AnimatedSkeleton& skeleton) {
  // A reference, so the fallback is stored as the selection and later readers get the same
  // creature.
  AnimalTypes& selected = TempDataManager::Instance().SelectedAnimalForActivity;
  if (selected == AnimalTypes::None) selected = AnimalTypes::StrawberryCat;
  ShowAsDressed(selected, skeleton);
  MakeUpSkinsManager::instance->TryInitAnimalFullMakeUp(selected);
  return selected;
}
