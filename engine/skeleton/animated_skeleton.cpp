/*
 * Builds a component's animation state and pose together on first use, and again once `skeleton`
 * names another asset. Updates only move the state on and mark the pose stale; `Pose` works the
 * bones out when it is asked. Components that play share one list, which `StepAll` walks.
 */
#include "engine/skeleton/animated_skeleton.h"
#include "engine/base/find.h"
#include "engine/base/log.h"
#include "engine/base/text.h"

// All that play now, by the order in which their components were created; null where one has left during a step.
static std::vector<AnimatedSkeleton*>& Playing() {
  static std::vector<AnimatedSkeleton*> playing;
  return playing;
}

AnimatedSkeleton::~AnimatedSkeleton() {
  StopPlaying();
  if (ownSkin) parts->pose.Data().UnloadSkin(ownSkin.get());
}

AnimatedSkeleton::Parts& AnimatedSkeleton::SetUp() {
  if (parts && shown == skeleton) return *parts;
  // The authored skin was counted in the old asset's data, which is reached through the old pose:
  // release it before `parts` is replaced.
  if (ownSkin) parts->pose.Data().UnloadSkin(std::exchange(ownSkin, nullptr).get());
  shown = skeleton;
  SkeletonAsset asset = skeleton ? skeleton : SkeletonAsset(std::make_shared<const SkeletonData>());
  parts = std::make_unique<Parts>(asset);
  if (skeleton && !skin.empty()) {
    ownSkin = skeleton->FindSkin(skin);
    if (!ownSkin && !skeleton->Animations().empty()) LogWarning(Text("skeleton '", skeleton.Path(), "' has no skin '", skin, "'"));
    skeleton->LoadSkin(ownSkin.get());
    parts->pose.SetSkin(ownSkin);
  }
  if (skeleton && !animation.empty()) parts->state.Set(0, animation, loop);
  return *parts;
}

AnimationState& AnimatedSkeleton::Animations() { return SetUp().state; }

Skeleton& AnimatedSkeleton::Pose() {
  Parts& all = SetUp();
  if (std::exchange(all.pose.stale, false)) all.state.Apply(all.pose);
  return all.pose;
}

void AnimatedSkeleton::Apply() { SetUp().pose.stale = true; }

void AnimatedSkeleton::Update(float seconds) {
  Parts& all = SetUp();
  // Marked before the state moves, so that a handler raised from there which calls `Pose` sees the
  // new moment.
  all.pose.stale = true;
  all.state.Update(seconds * timeScale);
}

// ---- Skins ----

void AnimatedSkeleton::LoadSkin(std::shared_ptr<Skin> loaded) {
  Parts& all = SetUp();
  all.pose.SetSkin(std::move(loaded));
  all.pose.Data().LoadSkin(all.pose.GetSkin().get());
  all.pose.SetSlotsToSetup();
}

void AnimatedSkeleton::LoadSkin(std::string_view skinName) { LoadSkin(Data().FindSkin(skinName)); }

void AnimatedSkeleton::LoadAndAddSkin(std::string_view skinName) {
  Parts& all = SetUp();
  std::shared_ptr<Skin> added = Data().FindSkin(skinName);
  if (!Data().LoadSkin(added.get())) return;
  if (!all.pose.GetSkin()) all.pose.SetSkin(std::make_shared<Skin>(std::string(skinName)));
  all.pose.GetSkin()->Add(*added);
  all.pose.SetSlotsToSetup();
}

void AnimatedSkeleton::UnloadSkin(const Skin* released) {
  // Loads are counted: if the authored skin were not forgotten here, `SetUp` or the destructor
  // would release it a second time.
  if (released == ownSkin.get()) ownSkin = nullptr;
  Data().UnloadSkin(released);
}

void AnimatedSkeleton::UnloadSkin() { UnloadSkin(SetUp().pose.GetSkin().get()); }

void AnimatedSkeleton::CheckNames(const NameFault& fault) {
  if (!skeleton) return;
  if (!skin.empty() && !skeleton->FindSkin(skin)) fault("skin", "there is no skin '" + skin + "'");
  if (!animation.empty() && !skeleton->FindAnimation(animation)) fault("animation", "there is no animation '" + animation + "'");
}

// ---- Playing by itself ----

void AnimatedSkeleton::StartPlaying() {
  auto& all = Playing();
  if (Contains(all, this)) return;
  auto place = all.end();
  // Sequence 5 goes between 3 and 7 in a list of 3, 7, 9. During a step it is appended instead, so
  // that nothing shifts under `StepAll`'s index, and it still moves in that step.
  const uint64_t sequence = Owner()->Sequence();
  while (!stepping && place != all.begin() && place[-1] && place[-1]->Owner()->Sequence() > sequence) --place;
  all.insert(place, this);
}

void AnimatedSkeleton::StopPlaying() {
  auto& all = Playing();
  auto found = std::find(all.begin(), all.end(), this);
  if (found == all.end()) return;
  // Erasing now would shift the next entry into a place already passed, and it would miss this
  // step.
  if (stepping) *found = nullptr;
  else all.erase(found);
}

void AnimatedSkeleton::StepAll(float seconds) {
  auto& all = Playing();
  stepping = true;
  // By index, with the size read anew: a handler may start another skeleton and so reallocate the
  // list.
  for (size_t i = 0; i < all.size(); ++i)
    if (all[i]) all[i]->Update(seconds);
  stepping = false;
  std::erase(all, nullptr);
}
