#pragma once
#include "engine/skeleton/skeleton_renderer.h"
#include "game/creatures/anim/animal_animations_data.h"
#include "game/creatures/anim/animation_list_base.h"
#include "game/creatures/anim/dress_up_animations_data.h"

/// A creature's animations, its three tracks, and the lists from which its moods are drawn.
class AnimalAnimationsList : public AnimationListBase {
 public:
  SpineControllerPtr Init() override { return Init(skeletonAnimation.Get()); }
  /// For any skeleton of the creatures' kind: mini-games show creatures on their own.
  SpineControllerPtr Init(AnimatedSkeleton* skeleton);

  /// To begin a talk, and to answer.
  const SpineAni& GetAnimByRandom(Direction direction) const;
  const SpineAni& GetResponseAnimByRandom(Direction direction) const;

  TableAsset<AnimalAnimationsData> animationsData;
  TableAsset<DressUpAnimationsData> dressUpAnimationsData;           // may be none
  Ref<SkeletonRenderer> skeletonAnimation;

  // ---- Since `Init` ----
  SpineTrackPtr TrackMovement, TrackEmotion, TrackEat;
  std::vector<SpineAni> ActionClickEmotions;             // settled into a toy, or left a machine
  std::vector<SpineAni> TickledEmotions;
  std::vector<SpineAni> ActionOnCollisionEmotions;
  std::vector<SpineAni> ActionCommunicationEmotions;
  std::vector<SpineAni> ScalesReactionEmotions;
  std::vector<SpineAni> WaitingAnimations;
  std::vector<SpineAni> DressUpAnimations;
  std::vector<AnimalDirectionalAnimationData> DirectionalSitEmotionAnims;
  std::vector<SpineAni> RegularSitEmotionAnims;

  BOOST_DESCRIBE_CLASS(AnimalAnimationsList, (AnimationListBase), (animationsData, dressUpAnimationsData, skeletonAnimation), (), ())

 private:
  std::vector<SpineAni> directionLeftAnim, directionRightAnim, directionLeftResponse, directionRightResponse;
};
