#pragma once
#include <functional>
#include <optional>
#include "engine/ui/ui_button.h"
#include "engine/ui/ui_image.h"
#include "game/frame/progress/egg_rewards_data.h"

class CollectableSticker;
class EggRewardsHintsController;
class PopupsManager;
class StarsBar;

/// The stickers of reward eggs: the bar that counts them in the rooms and on the food map, those that can be clicked
/// there, and hints at the eggs. Its object is active while there is something to show.
///
/// egg_hints.cpp: the bubbles with eggs on the food map.
class EggRewardsCollectablesController : public Component {
 public:
  struct EggRewardsClickableSticker {
    AnimalTypes animal = AnimalTypes::None;
    std::vector<Ref<CollectableSticker>> stickers;     // by sticker index
    BOOST_DESCRIBE_CLASS(EggRewardsClickableSticker, (), (animal, stickers), (), ())
  };

  // ---- The bar ----
  void Init(const LockedEggRewardAnimal& row);         // there is a locked egg: its stickers are counted
  void UpdateBar();
  /// Calls `done` only when there was a change to show.
  void ChangeBarCount(std::function<void()> done = {});
  void HideStickerBar();
  void OnCollectablesBarClick();
  void OnEggTouch(const LockedEggRewardAnimal& row);

  // ---- On the food map ----
  /// Shows those that are missing. Animated they come from the start position; clicked they fly to the exit.
  void SpawnClickableStickers(const EggRewardsData& data, const LockedEggRewardAnimal& row, Vec2 startPosition, Vec2 exitPosition, bool animate);
  void ShowLockedEggHint(const LockedEggRewardAnimal& row, float distanceFactor, float eggY);
  void HideLockedEggHint();
  void ShowUnlockedEggHint(const PictureAsset& egg);   // in place of the other
  Event<AnimalTypes, bool> OnBarClickInFoodGame;       // who listens gets the clicks on the bar
  Event<> OnBarUpdate;                                 // a sticker was collected, and has flown home

  bool DoesLockedEggExists() const { return LockedAnimal() != AnimalTypes::None; }
  AnimalTypes LockedAnimal() const { return counted.animalType; }        // whose stickers are counted
  const std::optional<LockedEggRewardAnimal>& ClickedStickerAnimal() const { return clickedStickerAnimal; }      // of the last one that has flown home
  const std::vector<Ref<CollectableSticker>>& ClickableStickers(AnimalTypes type) const;

  void Enabled() override;
  void Disabled() override;

  Ref<SceneObject> collectableStarsController;           // while active, the bar is its own
  Ref<StarsBar> starsBar;
  Ref<PopupsManager> popupsManager;
  Ref<UiImage> foodGameStickerIcon;
  std::vector<EggRewardsClickableSticker> clickableStickers;
  Ref<SceneObject> eggHintCanvas;
  Ref<UiButton> newEggHintButton;
  Ref<UiImage> newEggHintIcon, unlockedEggHint, unlockedEggHintIcon;

  BOOST_DESCRIBE_CLASS(EggRewardsCollectablesController, (Component),
                       (collectableStarsController, starsBar, popupsManager, foodGameStickerIcon, clickableStickers, eggHintCanvas,
                        newEggHintButton, newEggHintIcon, unlockedEggHint, unlockedEggHintIcon),
                       (), ())

 private:
  void ShowHints(const LockedEggRewardAnimal& row);
  void LeadTo(AnimalTypes egg);
  void ShowFoodGameHint();
  void OnStickerUnlock(const LockedEggRewardAnimal& row, int index, int count);

  LockedEggRewardAnimal counted;                       // none before `Init`
  std::optional<LockedEggRewardAnimal> clickedStickerAnimal;
  int stickerCount = -1;                               // that the bar shows
  bool isNewEggHintShown = false, isUnlockedEggHintShown = false;
  AnimalTypes selectedEggRewardAnimal = AnimalTypes::None;     // of the last opened popup
  Ref<EggRewardsHintsController> hintsPopup;
};
