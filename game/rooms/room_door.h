#pragma once
#include "engine/physics/collider_2d.h"
#include "engine/skeleton/skeleton_renderer.h"
#include "game/frame/audio/main_room_toys_sounds.h"
#include "game/frame/progress/states.h"
#include "game/frame/scenes/scenes.h"
#include "game/toys/toy_base.h"

class MindBubble;
class NewItemNotification;

/// The door between the rooms. Locked until a MangoPig lives in the main room; then a tap opens it, or a creature that is
/// put into it and comes along. Open once, it stays open.
class RoomDoor : public ToyBase {
 public:
  /// The key comes and the lock falls.
  void StartUnlockSequence();
  void UnlockDoor();
  void OpenDoor();
  void TryGoToNextScene();

  // ---- While it is locked it thinks of its key now and then ----
  void ShowHint();
  void StopHint();                             // for a while
  void SetNotificationReference(NewItemNotification* badge);

  void Init() override;
  void OnTouch(const PelTouchPtr& touch) override;
  void OnTouchEnd() override;
  void Nudge() override {}                     // it answers each tap by what it does
  bool EquipToy(AnimalBehaviour* creature, bool selfEquipped) override;
  void BeginEquip(AnimalBehaviour* creature) override;
  void EndEquip() override;
  void FrameStep() override;

  RoomDoorState State = RoomDoorState::Locked;

  // ---- Authored ----
  Ref<MindBubble> mindBubble;
  PictureAsset keySprite;
  Ref<SkeletonRenderer> doorAnimation;
  Ref<Collider2D> touchCollider;
  Ref<SceneObject> keyPopup;                   // the large key
  Template sparkleFX;                          // around it
  Ref<NewItemNotification> notification;       // may be none
  Scenes leadsToScene = Scenes::SecondRoom;
  AnimationReference openAnim, unlockAnim, lockedInteractAnim, idleLocked, idleUnlocked, idleOpened;

  BOOST_DESCRIBE_CLASS(RoomDoor, (ToyBase),
                       (mindBubble, keySprite, doorAnimation, touchCollider, keyPopup, sparkleFX, leadsToScene, openAnim, unlockAnim,
                        lockedInteractAnim, idleLocked, idleUnlocked, idleOpened), (), ())

 private:
  void ShakeLocked();
  void SetNewHintDelay();
  bool IsUnderCoinsBar() const;
  Routine PlayUnlockSequence();
  void PlaySound(MainRoomToysSounds sound) const;

  TrackEntry lockedInteractionEntry;           // the shake of the locked door
  float hintTimer = 0, hintDelay = 0;          // seconds since the last hint, and until the next
  Vec3 originalKeyScale;
  float originalKeyY = 0;
};
