#pragma once
#include "engine/data/table.h"
#include "engine/skeleton/skeleton_renderer.h"
#include "game/creatures/skins/make_up_data.h"

/// The creature's voice.
BOOST_DEFINE_ENUM_CLASS(MakeUpAnimalSounds, None, Happy, Laugh)

struct MakeUpAnimationWithSound {
  AnimationReference animationReference;
  MakeUpAnimalSounds sound = MakeUpAnimalSounds::None;
  float delay = 0;                             // seconds to its sound
};
BOOST_DESCRIBE_STRUCT(MakeUpAnimationWithSound, (), (animationReference, sound, delay))

/// What a creature does at the make-up table. At "MakeUpAnimationsData".
struct MakeUpAnimationsData {
  std::map<MakeUpType, std::map<FaceDirection, AnimationReference>> paintingAnimations;          // it holds out the side that is painted
  std::map<MakeUpType, std::vector<MakeUpAnimationWithSound>> inspectAnimations;       // it looks at what it got
  std::vector<MakeUpAnimationWithSound> idleAnimations;                      // the first one also while it is painted
  AnimationReference wipeMakeUpAnimation, wipeMakeUpFadeAnimation;           // one kind comes off, or all
};
BOOST_DESCRIBE_STRUCT(MakeUpAnimationsData, (), (paintingAnimations, inspectAnimations, idleAnimations, wipeMakeUpAnimation, wipeMakeUpFadeAnimation))

class MakeUpAnimationController : public Component {
 public:
  void PlayMakeUpAnimation(MakeUpType type, FaceDirection side);
  void RelaxFace();                            // after that
  /// Then it idles.
  void PlayInspectAnimation(MakeUpType type);
  void PlayIdleAnimation();
  float PlayWipeAnimation(bool isAll);         // seconds that it takes
  void Created() override;

  TableAsset<MakeUpAnimationsData> animationsData{"MakeUpAnimationsData"};
  Ref<SkeletonRenderer> animal;

  BOOST_DESCRIBE_CLASS(MakeUpAnimationController, (Component), (animationsData, animal), (), ())

 private:
  void Play(const MakeUpAnimationWithSound& what);

  bool isIdling = false;
  int previousAnim = -1;                       // idling; -1: none yet
};
