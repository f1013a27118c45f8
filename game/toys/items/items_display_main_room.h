#pragma once
#include "game/frame/progress/portal_data.h"
#include "game/toys/items/items_display_base.h"

class AnimalBehaviour;
class CollectableStarsController;
class PortalBox;

/// The main room's things. Their levels are those of the jumper.
class ItemsDisplayMainRoom : public ItemsDisplayBase {
 public:
  void Init() override;
  void DisplayItems() override;
  Vec2 GetMinMax() const override;

  bool IsJumperUnlockableItemUnlocked(UnlockableItemType type) const;
  bool IsPortalAvailable() const;
  /// A creature has just grown up: the portal's box may appear, or open one of its locks.
  void TrySpawnPortalBox(AnimalBehaviour* animal);

  TableAsset<MainRoomItems> items{"items/main_room"};
  Ref<SceneObject> customTrampolineTransform, customPortalBoxTransform;        // where they stand while the Christmas event runs
  Ref<::PortalBox> portalBox;                  // until the portal stands
  Ref<CollectableStarsController> starsController;         // for the portal
  TableAsset<PortalData> portalData = PortalData::Load();

  BOOST_DESCRIBE_CLASS(ItemsDisplayMainRoom, (ItemsDisplayBase), (items, customTrampolineTransform, customPortalBoxTransform, portalBox, starsController, portalData), (), ())

 protected:
  int LevelToyCount() const override { return int(items->toyData.size()); }
  const ToyDataBase& LevelToy(int index) const override { return items->toyData[size_t(index)]; }
  int LevelToyKey(int index) const override { return index; }
  bool LoadMinigameUnlockableItem(int index) override;
  void TrackUnlocked(int index) const override;
  const std::vector<AnimalUnlockableToyData>& AnimalRows() const override { return items->animalUnlockableToyData; }
  const std::vector<SpecialUnlockableToyData>& SpecialRows() const override { return items->specialUnlockableToyData; }

 private:
  void InitBox();
  void OnBoxOpening();
  float PortalViewX() const;
  Routine DropBoxAndOpen();
  void OpenBox();
  void UnloadPortalBox();
};
