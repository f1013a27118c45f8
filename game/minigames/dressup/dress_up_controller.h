#pragma once
#include "engine/scene/animator.h"
#include "game/coins/coins_bar.h"
#include "game/creatures/anim/animal_animations_list.h"
#include "game/creatures/skins/animal_clothes_manager.h"
#include "game/frame/progress/rewards_data.h"
#include "game/frame/ui/idle_hint.h"
#include "game/minigames/dressup/clothes_panel_controller.h"
#include "game/minigames/dressup/dress_up_animations_controller.h"
#include "game/minigames/dressup/dress_up_particles_controller.h"

class MeshRenderer;

/// The dressing room: one creature tries on what it likes, and wears it in the rooms afterwards.
class DressUpController : public Component {
 public:
  // ---- For the panel ----
  void ChangeCloth(const ClothData& data);
  void ApplySet(const ClothSetData& data);
  void RemoveCloth();                          // what it wears of the open tab
  void RemoveAllClothes(bool hideRemoveButton);
  void ChangeClothType();                      // the panel has another tab open
  void OnSetButtonClick();
  std::string WornOf(const std::vector<ClothType>& types) const;               // the first of them; empty: none
  bool HasMask = false;                        // it shows a mask that the player drew

  // ---- For its buttons ----
  void OnHomeClick();
  void OnRemoveAllClothesClick();
  void OnAnimalTap();

  void FirstFrame() override;
  void Enabled() override { ToggleUI(false); }

  std::string dressupSceneId = "RegularDressup";         // in the keys of the tabs' badges
  Ref<SkeletonRenderer> animal;
  Ref<AnimalAnimationsList> animalAnimations;
  Ref<AnimalClothesManager> animalClothesManager;
  Ref<MeshRenderer> maskRenderer;
  Ref<SceneObject> mask;
  Ref<Animator> clothesRail;                   // swings when something is taken from it or comes back
  Ref<DressUpAnimationsController> dressUpAnimationsController;
  Ref<DressUpParticlesController> particlesController;
  TableAsset<RewardsData> rewards{"RewardsData"};
  Ref<UiImage> fade;                           // over everything
  std::vector<Ref<SceneObject>> uiObjects;
  Ref<UiButton> btnHome, btnRemoveAllClothes;
  Ref<ClothesPanelController> clothesPanel;
  Ref<CoinsBar> coinsBar;
  Ref<UiButton> animalClickableArea;
  Ref<IdleHint> hint;

  BOOST_DESCRIBE_CLASS(DressUpController, (Component),
                       (OnHomeClick, OnRemoveAllClothesClick, OnAnimalTap, dressupSceneId, animal, animalAnimations, animalClothesManager, maskRenderer,
                        mask, clothesRail, dressUpAnimationsController, particlesController, rewards, fade, uiObjects, btnHome, btnRemoveAllClothes, clothesPanel,
                        coinsBar, animalClickableArea, hint), (), ())

 private:
  void ShowAnimal();
  void TryInitializeMask();
  void StartIntroAnimation();
  void ToggleUI(bool state);
  void ShowRemoveButton(bool isEnabled);
  void TryRemoveMask(ClothType coveredBy);
  void RefreshSkeleton();
  void BehindFade(std::function<void()> change);
  void SaveClothes() const;
  Routine JumpToExit(float byeTime);
  void Exit();

  AnimalTypes type = AnimalTypes::None;        // since the scene stands
  SpineControllerPtr animalController;
  ClothStyleType lastClothStyle = ClothStyleType::Neutral;
  bool isRemoveButtonShown = false;            // or about to be
};
