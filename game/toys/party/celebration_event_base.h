#pragma once
#include <functional>
#include "engine/render/camera.h"
#include "engine/skeleton/animation_state.h"
#include "game/frame/motion/spine_animations_controller.h"
#include "game/toys/party/celebration_animation_data.h"

class AnimalBehaviour;
struct AnimalAnimationsData;
class CelebrationColliderDetector;
class CelebrationHatsManager;
class CelebrationParticlesController;
class CelebrationSoundsController;

/// Where the guests of one kind of party have their places.
struct AnimalsFormation {
  void SetAnchorPosition(const Vec3& position) const { anchor->SetPosition(position); }

  CelebrationTypes birthdayType = CelebrationTypes::BirthdayParty;
  Ref<SceneObject> anchor;                     // carries all places
  std::vector<Ref<SceneObject>> animalPositions;         // the nearest guest gets the first one
  Vec2 roomBoundaries;                         // x from where to where parties are of this kind
};
BOOST_DESCRIBE_STRUCT(AnimalsFormation, (), (birthdayType, anchor, animalPositions, roomBoundaries))

/// A party for one creature. Those near it put on hats, come and dance with it, until its own part of the party is over:
///
///     StartCelebration → PrepareForCelebrationEvent → MoveToPosition, ManagePartyParticipants
///                      → StartCoreCelebrationSequence … EndCelebrationEvent
///
/// While they take part, creatures don't live by themselves: their behaviour is switched off. One that leaves the room
/// meanwhile is forgotten; when that is the guest of honour, the party ends.
class CelebrationEventBase : public Component {
 public:
  /// Begins a party of that type with the animal as guest of honour.
  virtual void StartCelebration(AnimalBehaviour* animal, CelebrationTypes celebrationType) = 0;
  /// Once, when the room sets itself up.
  virtual void Initialize();

  /// Lets a creature that comes by join the party that is under way.
  void AddParticipant(AnimalBehaviour* participant);
  bool IsInProgress() const { return isInProgress; }
  CelebrationTypes CurrentType() const { return currentType; }
  int WalkingAnimals() const;                  // still on their way to their places
  const std::vector<Ref<AnimalBehaviour>>& Participants() const { return participants; }

  void FrameStep() override;
  void Destroyed() override;

  Ref<AnimalBehaviour> mainAnimal;             // the guest of honour

  // ---- Authored ----
  std::vector<AnimalsFormation> formations;    // one for each type of party
  Ref<CelebrationHatsManager> hatManager;
  Ref<CelebrationParticlesController> particlesController;
  Ref<CelebrationSoundsController> soundController;
  TableAsset<CelebrationAnimationData> birthdayAnimationsData{"party/dances"};
  Ref<Camera> sceneCamera;                     // none: the room's
  std::vector<Ref<CelebrationColliderDetector>> colliders;       // who walks into one joins

  BOOST_DESCRIBE_CLASS(CelebrationEventBase, (Component),
                       (formations, hatManager, particlesController, soundController, birthdayAnimationsData, sceneCamera, colliders), (), ())

 protected:
  using Guest = Ref<AnimalBehaviour>;

  /// The guest of honour's part, once it has its place. It ends the party.
  virtual Routine StartCoreCelebrationSequence() = 0;
  /// What the others do at their places.
  virtual Routine OnMoveToPositionComplete(Guest animal);

  // ---- For the parties' own sequences ----
  void PrepareForCelebrationEvent(AnimalBehaviour* animal, CelebrationTypes celebrationType);
  void ShowInView(float x) const;              // unless the player is held elsewhere, as in the kitchen
  void ManagePartyParticipants(const Vec3& formationAnchorPosition);
  /// Walks there, or is put there when that would take too long.
  void MoveToPosition(AnimalBehaviour* animal, const Vec3& destination, std::function<Routine()> onCompleteMove);
  /// To the edge of what is seen, to come in from there.
  void TeleportParticipant(AnimalBehaviour* participant);
  void PrepareAnimalForSequence(AnimalBehaviour* animal);        // it has arrived
  void ResetParticipant(AnimalBehaviour* animal);                // back to its normal life
  virtual void EndCelebrationEvent();
  void ActivateColliders(bool isActivated, const Vec3& position);
  void PlaySound(CelebrationSounds sound) const;                 // where the guest of honour is

  // ---- Dances ----
  AnimationTrack GetDefaultTrack() const { return IsPicnic() ? AnimationTrack::Emotion : AnimationTrack::Movement; }
  const SpineAni& GetIdleAnim(const AnimalAnimationsData& animations) const;
  float PicnicGroundEnd() const;               // x: further right are the bridge and the house
  bool IsPicnic() const { return currentType == CelebrationTypes::PicnicParty; }       // they sit
  static void ResetAnimationAllTracks(AnimalBehaviour* animal);
  /// Queues one dance, as often as it takes to fill that time.
  void FillWithAnimations(AnimalBehaviour* animal, float time, AnimationTrack trackType);
  /// One dance after another. The condition holds plain values only.
  template <class Condition> Routine PlayAnimationWhile(Guest animal, Condition condition, AnimationTrack trackType);

  bool isInProgress = false;
  float eventPositionX = 0;                    // the middle of the party

 private:
  void SetBirthdayTypeAndFormation(CelebrationTypes celebrationType);
  void ManageParticipants();
  void ManageParticipant(AnimalBehaviour* participant);
  void Invite(AnimalBehaviour* participant, const Vec3& place);
  void PutHatOn(AnimalBehaviour* animal);
  bool IsAnimalAbleToJoinParty(const AnimalBehaviour* participant) const;
  Vec3 GetRandomPosition(const AnimalBehaviour* animal) const;
  bool IsStandingOnBridge(const AnimalBehaviour* animal) const;
  void PlayClothesParticles(const AnimalBehaviour* animal);
  TrackEntry AddRandomBirthdayAnimation(AnimalBehaviour* animal, bool setAnimation, AnimationTrack trackType);
  TrackEntry AddRandomAnimation(AnimalBehaviour* animal, bool setAnimation, bool tryFill, AnimationTrack trackType, float& time);

  size_t positionSlot = 0;                     // the next place to be given away
  std::vector<Guest> walkingAnimals;
  std::vector<Guest> participants;             // without the guest of honour
  const AnimalsFormation* currentFormation = nullptr;
  CelebrationTypes currentType = CelebrationTypes::BirthdayParty;
  CelebrationWeightedAnimations celebrationAnimations;
};

template <class Condition>
Routine CelebrationEventBase::PlayAnimationWhile(Guest animal, Condition condition, AnimationTrack trackType) {
  if (!animal || !condition()) co_return;
  TrackEntry current = AddRandomBirthdayAnimation(animal.Get(), true, trackType);
  TrackEntry next = AddRandomBirthdayAnimation(animal.Get(), false, trackType);
  while (true) {
    co_await NextFrame();
    if (!animal || !condition()) co_return;
    if (!current.IsComplete()) continue;
    current = std::exchange(next, AddRandomBirthdayAnimation(animal.Get(), false, trackType));
  }
}
