#pragma once
#include <functional>
#include <map>
#include "engine/ui/ui_button.h"
#include "engine/ui/ui_image.h"
#include "game/creatures/eggs/egg_rewards_data.h"

class CollectableStarsController;
class CollectableSticker;
class EggRewardsHintsController;
class PopupsManager;
class StarsBar;

/// The stickers of reward eggs: their bar in the rooms and on the food map, those that can be clicked there, and hints.
class EggRewardsCollectablesController : public Component {
 public:
  struct EggRewardsClickableSticker {
    AnimalTypes animal = AnimalTypes::None;
    std::vector<Ref<CollectableSticker>> stickers;     // by sticker index
    BOOST_DESCRIBE_CLASS(EggRewardsClickableSticker, (), (animal, stickers), (), ())
  };

  void Init(const LockedEggRewardAnimal& row);         // there is a locked egg: its bar shows
  void UpdateBar();
  /// Calls `done` only when there was a change to show.
  void ChangeBarCount(std::function<void()> done);
  void HideStickerBar();
  void SpawnClickableStickers(const EggRewardsData& data, const LockedEggRewardAnimal& row, Vec2 startPosition, Vec2 exitPosition, bool animate);
  void ShowLockedEggHint(const LockedEggRewardAnimal& row, float distanceFactor, float eggY);
  void HideLockedEggHint();
  void ShowUnlockedEggHint(const PictureAsset& egg);
  void OnEggTouch(AnimalTypes type, const PictureAsset& label, const PictureAsset& sticker);
  void OnCollectablesBarClick();

  Event<AnimalTypes, bool> OnBarClickInFoodGame;       // the food map listens, and then gets the clicks
  Event<> OnBarUpdate;                                 // a sticker was collected
  bool DoesLockedEggExists() const { return doesLockedEggExist; }
  AnimalTypes LockedAnimal() const { return lockedAnimal; }              // whose stickers the bar counts
  const LockedEggRewardAnimal* ClickedStickerAnimal() const { return clickedStickerAnimal.type == AnimalTypes::None ? nullptr : &clickedStickerAnimal.row; }
  CollectableStarsController* StarsController() const;
  const std::map<AnimalTypes, std::vector<Ref<CollectableSticker>>>& ClickableStickers() const { return clickableStickerMap; }

  void Created() override;
  void Enabled() override;
  void Disabled() override;

  Ref<CollectableStarsController> collectableStarsController;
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
  struct Clicked { AnimalTypes type = AnimalTypes::None; LockedEggRewardAnimal row; };

  void ShowFoodGameHint();
  void OnStickerUnlock(const LockedEggRewardAnimal& row, int index, int count);
  static void AnimateHint(UiImage* bubble, UiImage* icon, const PictureAsset& egg, float scale);

  static constexpr float MIN_HINT_Y_POSITION = -3.5f;

  std::map<AnimalTypes, std::vector<Ref<CollectableSticker>>> clickableStickerMap;
  bool doesLockedEggExist = false;
  AnimalTypes lockedAnimal = AnimalTypes::None;
  Clicked clickedStickerAnimal;
  int stickerCount = -1;                               // that the bar shows
  bool isNewEggHintShown = false, isUnlockedEggHintShown = false;
  AnimalTypes selectedEggRewardAnimal = AnimalTypes::None;     // of the last opened popup
  PictureAsset lockedAnimalIcon, lockedAnimalLabel, lockedAnimalSticker;
  Ref<EggRewardsHintsController> hintsPopup;
};
