#pragma once
#include <map>
#include "game/creatures/skins/cloth_data.h"
#include "game/frame/progress/animal_types.h"

class AnimalBehaviour;
class ClothSkinsManager;

/// Puts party hats on creatures, and gives them their own head-gear back.
class CelebrationHatsManager : public Component {
 public:
  void Initialize();
  void PutHatOnAnimal(AnimalBehaviour* animal);
  /// Does nothing to one that wears none.
  void RemoveHat(AnimalBehaviour* animal);
  /// All that are still worn, also by those who have left.
  void RemoveHats();
  bool HasHat(AnimalTypes type) const { return animalHat.count(type) > 0; }

  Ref<ClothSkinsManager> clothSkinsController; // none: the room's
  std::vector<TableAsset<ClothData>> birthdayHats;

  BOOST_DESCRIBE_CLASS(CelebrationHatsManager, (Component), (clothSkinsController, birthdayHats), (), ())

 private:
  struct WornHat {
    TableAsset<ClothData> hat;
    Ref<AnimalBehaviour> wearer;
  };
  void TakeOff(AnimalTypes type, const WornHat& worn);

  std::map<AnimalTypes, WornHat> animalHat;
};
