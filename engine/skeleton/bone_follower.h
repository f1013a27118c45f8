#pragma once
#include "engine/skeleton/skeleton_renderer.h"

/// Keeps its object on a bone: a hat on the head, a spoon in the hand. Its depth within its parent stays as authored.
class BoneFollower : public Component {
 public:
  void Enabled() override { LateStep(); }  // else it would show elsewhere for a frame
  void LateStep() override;
  void CheckNames(const NameFault& fault);

  Ref<SkeletonRenderer> skeleton;          // by default on its object or above
  std::string bone;
  bool followRotation = true;
  bool followScale = false;
  Vec2 offset;                             // in the bone's space, units

  BOOST_DESCRIBE_CLASS(BoneFollower, (Component), (skeleton, bone, followRotation, followScale, offset), (), ())
  static constexpr int ORDER = -100;       // before other late steps
};

/// Pulls a bone to its object: eyes that look at a finger. Switched off, the bone moves as animated.
class BonePuller : public Component {
 public:
  void LateStep() override;
  void Disabled() override;
  void CheckNames(const NameFault& fault);

  Ref<SkeletonRenderer> skeleton;          // by default on its object or above
  std::string bone;
  float overrideAlpha = 1;                 // 0: as animated, 1: wholly at the object

  BOOST_DESCRIBE_CLASS(BonePuller, (Component), (skeleton, bone, overrideAlpha), (), ())
  static constexpr int ORDER = -200;
};
