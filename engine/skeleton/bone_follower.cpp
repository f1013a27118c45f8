/*
 * Ties objects and bones together in both directions: one component moves its object onto a bone,
 * the other hands its object's position to the skeleton as a pull. Both look the bone up by name
 * on every step and do nothing while it isn't found.
 */
#include "engine/skeleton/bone_follower.h"

static int FindBone(Component& component, Ref<SkeletonRenderer>& skeleton, const std::string& bone) {
  if (!skeleton) skeleton = component.FindInParents<SkeletonRenderer>();
  return skeleton ? skeleton->Data().FindBone(bone) : -1;
}

// Takes the reference by value, so a check doesn't fill in the component's own field.
static void CheckBone(Component& component, Ref<SkeletonRenderer> skeleton, const std::string& bone, const NameFault& fault) {
  if (FindBone(component, skeleton, bone) < 0 && skeleton) fault("bone", "there is no bone '" + bone + "'");
}

void BoneFollower::CheckNames(const NameFault& fault) { CheckBone(*this, skeleton, bone, fault); }
void BonePuller::CheckNames(const NameFault& fault) { CheckBone(*this, skeleton, bone, fault); }

void BoneFollower::LateStep() {
  int index = FindBone(*this, skeleton, bone);
  if (index < 0) return;
  const Skeleton::BonePose& pose = skeleton->Pose().Bone(index);
  const Mat34 place = skeleton->Place();
  const float depth = Object()->LocalPosition().z;
  Object()->SetPosition(place.Point(pose.ToSkeleton(offset)));
  // Setting the position also changed the depth, so the local one read before is put back.
  Object()->SetLocalPosition({Object()->LocalPosition().XY(), depth});
  if (followRotation) {
    // In a mirrored skeleton the bone's own right points left.
    Vec3 right = place.Direction(pose.x);
    // A negative determinant means mirrored: with x at (-1, 0) an unturned bone gives angle 0, not
    // 180.
    if (place.x.x * place.y.y - place.x.y * place.y.x < 0) right = -right;
    Object()->SetAngle(std::atan2(right.y, right.x) * RAD_TO_DEG);
  }
  if (followScale) Object()->SetLocalScale({pose.x.Length(), pose.y.Length(), 1});
}

void BonePuller::LateStep() {
  int index = FindBone(*this, skeleton, bone);
  if (index >= 0) skeleton->Pose().PullBone(index, skeleton->Place().Inverse().Point(Position()).XY(), Clamp01(overrideAlpha));
}

void BonePuller::Disabled() {
  int index = FindBone(*this, skeleton, bone);
  // Share 0 removes the pull, so the point doesn't matter.
  if (index >= 0) skeleton->Pose().PullBone(index, {}, 0);
}
