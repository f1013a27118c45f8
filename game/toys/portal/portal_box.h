#pragma once
#include <array>
#include <optional>
#include "engine/skeleton/skeleton_renderer.h"
#include "engine/scene/template.h"
#include "game/frame/input/sight.h"
#include "game/frame/input/touchable.h"

class AnimalBehaviour;
class NewItemNotification;
class SpriteRenderer;

/// The chest in which the portal waits. Two grown creatures have the keys to its locks; then a tap opens it.
class PortalBox : public Touchable {
 public:
  /// Shows it with those locks open.
  void Init(bool isFirstOpen, bool isSecondOpen);
  /// The creature walks to the box and opens its lock.
  void UnlockLock(bool isFirst, AnimalBehaviour* animal);
  void PlayFx(const Vec3& position) const { starFxPrefab.Instantiate(nullptr, position); }
  bool IsBothUnlocked() const { return isOpen[RedLock] && isOpen[GreenLock]; }
  Event<> OnOpening;                           // the player has opened it
  Event<> OnBoxOpen;                           // it has risen out of view

  bool WaitsForPlayer() const override { return IsBothUnlocked(); }
  void OnTouch(const PelTouchPtr& touch) override;
  void Created() override;
  void FrameStep() override;

  Ref<SkeletonRenderer> boxSkeleton;
  Ref<NewItemNotification> newItemNotification;            // over it, with the key that is missing
  PictureAsset firstKeySprite, secondKeySprite;
  Ref<SpriteRenderer> keyPopup;                // floats over it while a lock opens
  Template starFxPrefab, keyFxPrefab;
  Ref<SceneObject> redLockParticles, greenLockParticles;
  float minTimeBetweenIdle = 15, maxTimeBetweenIdle = 30;  // seconds; it may stand there for days
  float cameraMoveSpeed = 5;                   // of the creature that comes, units a second

  BOOST_DESCRIBE_CLASS(PortalBox, (Touchable),
                       (boxSkeleton, newItemNotification, firstKeySprite, secondKeySprite, keyPopup, starFxPrefab, keyFxPrefab, redLockParticles,
                        greenLockParticles, minTimeBetweenIdle, maxTimeBetweenIdle, cameraMoveSpeed), (), ())

 private:
  enum BoxTrack { RedLock, GreenLock, Main };

  void PlayIdles(float endTime);
  void Freeze(BoxTrack track);
  Routine Rattle();
  void Open();
  void ShowMissingKey();
  Routine Unlock(BoxTrack lock, Ref<AnimalBehaviour> animal);
  Routine WalkHere(Ref<AnimalBehaviour> animal);
  void ClearTheWay(const AnimalBehaviour* comes) const;
  Routine FloatKey(BoxTrack lock);
  const PictureAsset& Key(BoxTrack lock) const { return lock == RedLock ? firstKeySprite : secondKeySprite; }

  std::array<bool, 3> isOpen{};                // by track; the whole box with both locks
  bool isPlaying = false;                      // it rattles, or has been opened
  std::optional<Sight> sight;                  // while a lock opens
  float idleAnimCooldown = 0;                  // seconds until it rattles by itself
  float initialY = 0;
  float originalKeyY = 0;                      // local
  Vec3 originalKeyScale;
};
