#pragma once
#include "engine/ui/ui_button.h"
#include "engine/ui/ui_image.h"
#include "engine/scene/template.h"
#include "game/creatures/reward_eggs/egg_gift_box.h"
#include "game/minigames/restaurant/food_data.h"

/// A recipe on the food map, with a star for each level that is won. Its count is one more than these.
class FoodMapLevelsController : public Component {
 public:
  void LoadData(std::shared_ptr<const RestaurantData> restaurant, size_t recipe, int unlockedLevels);
  bool UnlockNextLevel();                      // true: a star was lit
  void UnlockAllLevels();
  void TryPlay();                              // for its button
  bool IsAllLevelsUnlocked() const { return int(Data().levels.size()) < UnlockedLevels; }
  const FoodLevelsAndPrice& Data() const { return restaurant->levels[recipe]; }
  int UnlockedLevels = 1;
  Event<> OnPlay;

  Ref<UiImage> icon;
  Ref<SceneObject> playButton;
  std::vector<Ref<UiImage>> levelPoints;       // as many as there are levels
  Ref<SceneObject> animalPlace;                // where the chef stands for it
  Ref<UiButton> foodLevelsButton;
  PictureAsset litPoint;
  Template unlockParticlesPrefab;

  BOOST_DESCRIBE_CLASS(FoodMapLevelsController, (Component),
                       (TryPlay, icon, playButton, levelPoints, animalPlace, foodLevelsButton, litPoint, unlockParticlesPrefab), (), ())

 private:
  void ShowPoints();

  std::shared_ptr<const RestaurantData> restaurant;
  size_t recipe = 0;
};

/// A restaurant on the food map, with its recipes and the gift box in which an egg waits.
class RestaurantMapLevelsController : public Component {
 public:
  void Init(const EggRewardsData& eggs, const Vec3& homeButtonPosition);
  bool TryUnlockNextLevel(FoodType type);      // after a won level; true: a star was lit
  bool HasFoodType(FoodType type) const;
  bool IsAllLevelsUnlocked() const;
  void DebugUnlockAll();
  void DebugCompleteRecipe();
  const TableAsset<RestaurantData>& Data() const { return data; }
  Event<Scenes> OnPlay;

  TableAsset<RestaurantData> data;
  std::vector<Ref<FoodMapLevelsController>> foodLevelSections;
  Scenes scene = Scenes::FastFood;
  Ref<EggGiftBox> giftBox;

  BOOST_DESCRIBE_CLASS(RestaurantMapLevelsController, (Component), (data, foodLevelSections, scene, giftBox), (), ())

 private:
  void Save(size_t recipe);
};
