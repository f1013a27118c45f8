#pragma once
#include "engine/skeleton/bone_follower.h"
#include "engine/ui/ui_skeleton.h"
#include "game/frame/motion/spine_animations_controller.h"
#include "game/frame/progress/animal_types.h"

/// A friend who stands beside the easel and watches how a page is painted.
class Onlooker : public Component {
 public:
  void Choose(AnimalTypes type);
  void Come();
  void LookAt(Vec2 at);
  void Rejoice();
  void AnswerTouch(Vec2 at);                   // if it stands there
  void Leave();

  Ref<SkeletonRenderer> skeleton;
  Ref<UiSkeleton> waiting;                     // the same friend, until a page is chosen
  Ref<BonePuller> eyes;
  SpineAni watches, laughs;
  std::vector<SpineAni> joys;                  // one after another

  BOOST_DESCRIBE_CLASS(Onlooker, (Component), (skeleton, waiting, eyes, watches, laughs, joys), (), ())

 private:
  void Act(const SpineAni& what);

  size_t nextJoy = 0;
};
