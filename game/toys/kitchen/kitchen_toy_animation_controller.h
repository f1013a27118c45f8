#pragma once
#include "engine/skeleton/skeleton_renderer.h"
#include "game/frame/motion/spine_animations_controller.h"

/// The kitchen's skeleton moves on five tracks, so that each of its parts goes its own way.
BOOST_DEFINE_ENUM_CLASS(KitchenAnimationTracks, Base, Pot, Oven, CabinetLeft, CabinetRight)

struct KitchenAnimation {
  KitchenAnimationTracks track = KitchenAnimationTracks::Base;
  AnimationReference animation;

  float Duration() const { return animation.Duration(); }
};
BOOST_DESCRIBE_STRUCT(KitchenAnimation, (), (track, animation))

/// Moves the kitchen: its lamp, doors and pot.
class KitchenToyAnimationController : public Component {
 public:
  void PlayAnimationOnTrack(const KitchenAnimation& animation);
  void AddAnimationToTrack(const KitchenAnimation& animation, float delay);
  void PlayEquip();                            // somebody is here: the lamp goes on, the oven glows
  void PlayUnEquip();
  struct PotTap {
    float duration = 0;                        // seconds
    bool isFirst = false;                      // it only lifts the lid
  };
  PotTap HandlePotTap();

  Ref<SkeletonRenderer> skeletonAnimation;
  KitchenAnimation idleAnim, equipAnim, equippedAnim, unequipAnim;                   // idle and equipped go on and on
  KitchenAnimation lidOpenAnim, lidOpenSmokeAnim, lidCloseAnim, potCookingAnim;
  KitchenAnimation openLeftCabinet, openRightCabinet, closeLeftCabinet, closeRightCabinet, openOven, closeOven;
  SpineAni waitForFood01, waitForFood02;       // what a creature may do, too, while food comes near

  BOOST_DESCRIBE_CLASS(KitchenToyAnimationController, (Component),
                       (skeletonAnimation, idleAnim, equipAnim, equippedAnim, unequipAnim, lidOpenAnim, lidOpenSmokeAnim, lidCloseAnim,
                        potCookingAnim, openLeftCabinet, openRightCabinet, closeLeftCabinet, closeRightCabinet, openOven, closeOven,
                        waitForFood01, waitForFood02), (), ())

 private:
  void GoOnWith(const KitchenAnimation& animation);

  bool potOpen = false;
};
