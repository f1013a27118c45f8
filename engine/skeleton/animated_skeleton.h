#pragma once
#include <boost/describe.hpp>
#include <memory>
#include <string>
#include "engine/data/name_check.h"
#include "engine/scene/component.h"
#include "engine/skeleton/animation_state.h"

/// A skeleton that plays animations: what `SkeletonRenderer` in the world and `UiSkeleton` on a canvas have in common.
/// Usable as soon as the object stands; `Pose` and `Animations` set it up at the first call.
class AnimatedSkeleton {
 public:
  virtual ~AnimatedSkeleton();
  /// The component, for a `Ref` or an event's owner.
  virtual Component* Owner() = 0;

  AnimationState& Animations();
  /// Posed by the animations as they stand now.
  Skeleton& Pose();
  const SkeletonData& Data() { return SetUp().pose.Data(); }
  /// Moves the animations on by hand; 0 only poses anew. They move by themselves while the component is enabled.
  void Update(float seconds);
  /// The pose is worked out anew when it is next needed.
  void Apply();

  // ---- Skins, with their pictures. Each load counts in the skeleton's data: see SkeletonData::LoadSkin ----
  void LoadSkin(std::shared_ptr<Skin> skin);
  void LoadSkin(std::string_view skinName);
  /// Adds a skin of the data to the one that is shown, which changes for all who show it.
  void LoadAndAddSkin(std::string_view skinName);
  void UnloadSkin(const Skin* skin);
  void UnloadSkin();
  void CheckNames(const NameFault& fault);

  SkeletonAsset skeleton;                  // another one ends all animations and begins anew
  std::string skin;                        // at the start; empty: "default"
  std::string animation;                   // on track 0 at the start; may be empty
  bool loop = true;
  float timeScale = 1;

  BOOST_DESCRIBE_CLASS(AnimatedSkeleton, (), (skeleton, skin, animation, loop, timeScale), (), ())

 protected:
  /// For the component's `Enabled` and `Disabled`: between them the animations move on by themselves.
  void StartPlaying();
  void StopPlaying();
  /// As it was posed last.
  const Skeleton& Unposed() { return SetUp().pose; }

 private:
  friend void RegisterSkeletons();
  struct Parts {
    explicit Parts(const SkeletonAsset& asset) : pose(asset), state(asset) {}
    Skeleton pose;
    AnimationState state;
  };
  Parts& SetUp();
  static void StepAll(float seconds);
  static inline bool stepping = false;

  std::unique_ptr<Parts> parts;
  SkeletonAsset shown;                     // for which the parts were made
  std::shared_ptr<Skin> ownSkin;           // the authored one, loaded by itself
};

/// Keeps either kind across frames; empty once its component is destroyed.
class SkeletonRef {
 public:
  SkeletonRef() = default;
  SkeletonRef(AnimatedSkeleton* target) : target(target), owner(target ? target->Owner() : nullptr) {}
  AnimatedSkeleton* Get() const { return owner ? target : nullptr; }
  AnimatedSkeleton* operator->() const { return &**this; }
  AnimatedSkeleton& operator*() const { return (void)*owner, *target; }       // throws when empty, as `Ref` does
  explicit operator bool() const { return Get() != nullptr; }

 private:
  AnimatedSkeleton* target = nullptr;
  Ref<Component> owner;
};
