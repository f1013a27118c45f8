#pragma once
#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>
#include "engine/physics/body.h"
#include "engine/physics/collider.h"
#include "engine/physics/collider_2d.h"
#include "engine/physics/contact.h"
#include "engine/skeleton/bone_follower.h"
#include "game/creatures/adult/animal_toy.h"
#include "game/creatures/anim/animal_animations_list.h"
#include "game/frame/input/draggable.h"
#include "game/frame/input/held_speed.h"
#include "game/frame/input/touchable.h"
#include "game/frame/progress/animal_types.h"

class AnimalDialog;
class CoolDownTimer;
class FollowObject;
class MachineToy;
struct Material;
class MeshRenderer;
class MindBubble;
class ParticlesController;
class SpineObjectOptimiser;
struct MachinePod;

BOOST_DEFINE_ENUM_CLASS(AnimalBedState, Empty, Equipping, Equipped, Removing, Removed)

/// The seat for which a creature heads in a bed.
struct BedSeatData {
  int seat = 0;
  bool showTimer = false;
  bool enterOnCollision = false;         // it walked into the bed by itself
};

/// A grown creature in a room: it walks about, waits, talks, gets hungry, and is carried and thrown by the player. Its state
/// changes by `SetState` only. Nobody derives from it: toys, beds and machines take it over and give it back. In a toy, that is
/// what `ToyBase` does; the toy's own steps play its animations, hide its clothes and turn its eyes.
///
/// adult_states.cpp: what each state does; adult_needs.cpp: hunger, growing up, trash; adult_walk.cpp; adult_drag.cpp: in
/// the player's hand; adult_attention.cpp: how it answers the finger; adult_hand_over.cpp: taken in by toys, beds and
/// machines; adult_contacts.cpp: what it bumps into; appearance.cpp: skin, clothes, mask.
class AnimalBehaviour : public Draggable, public ContactHandler {
 public:
  /// Sets up a creature that was just made from the template. There must be a record of this type.
  void Init(AnimalTypes type, bool forceInit = true);

  AnimalTypes AnimalType() const { return animalType; }
  AnimalLifeTypes LifeType() const { return lifeType; }
  int SpawnId() const { return spawnId; }
  SceneObject* AnimalTransform() const { return Object(); }      // its first child holds what is seen

  // ---- States ----
  AnimalState State() const { return state; }
  void SetState(AnimalState newState);
  void SetWalkstate() { SetState(AnimalState::Walking); }        // free again
  void SetHungryState();                             // shows that it wants to eat, for 8 seconds
  void SelectRandomState(std::initializer_list<AnimalState> states);
  bool CanEat() const;
  /// Free for a talk, a toy or a bed.
  bool CanInteract() const;
  /// Its cool-down for that thing is over. Hides its bubble.
  bool CanUseObject(const SceneObject* object);
  /// The roster may put it elsewhere.
  bool CanBeTeleported() const;

  // ---- Animations, on the creature's own controller ----
  TrackEntry PlayAnimation(const SpineAni& animation, bool loop) { return animController->PlayAnimation(animation, loop); }
  void PlayRandomAnimation(const std::vector<SpineAni>& list) { animController->PlayRandomAnimation(list, true); }
  TrackEntry QueueAnimation(const SpineAni& animation, bool loop) { return animController->AddToPlaySequence(animation, loop); }
  TrackEntry QueueAnimation(const SpineAni& animation, bool loop, std::function<void()> onComplete, std::function<void()> onStart) {
    return animController->AddToPlaySequence(animation, std::move(onComplete), std::move(onStart), 0, loop);
  }
  void ResetTrack(const SpineTrackPtr& track) { animController->ResetTrack(track); }
  const AnimalAnimationsData& Animations() const { return *animList->animationsData; }

  // ---- In the player's hand ----
  bool CameraMovementAllowed() const override { return false; }
  void OnTouch(const PelTouchPtr& touch) override;
  /// Lets it go. Without `checkIfShouldEquip` nothing takes it in: the game was put aside, or a popup opened.
  void OnDragEnd(bool checkIfShouldEquip) override;

  // ---- Handed over to toys, beds and machines, and back ----
  void UseToy(AnimalToy* newToy);                    // it is the toy's until `SetWalkstate`
  void PutInsidePod(const MachinePod& pod);          // it sits there until
  void RemovedFromPod();                             // it walks on from where the machine has put it
  /// Makes the machine in which it sits let it go at once. False: it is in none, or that one keeps it.
  bool TryForceRemove();
  /// Somebody else moves it and plays its animations: until the end it does nothing by itself, and nobody can take it.
  void BeginActing();
  void EndActing();
  bool IsActing() const { return !IsEnabled(); }
  void EnterPortal();                                // shrinks away; the portal's game then knows who comes
  void Sleep();                                      // it lies in its bed: nothing moves it
  void InitBedSeatData(int seat, bool showTimer, bool enterOnCollision) { bedData = BedSeatData{seat, showTimer, enterOnCollision}; }
  void EnableRagdoll();                              // moved by physics
  void DisableRagdoll();                             // stays upright
  void EnableRotation();                             // may tumble in the picture's plane
  void DisableRotation();

