#pragma once
#include "game/creatures/skins/animal_items_manager.h"
#include "game/creatures/skins/make_up_skins_manager.h"
#include "game/minigames/makeup/make_up_paint_area.h"

/// The make-up of the creature at the make-up table.
class AnimalMakeUpsManager : public AnimalItemsManagerBase<MakeUpType, MakeUpToolData, MakeUpSkinsManager> {
 public:
  /// Puts the tool's make-up on, in place of any of its kind, to be painted.
  std::unique_ptr<MakeUpPaintArea> ApplyMakeUpSkin(const MakeUpToolData& tool);
  /// It is done: the creature wears it for good.
  void FinishMakeUp(const MakeUpToolData& tool);
  /// It never will be: the creature wears what it did before.
  void GiveUpMakeUp(const MakeUpToolData& tool);
  void SaveSkinData() override;

  Ref<MakeUpSkinsManager> skinsManager;

  BOOST_DESCRIBE_CLASS(AnimalMakeUpsManager, (Component), (skinsManager), (), ())

 protected:
  MakeUpSkinsManager& SkinsManager() const override { return *skinsManager; }
  WornItems<MakeUpType> LoadData() override;
  void OnProcessAddNewAndRemoveOldItem(MakeUpType, WornItems<MakeUpType>&) override {}       // kinds don't displace each other
};
