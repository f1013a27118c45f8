#pragma once
#include "engine/ui/ui_list.h"
#include "game/frame/ui/hold_button.h"
#include "game/minigames/dressup/cloth_buttons.h"

class ClothesPanelController;

/// Base of the dressing room's lists: drag them, or hold the arrows.
class ClothPanelScrollController : public Component, public UiListSource {
 public:
  void ToggleScroll(bool isEnabled) { scroll->draggable = isEnabled; }
  Event<> OnDataReload;                        // one frame after the list was filled

  void Enabled() override;
  void Disabled() override;

  Ref<ClothesPanelController> controller;
  Ref<UiList> scroll;
  Ref<HoldButton> next, previous;              // down and up
  float scrollSpeed = 1;                       // thousand units a second

  BOOST_DESCRIBE_CLASS(ClothPanelScrollController, (Component), (controller, scroll, next, previous, scrollSpeed), (), ())

 protected:
  void Fill();
  template <class Cell> std::vector<Cell*> Cells() const {
    std::vector<Cell*> found;
    for (const UiList::Cell& cell : scroll->Cells())
      if (cell.object) found.push_back(cell.object->template Find<Cell>());
    return found;
  }
  /// Cells that were put aside half grown come back whole; those of a new list wait for their turn to spring up.
  void PrepareToShow(const DressUpCell& cell) const;
  static float CellLength(float authored) { return authored > 0 ? authored : -1; }

 private:
  void Move(float direction);
  bool isReloading = false;
};

/// The clothes of the open tab, after a hanger that takes them off.
class ClothItemScroll : public ClothPanelScrollController {
 public:
  static constexpr const char* NO_CLOTH = "_";           // no cloth has that name
  using Clothes = ClothSkinsCacheManager::Clothes;

  void InitData(Clothes data, const std::string& wornName);
  void SetItemName(const std::string& name) { itemName = name; }
  const Clothes& ButtonData() const { return buttonData; }
  std::vector<ClothButton*> ClothButtons() const { return Cells<ClothButton>(); }
  /// A gift that some creature wears belongs to the player, even if an old save doesn't know it.
  static bool IsClothUnlocked(const ClothData& data);

  int GetItemCount() override { return int(buttonData.size()); }
  float SetCell(SceneObject* cell, int index) override;

  TableAsset<ClothData> removeButtonData{"dressup/nothing"};

  BOOST_DESCRIBE_CLASS(ClothItemScroll, (ClothPanelScrollController), (removeButtonData), (), ())

 private:
  std::string itemName = NO_CLOTH;             // worn, of this tab
  Clothes buttonData;
};

/// The sets, after the same hanger.
class ClothSetScroll : public ClothPanelScrollController {
 public:
  using Sets = ClothSkinsCacheManager::Sets;

  void InitData(Sets sets);
  const Sets& ButtonData() const { return buttonData; }
  std::vector<ClothSetButton*> ClothButtons() const { return Cells<ClothSetButton>(); }

  int GetItemCount() override { return int(buttonData.size()); }
  float SetCell(SceneObject* cell, int index) override;

  TableAsset<ClothData> removeButtonData{"dressup/nothing"};

  BOOST_DESCRIBE_CLASS(ClothSetScroll, (ClothPanelScrollController), (removeButtonData), (), ())

 private:
  Sets buttonData;
};

/// The tabs: kinds of clothes.
class ClothTypeScroll : public ClothPanelScrollController {
 public:
  void Initialize() { Fill(); }
  const std::vector<ClothTypeButtonData>& ButtonData() const { return buttonDataHolder->buttonData; }
  std::vector<ClothTypeButton*> ClothTypeButtons() const { return Cells<ClothTypeButton>(); }

  int GetItemCount() override { return int(ButtonData().size()); }
  float SetCell(SceneObject* cell, int index) override;

  TableAsset<ClothTypeButtonDataHolder> buttonDataHolder{"ClothTypeButtonData"};

  BOOST_DESCRIBE_CLASS(ClothTypeScroll, (ClothPanelScrollController), (buttonDataHolder), (), ())
};
