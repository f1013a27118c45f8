#pragma once
#include "engine/skeleton/skeleton_renderer.h"
#include "game/creatures/anim/dress_up_animations_data.h"
#include "game/frame/audio/animal_sounds.h"

/// How the creature passes the time while it is dressed: small movements and larger ones take turns without end. What it
/// puts on interrupts them with an answer in the style of the clothes.
class DressUpAnimationsController : public Component {
 public:
  void StartPlayIdles();
  void PlayClothAnimation(ClothStyleType style);
  void CancelDelayedSound() { delayedSound.Stop(); }
  const AnimationReference& ByeAnimation() const { return animationsData->byeAnimation; }

  /// The row in whose share of all weights `at` lies; -1 when none has a weight.
  static int FindWeightedAnimation(const std::vector<IdleAnimationData>& rows, float at);

  TableAsset<DressUpAnimationsData> animationsData{"DressUpAnimationsData"};
  Ref<SkeletonRenderer> animal;
  std::vector<AnimalSounds> approveSounds;

  BOOST_DESCRIBE_CLASS(DressUpAnimationsController, (Component), (animationsData, animal, approveSounds), (), ())

 private:
  void QueueNewIdle();
  AnimationReference GetRandomIdleAnimation();
  Routine ApproveAfter(float seconds);

  size_t lastPicked = 0;                       // of the weighted ones; none comes twice in a row
  bool isLastAnimationFill = false;
  RoutineHandle delayedSound;
};