  // ---- Others ----
  void AnimalCollision();                            // it was bumped into
  static void BeginCommunication(AnimalBehaviour* animal1, AnimalBehaviour* animal2, float angle);
  void SetBallReference(const Ref<AnimalToy>& newBall) { ball = newBall; }

  // ---- Looks: appearance.cpp ----
  void SetAnimalSkin();                              // with what the player has dressed it in
  void TryInitSkin();                                // the same, once it wears something
  void RefreshSkeletonSlots();                       // after its skin has changed
  bool HideClothType(ClothType type, bool hideMask);
  bool HideAllClothes(bool hideMask);
  void ShowHiddenClothType(ClothType type, bool showMask);
  void ShowAllHiddenClothes(bool showMask);
  void HideHeadGear();
  void ShowHeadGear();
  void RemoveMakeupOfType(MakeUpType type);
  void RemoveAllMakeup();
  int HiddenAnimalClothes() const { return int(hiddenClothTypeItems.size()); }
  bool HasClothes = false;                           // clothes or make-up

  static std::string GetAnimalMaskPath(AnimalTypes type);
  /// Null when the player has drawn none for that creature, or the picture can't be read.
  static std::shared_ptr<Material> TryLoadMask(AnimalTypes type);
  static void ClearMask(AnimalTypes type);
  void LoadMask();
  void ToggleMask(bool visible);
  void RemoveHat();
  Routine ShowHatReceiveFX();                        // once the room is seen
  void ShowShadow(bool shown);                       // on the floor below it: what holds it has its own
  bool DoesMaskExist() const { return maskExists; }

  // ---- Eyes: adult_attention.cpp ----
  static constexpr float EYE_BLEND = 0.22f;          // share of the way that its eyes go to what they follow
  void ActivateEyeFollower(float blend = EYE_BLEND);
  void MoveEyeFollower(const Vec3& eyes, const Vec3& seen);          // towards it, no further than they have room
  void ResetEyeFollower(const Vec3& position, float time);

  // ---- Steps ----
  void Created() override;                           // it has no type yet: `Init` follows
  void Enabled() override;                           // also at the end of `BeginActing`
  void Disabled() override;
  void PhysicsStep() override;                       // pushes it on its way, or after the finger
  void FrameStep() override;                         // hunger, eyes, and what its state does
  void ContactBegan(const Contact& contact) override;          // it bumps into something, or lands
  void ContactStays(const Contact& contact) override;
  void TriggerEntered(Collider* other) override;     // of places where nobody stops
  void TriggerStays(Collider* other) override;
  void TriggerExited(Collider* other) override;

  // ---- Parts of the template ----
  Ref<Body> rb;
  Ref<SphereCollider> sphereCollider;                // the body's
  Ref<Collider2D> touchCollider;                     // where fingers find it
  Ref<SkeletonRenderer> skeletonAnimation;
  Ref<AnimalAnimationsList> animList;
  Ref<CoolDownTimer> coolDownTimer;
  Ref<MindBubble> mindBubble;
  Ref<FollowObject> followComponent;
  Ref<BonePuller> eyeFollower;                       // what it looks at
  Ref<SceneObject> hat;                              // shows the drawn mask
  Ref<MeshRenderer> maskMesh;
  Ref<ParticlesController> maskParticles;
  Ref<SceneObject> receiveHatFX;

  // ---- Tuning of the template ----
  SurfaceMaterial pMat, pMatRagdoll;                 // upright, and free to tumble
  float trashTimeMin = 60, trashTimeMax = 120;       // seconds, as all times here
  float minBabyEatTime = 30, maxBabyEatTime = 90;
  float minAdultEatTime = 90, maxAdultEatTime = 180;
  float moveForce = 1, moveDrag = 5;
  float maxThrowVelocity = 12;
  float ignoreCollisionTime = 10;
  float affectionTime = 2;
  float walkStuckSpeedThreshold = 0.3f;              // units of progress in each `walkStuckTimeout`
  float walkStuckTimeout = 2;

  // ---- For those who hold it ----
  SpineControllerPtr animController;
  InteractionTypes interact_type = InteractionTypes::None;
  Ref<AnimalToy> toy;                                 // in which it is
  Ref<AnimalToy> ball;                                // which it may chase
  std::shared_ptr<AnimalDialog> dialog;              // its last talk
  bool isGrounded = false;
  bool interestedInBall = false;
  std::optional<BedSeatData> bedData;                // the beds' own, down to here
  int bedSeat = 0;
  bool selfSleep = false;                            // it went to bed by itself
  AnimalBedState animalBedState = AnimalBedState::Empty;

