#pragma once
#include "engine/scene/template.h"
#include "game/frame/progress/egg_rewards_data.h"

class EggRewardsCollectablesController;
class LockedEggController;

/// Puts the eggs of creatures that are won by stickers into the room: behind a lock, or free once all are collected.
class EggRewardsController : public Component {
 public:
  void Init();                               // when the room starts, after its creatures
  EggRewardsCollectablesController* CollectablesController() const { return collectablesController.Get(); }

  TableAsset<EggRewardsData> rewardsData = EggRewardsData::Load();
  Template lockedEggTemplate{"creatures/locked_egg"};
  Ref<EggRewardsCollectablesController> collectablesController;

  BOOST_DESCRIBE_CLASS(EggRewardsController, (Component), (rewardsData, lockedEggTemplate, collectablesController), (), ())

 private:
  static void MoveAnimalsAway();
  void SpawnLockedEgg(const LockedEggRewardAnimal& row);
  Routine Welcome(Ref<LockedEggController> egg);
};
