#pragma once
#include "engine/physics/collider.h"
#include "engine/physics/contact.h"
#include "engine/scene/animator.h"
#include "engine/scene/template.h"
#include "engine/skeleton/skeleton_renderer.h"
#include "game/creatures/adult/animal_toy.h"
#include "game/creatures/adult/creature_jump.h"
#include "game/frame/input/collideable.h"
#include "game/frame/input/hover_feedback.h"

class AnimalBehaviour;
class SpineAnimationsController;

BOOST_DEFINE_ENUM_CLASS(ToyState, Empty, Equipping, Equipped, Removing, Removed)
BOOST_DEFINE_ENUM_CLASS(EquipType, Auto, Force)                          // Force: it just got up from a fall, and doesn't squat

/// Base of everything that a creature can climb into for a while. It jumps in from where it stands, stays, and jumps back:
///
///     EquipToy → BeginEquip → UpdateInAir … JumpEnded → EndEquip → EquipedUpdate … BeginRemove → Removing … EndRemove
///
/// A toy overrides the steps in which it differs and calls the base's first or last.
class ToyBase : public AnimalToy, public ContactHandler, public CreatureJump {
 public:
  // ---- The steps ----
  void Init() override;
  bool CameraMovementAllowed() const override { return true; }
  void OnTouch(const PelTouchPtr& touch) override;
  void OnTouchEnd() override;
  virtual void Nudge();                        // tapped while nobody is in it: its skeleton plays `hit`, else it shakes
  bool AnimalCanBeRemovedManually() const override { return animalCanBeRemovedManually; }
  bool AnimalCanBeTeleportedOut() const override { return animalCanBeTeleportedOut; }
  virtual bool CanInteractWithParts() const { return true; }
  virtual void BeginToyAnimation();            // for toys that move; an error for others
  virtual void StopToyAnimation();
  bool EquipToy(AnimalBehaviour* creature, bool selfEquipped) override;
  virtual void TryHideHat();
  virtual void TryShowHiddenHat();
  virtual void BeginEquip(AnimalBehaviour* creature);
  virtual void JumpEnded() {}                  // it touches the seat
  virtual void UpdateInAir();
  virtual void EndEquip();
  virtual void BeginRemove();
  virtual void Removing();
  virtual void EndRemove();
  virtual void EquipedUpdate();
  virtual void CarryRider();                   // in each frame, since the seat may move
  virtual void RemovedUpdate();
  void FrameStep() override;
  virtual void OnZoneEnter(Collider* other);   // a creature that walks into the toy enters it
  void SwipedOut() override;
  void TryForceRemove() override { EndRemove(); }
  virtual void OnZoneStay(Collider* /*other*/) {}
  virtual void OnBumpEnter(const Contact& contact) { OnZoneEnter(contact.other); }
  virtual void OnBumpStay(const Contact& contact) { OnZoneStay(contact.other); }

  bool CanTransferAnimalTouchToToy() const override { return transferAnimalTouch; }
  void SetEmpty() { state = ToyState::Empty; }
  void ResetInactivityTimer() { inactivityTimer = 0; }
  /// Releases all creatures in the player's hands, one frame later.
  void DropAnyDraggingAnimals();

  void Disabled() override;
  void TriggerEntered(Collider* other) override { OnZoneEnter(other); }
  void TriggerStays(Collider* other) override { OnZoneStay(other); }
  void ContactBegan(const Contact& contact) override { OnBumpEnter(contact); }
  void ContactStays(const Contact& contact) override { OnBumpStay(contact); }

  // ---- Authored ----
  Ref<SceneObject> toySnapPosition;            // where the creature sits, and how it is turned
  float jumpHeight = 2;                        // units above the straight way
  float timeInToy = 5;                         // seconds
  float smoothTime = 0;                        // of turning in the air, seconds
  bool freezeRotation = false;                 // it stays upright
  bool playEquipLand = true;                   // squats when it lands
  bool shouldHideHatWhileInUse = false;
  bool shouldDisableCollideableWhileInUse = true;
  bool animalCanBeRemovedManually = true;      // by a swipe
  bool animalCanBeTeleportedOut = true;
  bool transferAnimalTouch = true;             // a touch of the creature inside reaches the toy too
  bool dropOtherDraggingAnimalsOnEquip = false;
  Template toyInteractFXTemplate;              // when it is touched with a creature inside
  bool riderCheers = false;                    // then, too: for toys that answer with no sound of their own
  Ref<SkeletonRenderer> skeleton;              // its own, if it has one: `idle` while it is empty, `hit` when it is tapped
  Ref<Animator> animator;
  Ref<Collider> toyCollider;

  // ---- The visit ----
  ToyState state = ToyState::Empty;
  EquipType equipType = EquipType::Auto;
  Ref<AnimalBehaviour> animal;                 // accepted, until it has left
  Ref<AnimalBehaviour> movedAnimal;            // the same, while it is moved
  bool jump = false;                           // it squats before it jumps
  Vec3 beginPos;                               // where it will return to
  float equipedTimer = 0;                      // seconds since it landed
  float inactivityTimer = 0;                   // since the last touch or landing
  std::shared_ptr<SpineAnimationsController> animController;   // of the toy's own skeleton
  float animPhase = 0;                         // these two are the toys' own
  int clickCounter = 0;

  BOOST_DESCRIBE_CLASS(ToyBase, (AnimalToy),
                       (toySnapPosition, jumpHeight, timeInToy, smoothTime, freezeRotation, playEquipLand, shouldHideHatWhileInUse,
                        shouldDisableCollideableWhileInUse, animalCanBeRemovedManually, animalCanBeTeleportedOut, transferAnimalTouch,
                        dropOtherDraggingAnimalsOnEquip, toyInteractFXTemplate, riderCheers, skeleton, animator, toyCollider), (), ())

 protected:
  /// On its own skeleton, when it has one.
  TrackEntry Play(const char* animation, bool loop = true, float speed = 1);
  void Equiping();                             // one step of the jump in
  /// One step of the present jump, with its sounds. True when it has arrived.
  bool AnimateTo(const Vec3& end, float rotation, bool squatsToLand);
  void SetUsualPace() const;                   // for its rider: the jump in was played twice as fast
  void ShowOwnFace() const;                    // of what its rider does now, with no feeling over it
  void Forget();                               // the creature was taken out of the room meanwhile
  static bool IsOnItsOwn(const AnimalBehaviour& creature);       // neither held nor busy: it may come by
  void SetTouchable(bool value);

 private:
  void Free();
};