 private:
  // States
  void OnStateStart(AnimalState newState);
  void OnStateEnd(AnimalState oldState);
  void UpdateState();
  void StandIdle();
  // Attention
  void Laugh();
  void FollowFingerWithEyes();
  void LookAhead();
  // Needs
  void InitNeeds();
  void UpdateHunger();
  void UpdateBaby();
  void StartEating();
  void EndEating();
  void PoopAfterMeals();
  void AddTrash(bool forcePoop);
  // Walking
  void StartWalk();
  void StartDizzyWalk();
  float BeginWay(float leastPace, float mostPace);     // its pace
  void PickDestination();
  void FaceDestination(const AnimalDirectionalAnimationData& walk);
  void Push();
  Vec2 WayAround(Vec2 way) const;                      // whoever stands in it
  void KeepInRoom();
  void CheckArrival();
  void CheckIfStuck();
  void CheckGround();
  void SinkToFloor();
  bool SeesBall() const;
  void UpdateBallInterest();
  // Carrying
  void GoOnInHand();
  Vec3 WantedPlace() const;                            // by the finger that holds it
  void FollowFinger();
  void MeasureThrow();
  void MoveCameraAtEdges();
  void Swing();
  void CheckSwipeOutOfToy();
  void ForgetFinger();
  static bool PassTapOn(const PelTouchPtr& finger);
  void OnAnimalRelease(const Vec3& finger, bool checkEquip, bool isTap);
  void TryEquipItem(SceneObject* object);
  void StandUpright();
  // Contacts
  void Land(AnimalState next);
  // Looks
  using HiddenClothes = std::vector<std::pair<ClothType, std::string>>;      // taken off for a while
  template <class Match> void PutBackOn(HiddenClothes& hidden, Match&& match);
  void ChangeMask(bool visible);                     // before the player's eyes, with effects

  Vec2 FloorPosition() const { return {Position().x, Position().z}; }

  AnimalTypes animalType = AnimalTypes::None;
  AnimalLifeTypes lifeType = AnimalLifeTypes::Adult;
  int spawnId = 0;
  AnimalState state = AnimalState::None;
  float timer = 0;                                   // since the present state began
  float waitTime = 0;                                // how long it waits, drawn anew each time
  bool hasStepped = false;                           // physics has moved it since the state began
  Ref<AnimalBehaviour> fellOn;                       // the last one that it hit since then, on its way down
  float defaultMass = 1;

  float trashTimer = 0;
  int trashFeedTimes = 0;                            // meals since the last one that had to come out again
  float adultHungerTime = 0, adultHungerTimer = 0;
  float hungerDisplayTime = 0;                       // for which it waits to be fed, beyond the usual
  float babyHungerTime = 0, babyHungerTimer = 0;
  int babyFeedCounter = 0;
  bool canGrow = false;
  float babyScale = 0;                               // percent to grow, negative

  Vec2 destination, start, lastPos;                  // x and z
  float runForce = 0;
  bool checkForObjectsInPath = false;                // the next walk draws its destination anew
  float walkingTime = 0, walkingDistance = 0;        // since the last test for being stuck
  float ignoreCollisionTimer = 10;                   // above 0: neither walls nor others matter

  PelTouchPtr touch;                                 // the finger that holds it
  Vec3 graspedAt, toFirstFinger;                     // where the first one landed, and would be now: units
  HeldSpeed heldSpeed;
  float roomSpeed = 0;                               // with which the room moves along below the finger
  float lean = 0, leanVelocity = 0;                  // in the hand, degrees
  bool isTickled = false;                            // it was only tapped, and laughs once it has landed
  float fallSpeed = 0;                               // with which it last met the floor
  Ref<MachineToy> machine;                           // in whose pod it sits
  Ref<Collider2D> podCollider;

  bool watches = false;                              // its eyes follow a finger
  bool maskExists = false;
  float initialEyeFollowBlend = 0;
  HiddenClothes hiddenClothSlotItems, hiddenClothTypeItems;

  BOOST_DESCRIBE_CLASS(AnimalBehaviour, (Draggable),
                       (rb, sphereCollider, touchCollider, skeletonAnimation, animList, coolDownTimer, mindBubble, followComponent, eyeFollower,
                        hat, maskMesh, maskParticles, receiveHatFX, pMat, pMatRagdoll, trashTimeMin, trashTimeMax, minBabyEatTime,
                        maxBabyEatTime, minAdultEatTime, maxAdultEatTime, moveForce, moveDrag, maxThrowVelocity, ignoreCollisionTime,
                        affectionTime, walkStuckSpeedThreshold, walkStuckTimeout), (), ())
};
