#pragma once
#include "engine/scene/template.h"
#include "game/creatures/eggs/egg_rewards_data.h"

class EggRewardsCollectablesController;
class LockedEggController;

/// Puts the eggs of creatures that are won by stickers into the room: behind a lock, or free once all are collected.
class EggRewardsController : public Component {
 public:
  void Init();                               // when the room starts, after its creatures
  EggRewardsCollectablesController* CollectablesController() const;

  TableAsset<EggRewardsData> rewardsData = EggRewardsData::Load();
  Template lockedEggTemplate{"creatures/locked_egg"};
  Ref<EggRewardsCollectablesController> collectablesController;

  BOOST_DESCRIBE_CLASS(EggRewardsController, (Component), (rewardsData, lockedEggTemplate, collectablesController), (), ())

 private:
  void MoveAnimalsAway(float eggX);
  void SpawnLockedEgg(const LockedEggRewardAnimal& row);

  bool isCameraMoving = false;               // it shows a new egg; once is enough
  Ref<LockedEggController> lockedEgg;
};
