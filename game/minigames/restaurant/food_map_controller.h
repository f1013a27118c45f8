#pragma once
#include "engine/ui/ui_scroll_view.h"
#include "engine/ui/ui_skeleton.h"
#include "game/creatures/anim/animal_animations_data.h"
#include "game/creatures/reward_eggs/egg_rewards_collectables_controller.h"
#include "game/creatures/skins/cloth_skins_manager.h"
#include "game/frame/audio/lasting_sound.h"
#include "game/frame/scenes/greeting_creature.h"
#include "game/frame/ui/idle_hint.h"
#include "game/frame/ui/info_popup_controller.h"
#include "game/minigames/restaurant/restaurant_map_levels_controller.h"

struct WonLevel;

/// The street of restaurants. Recipes lead to their kitchens; a level that was won there lights a star here. In each
/// restaurant's gift box waits the egg of a creature, whose stickers are then hidden in the street.
class FoodMapController : public Component {
 public:
  void OnHomeClick();                          // for its button
  void PlayHomeButtonPopupAnim();              // for the bubble that says that an egg waits at home
  void DebugUnlockAll();
  void DebugCompleteRecipe();

  void FirstFrame() override;
  void Destroyed() override;

  std::vector<Ref<RestaurantMapLevelsController>> restaurants;       // from left to right
  std::vector<Ref<GreetingCreature>> friends;  // on the benches
  Ref<InfoPopupController> infoPopup;
  Ref<UiButton> homeButton;
  Ref<UiSkeleton> skeleton;                    // the chef
  AnimalTypes chefType = AnimalTypes::CherryPanda;
  Ref<UiRect> finish;                          // where the chef stands once all is won
  Ref<UiScrollView> scrollRect;
  Ref<ClothSkinsManager> clothController;
  SoundAsset ambientClip;
  PictureAsset cakeImage;
  Ref<EggRewardsCollectablesController> collectablesController;
  Ref<IdleHint> hint;

  BOOST_DESCRIBE_CLASS(FoodMapController, (Component),
                       (OnHomeClick, PlayHomeButtonPopupAnim, restaurants, friends, infoPopup, homeButton, skeleton, chefType, finish, scrollRect,
                        clothController, ambientClip, cakeImage, collectablesController, hint), (), ())

 private:
  // ---- The chef ----
  void DressChef();
  const RestaurantMapLevelsController& ChefsRestaurant() const { return played ? *played : *restaurants.back(); }
  bool WalkAnimal(const Vec3& place);
  Routine WalkAnimation(Vec3 target);
  void PlayHappyAnimation(bool looping);

  // ---- What is new ----
  void PointToOpenRecipes();
  void InitDataWithAnimations();
  void ShowWonLevel(const WonLevel& won);
  void CheckForNewUnlockedContent();
  void ShowUnlockPopup(const std::string& label, const PictureAsset& icon, float scale, bool fliesHome);
  void OnBuyRecipe(const FoodLevelsAndPrice& recipe);
  bool IsAllLevelsUnlocked() const;

  // ---- The view ----
  void ScrollTo(const SceneObject& what, float secondsForUnit, Ease ease);
  void MoveStreet(float secondsForUnit, Ease ease);
  void FitScreen();

  // ---- Eggs ----
  void TryUnlockEggReward(AnimalTypes animal, EggGiftBox* box);
  void SpawnStickers(AnimalTypes animal, const Vec3& from, bool animate);
  void UpdateCollectablesController();
  void ShowNextEgg();
  void GoToLockedAnimalStickerHint(AnimalTypes animal, bool animate);
  void Leave(Scenes scene);

  TableAsset<EggRewardsData> eggRewardsData;
  TableAsset<AnimalAnimationsData> animations{"AnimalAnimationsData"};
  SpineControllerPtr chef;
  Ref<RestaurantMapLevelsController> played;   // from whose kitchen the player returns
  float middle = 0;                            // of what is seen, from the street's start
  float viewWidth = 0, streetX = 0;            // when the street was last moved, and to where
  RoutineHandle walk;
  Ref<EggGiftBox> unlockGiftBox;               // being opened
  bool isNewEggUnlocked = false, isCakePopupEnabled = false;   // to be shown
  LastingSound ambience;
};
