#pragma once
#include "game/minigames/dressup/cloth_scrolls.h"

class DressUpController;

/// The dressing room's panel: tabs for the kinds of clothes, and beside them the clothes of the open tab, or the sets.
class ClothesPanelController : public Component {
 public:
  // ---- For the scene ----
  void LoadClothType(const std::string& wornName);       // lists the clothes of `CurrentTypes`
  void LoadClothSets();
  void ToggleMaskWarnings(bool isEnabled);
  /// All clothes but this one can be tapped.
  void UpdateClothesInteraction(const std::string& currentItemName);
  const std::vector<ClothType>& CurrentTypes() const { return currentTypes; }      // of the open tab; none: the sets

  // ---- For the lists ----
  void AddClothButtonCallback(ClothButton& button);
  void AddClothSetCallback(ClothSetButton& button);
  void SetTypeButtonCallback(ClothTypeButton& button);
  bool IsSelected(const std::vector<ClothType>& types) const;
  bool RemovesMask(const std::vector<ClothType>& types) const;
  static bool IsClothUnlocked(const ClothData& data);    // else it isn't even listed

  void Enabled() override;
  void Disabled() override;

  /// When the button of that index springs up, seconds after the list appeared.
  static float ScaleInDelay(size_t index);

  Ref<ClothItemScroll> clothesScroll;
  Ref<ClothTypeScroll> clothTypesScroll;
  Ref<ClothSetScroll> clothSetScroll;
  Ref<DressUpController> dressUpController;

  BOOST_DESCRIBE_CLASS(ClothesPanelController, (Component), (clothesScroll, clothTypesScroll, clothSetScroll, dressUpController), (), ())

 private:
  void OnPanelAppear();
  void OnClothTypeClick(const std::vector<ClothType>& types);
  void OnClothClick(const TableAsset<ClothData>& data, bool isUnlocked);
  void OnClothSetClick(const TableAsset<ClothSetData>& data);
  void CheckForCategoryNotificationRemove();
  void CheckForSetCategoryNotificationRemove();
  template <class Cells> static void ScaleIn(const Cells& cells);

  std::vector<ClothType> currentTypes;
  std::vector<ClothType> maskRemovingTypes;
};
