#pragma once
#include "engine/audio/audio_source.h"
#include "engine/ui/ui_scroll_view.h"
#include "engine/ui/ui_skeleton.h"
#include "game/creatures/reward_eggs/egg_rewards_collectables_controller.h"
#include "game/creatures/skins/cloth_skins_manager.h"
#include "game/frame/progress/rewards_data.h"
#include "game/frame/ui/info_popup_controller.h"
#include "game/minigames/restaurant/restaurant_map_levels_controller.h"

/// The street of restaurants. Recipes lead to their kitchens; a level that was won there lights a star here. In each
/// restaurant's gift box waits the egg of a creature, whose stickers are then hidden in the street.
class FoodMapController : public Component {
 public:
  void OnHomeClick();                          // for its button
  void DebugUnlockAll();
  void DebugCompleteRecipe();

  void FirstFrame() override;
  void Destroyed() override;

  std::vector<Ref<RestaurantMapLevelsController>> restaurants;       // from left to right
  Ref<InfoPopupController> infoPopup;
  Ref<UiButton> homeButton;
  Ref<UiSkeleton> skeleton;                    // the chef
  AnimalTypes chefType = AnimalTypes::CherryPanda;
  Ref<UiRect> finish;                          // where the chef stands once all is won
  Ref<UiScrollView> scrollRect;
  Ref<ClothSkinsManager> clothController;
  SoundAsset ambientClip;
  Ref<EggRewardsCollectablesController> collectablesController;

  BOOST_DESCRIBE_CLASS(FoodMapController, (Component),
                       (OnHomeClick, restaurants, infoPopup, homeButton, skeleton, chefType, finish, scrollRect, clothController, ambientClip,
                        collectablesController), (), ())

 private:
  void DressChef();
  void ShowWonLevel();
  void CheckForNewUnlockedContent();
  void UnlockMasterChef();
  bool IsAllLevelsUnlocked() const;
  void WalkAnimal(const UiRect& place);
  void TryUnlockEggReward(AnimalTypes animal, EggGiftBox* box);
  void SpawnStickers(AnimalTypes animal, const Vec3& from, bool animate);
  void UpdateCollectablesController();
  void GoToLockedAnimalStickerHint(AnimalTypes animal, bool animate);
  void LetHomeButtonJump();
  void Leave(Scenes scene);

  TableAsset<EggRewardsData> eggRewardsData;
  Ref<EggGiftBox> unlockGiftBox;               // being opened
  Ref<AudioSource> source;
};
