#pragma once
#include "engine/ui/ui_button.h"
#include "engine/ui/ui_layout.h"
#include "engine/ui/ui_text.h"
#include "game/creatures/reward_eggs/egg_gift_box.h"
#include "game/minigames/restaurant/food_data.h"

/// A recipe on the food map, with a star for each level that is won. Its count is one more than these.
class FoodMapLevelsController : public Component {
 public:
  void LoadData(std::shared_ptr<const RestaurantData> restaurant, size_t recipe, int unlockedLevels, bool isNewestDark);
  void LightNewestStar();
  void UnlockAllLevels();                      // for developers
  void TryPlay();                              // for its button
  bool IsAllLevelsUnlocked() const { return int(Data().levels.size()) < UnlockedLevels; }
  const FoodLevelsAndPrice& Data() const { return restaurant->levels[recipe]; }
  int UnlockedLevels = 1;
  Event<> OnPlay;

  Ref<UiImage> icon;
  Ref<SceneObject> playButton;
  Ref<UiLayout> points;                        // gets a point for each level
  Template pointPrefab;
  Ref<SceneObject> priceTag;                   // hidden where it costs nothing
  Ref<UiText> txtPrice;
  Ref<UiButton> foodLevelsButton;
  PictureAsset litPoint;
  Template unlockParticlesPrefab;

  BOOST_DESCRIBE_CLASS(FoodMapLevelsController, (Component),
                       (TryPlay, icon, playButton, points, pointPrefab, priceTag, txtPrice, foodLevelsButton, litPoint, unlockParticlesPrefab), (), ())

 private:
  void ShowPoints(int unlockedLevels);

  std::vector<Ref<UiImage>> levelPoints;

  std::shared_ptr<const RestaurantData> restaurant;
  size_t recipe = 0;
};

/// Stands beside a restaurant until the birthday cake has come. A tap lets the recipes jump: there is something to choose.
class PosterStandButton : public Component, public PointerClickHandler {
 public:
  void OnPointerClick(const PointerEvent&) override;

  std::vector<Ref<SceneObject>> foodMapLevels;             // the restaurant fills it
  Ref<SceneObject> buyRestaurantSign;

  BOOST_DESCRIBE_CLASS(PosterStandButton, (Component), (buyRestaurantSign), (), ())
};

/// Hangs before a restaurant that is to be bought: its price, or a lock while another one comes first. All are open by now.
class RestaurantBuyPanel : public Component {
 public:
  void SetPrice(const std::string& price) { txtPrice->SetText(price); }
  void SetPanelState(bool isAvailable);

  Ref<SceneObject> lockIcon;
  Ref<UiText> txtPrice;

  BOOST_DESCRIBE_CLASS(RestaurantBuyPanel, (Component), (lockIcon, txtPrice), (), ())
};

/// A restaurant on the food map, with its recipes and the gift box in which an egg waits.
class RestaurantMapLevelsController : public Component {
 public:
  void Init(const EggRewardsData& eggs, bool isPrevRestaurantCompleted, const Vec3& homeButtonPosition);
  FoodMapLevelsController* SectionOf(FoodType type) const;       // null: it isn't cooked here
  void ShowCakePosterStand(bool isShown) { poster->Object()->SetActive(isShown); }
  bool IsAllLevelsUnlocked() const;
  void DebugUnlockAll();
  void DebugCompleteRecipe();
  const TableAsset<RestaurantData>& Data() const { return data; }
  Event<Scenes> OnPlay;
  Event<const FoodLevelsAndPrice&> OnBuyRecipe;          // a developer has completed it

  TableAsset<RestaurantData> data;
  Ref<UiLayout> recipes;                       // gets a section for each recipe of the table
  Template sectionPrefab;
  std::vector<Ref<FoodMapLevelsController>> foodLevelSections;
  Scenes scene = Scenes::FastFood;
  Ref<EggGiftBox> giftBox;
  Ref<PosterStandButton> poster;
  Ref<RestaurantBuyPanel> buyPanel;
  Ref<SceneObject> animalPlace;                // where the chef stands for it: at the door

  BOOST_DESCRIBE_CLASS(RestaurantMapLevelsController, (Component), (data, recipes, sectionPrefab, scene, giftBox, poster, buyPanel, animalPlace), (), ())

 private:
  void PlaceSections();
  void Complete(size_t recipe);
  void Save(size_t recipe);
};
