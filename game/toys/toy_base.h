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
/// A toy overrides the steps in which it differs. "Base first" or "base last" says when such an override calls this class's own
/// step; "instead" what does without. A creature may be taken away at any moment: then only `EndRemove` comes.
class ToyBase : public AnimalToy, public ContactHandler, public CreatureJump {
 public:
  // ---- The steps of a visit, in their order ----
  /// A creature wants in. False, and nothing has changed, when it or the toy isn't free. Base first; most toys leave it alone.
  bool EquipToy(AnimalBehaviour* creature, bool selfEquipped) override;
  /// It is accepted, as `animal`, and jumps from where it stands. Base last when a door or lid opens for it, else first.
  virtual void BeginEquip(AnimalBehaviour* creature);
  /// Each frame in the air, on the way to `toySnapPosition`. Instead: another way in.
  virtual void UpdateInAir();
  virtual void JumpEnded() {}                  // its feet touch the seat, a frame before it has landed
  /// It has landed and stays. Base first: it lets the creature stand idle, and the toy then plays what it does here.
  virtual void EndEquip();
  /// Each frame of the stay: carries the rider, and ends the stay after `timeInToy`. Base first; instead: a ride that ends by itself.
  virtual void EquipedUpdate();
  /// Called by it: keeps the rider on the seat, which may move. Instead: a rider that goes about by itself.
  virtual void CarryRider();
  /// The time is up, or the player swiped it out: it jumps back. Base last: from where and how the toy has left it.
  virtual void BeginRemove();
  virtual void Removing();                     // each frame of the jump back
  /// It has left, however. Whatever was done to it or to the toy is undone here. Base last: it lets go of `animal`.
  virtual void EndRemove();
  virtual void RemovedUpdate();                // one frame later: the toy is free for the next one

  // ---- Other steps ----
  void Init() override;                        // the room has loaded it. Base first
  void OnTouch(const PelTouchPtr& touch) override;         // a finger on it, or on its rider. Base first
  void OnTouchEnd() override;                  // a tap on it has ended. Base first
  virtual void Nudge();                        // that tap, while nobody is in it: its skeleton plays `hit`, else it shakes. Instead: another answer
  virtual void OnZoneEnter(Collider* other);   // something enters its trigger: a creature that walks by climbs in. Base first
  virtual void OnZoneStay(Collider* /*other*/) {}
  virtual void OnBumpEnter(const Contact& contact) { OnZoneEnter(contact.other); }     // the same for a collider that is no trigger
  virtual void OnBumpStay(const Contact& contact) { OnZoneStay(contact.other); }
  void FrameStep() override;                   // each frame, with or without a visitor: runs the steps above. Base first
  void Disabled() override;                    // the room ends, whoever is in it. Base first

  // ---- For others, and for the steps ----
  bool CameraMovementAllowed() const override { return true; }
  bool AnimalCanBeRemovedManually() const override { return animalCanBeRemovedManually; }
  bool AnimalCanBeTeleportedOut() const override { return animalCanBeTeleportedOut; }
  bool CanTransferAnimalTouchToToy() const override { return transferAnimalTouch; }
  virtual bool CanInteractWithParts() const { return true; }       // the player may move its `DraggableToyPart`s now
  void SwipedOut() override;
  void TryForceRemove() override { EndRemove(); }
  virtual void BeginToyAnimation();            // a toy that moves calls these two itself; an error for others
  virtual void StopToyAnimation();
  virtual void TryHideHat();                   // by `shouldHideHatWhileInUse`
  virtual void TryShowHiddenHat();
  void SetEmpty() { state = ToyState::Empty; }
  void ResetInactivityTimer() { inactivityTimer = 0; }
  /// Releases all creatures in the player's hands, one frame later.
  void DropAnyDraggingAnimals();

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
