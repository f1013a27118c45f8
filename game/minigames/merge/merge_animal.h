#pragma once
#include <functional>
#include "game/minigames/merge/merge_game_data.h"
#include "game/minigames/merge/merge_objects.h"

class MergePlatform;

/// The creature of a platform. Dropped on an equal one it merges, on a free platform it moves there; else it springs back.
class MergeAnimal : public PlatformAnimalBase, public PointerDragHandler, public PointerClickHandler {
 public:
  static constexpr float OUT_OF_VIEW = -12;    // the height to which things fall, on tablets too

  void Spawn(AnimalTypes type, int level);
  void SetSkin(AnimalTypes type);
  void SetDraggable(bool isEnabled) { isDraggingEnabled = isEnabled; }
  bool IsBeingDragged() const { return isBeingDragged; }
  void TryEndDrag();
  /// The mark of a creature that has an equal one on the board.
  void ShowHint(bool isEnabled, const PictureAsset& picture = {});
  void ShowDanger(bool isShown) { collapseHint->SetActive(isShown); }

  void SpringUp();                             // it has just become who it is
  void ComeFrom(const Vec3& start);            // to its own place, in a moment
  void PlayIdleAnimation();
  void PlayMovementAnimation(const MergeAnimation& animation);
  void PlaySadAnimation();
  /// Onto the cloud beside its platform, to celebrate there.
  void PlayWinAnimation(SceneObject* cloud, const MergeAnimation& animation);
  /// From another platform to its own place.
  void JumpToInitialPosition(const Vec3& start, std::function<void()> onLanded);
  /// One that hangs in the air, dragged off its fallen platform, falls by itself, and then calls.
  void CollapseWithPlatform(const MergeAnimation& animation, bool isInTheAir, std::function<void()> onFallen);

  void OnDragBegin(const PointerEvent& event) override;
  void OnDrag(const PointerEvent& event) override;
  void OnDragEnd(const PointerEvent& event) override;
  void OnPointerClick(const PointerEvent&) override;
  void LateStep() override;
  void Paused(bool) override { TryEndDrag(); }
  void Focused(bool) override { TryEndDrag(); }

  // ---- For its platform ----
  Event<MergeAnimal*> OnAnimalMerge;           // dropped on an equal one
  Event<MergePlatform*> OnPlatformSlotChange;  // dropped on a platform
  Event<MergeAnimal*, bool> OnShowHint;        // one with a mark is taken up, or let go
  std::function<bool()> OnAnimalRelease;       // let go over nothing; true: it will not spring back

  Ref<SkeletonRenderer> skeletonAnimation;
  Ref<SpriteRenderer> hint;
  Ref<SceneObject> collapseHint;               // it is in danger
  Template jumpParticles;                      // where it leaps off

  BOOST_DESCRIBE_CLASS(MergeAnimal, (PlatformAnimalBase), (skeletonAnimation, hint, collapseHint, jumpParticles), (), ())

 private:
  void FollowFinger();
  void LeaveHand();
  void ReturnToInitialPosition();
  void Lock();
  bool TryMerge();
  bool TryChangePlatform();
  void Play(const char* animation, bool loop) { skeletonAnimation->Animations().Set(0, animation, loop); }

  bool isBeingDragged = false, isHintShown = false, isDraggingEnabled = false;
  Vec2 finger;                                 // that holds it, pixels
};
