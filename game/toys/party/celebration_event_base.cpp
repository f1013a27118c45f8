/*
 * Runs what parties have in common. PrepareForCelebrationEvent resets the shared state and picks
 * formation and dances, then ManagePartyParticipants puts on the hats and gives out places,
 * nearest guests first. MoveToPosition brings a creature to its place and starts a routine there;
 * for guests this is by default OnMoveToPositionComplete, which dances for as long as isInProgress
 * holds. Clearing that flag is therefore what sends the guests home, while EndCelebrationEvent
 * itself resets only the guest of honour. Creatures are held as Refs and tested again after a
 * wait, as they may leave at any time.
 */
#include "game/toys/party/celebration_event_base.h"
#include "engine/base/random.h"
#include "engine/scene/tween.h"
#include "game/creatures/adult/animal_behaviour.h"
#include "game/creatures/roster/animals_manager.h"
#include "game/frame/audio/music_controller.h"
#include "game/frame/input/camera_movement.h"
#include "game/frame/input/input_manager.h"
#include "game/frame/scenes/room.h"
#include "game/toys/items/items_display_main_room.h"
#include "game/toys/party/celebration_collider_detector.h"
#include "game/toys/party/celebration_hats_manager.h"
#include "game/toys/party/celebration_particles_controller.h"
#include "game/toys/party/celebration_sounds_controller.h"

namespace {

constexpr float CAMERA_MOVE_DURATION = 3.5f;                   // seconds from wall to wall
constexpr float TELEPORT_DISTANCE = 6;                         // who is farther from its place first comes to the edge of the view
constexpr float TELEPORT_INITIAL_PICNIC_Z = 2.64f;
constexpr Vec2 WALK_SPEED{3, 5.5f};                            // units a second
constexpr float MINIMUM_ANIM_TIME_SCALE = 0.95f, MAXIMUM_ANIM_TIME_SCALE = 5.5f;       // seconds of a walk; longer ones are skipped
// A place of its own, near where it stands
constexpr Vec2 SPREAD{0.8f, 3};
constexpr float ANIMAL_POS_Z_RANDOM = 1.5f, FARTHEST_PICNIC_SPREAD = 1.4f;
constexpr float ANIMAL_POS_Z_OFFSET = -3, ANIMAL_POS_Z_OFFSET_PICNIC = -1.9f;
constexpr float SHORTEST_DANCE = 0.1f;                         // seconds; one without length would never fill any time

}  // namespace

void CelebrationEventBase::Initialize() {
  particlesController->Initialize();
  hatManager->Initialize();
  if (!sceneCamera) sceneCamera = Room::View();
}

// Those who left the room on their way remain in the list as empty references, so its size would
// count too many.
int CelebrationEventBase::WalkingAnimals() const { return int(std::ranges::count_if(walkingAnimals, [](const Guest& guest) { return bool(guest); })); }

void CelebrationEventBase::FrameStep() {
  // EndCelebrationEvent clears isInProgress, which keeps this from ending the same party again on
  // the next frame.
  if (isInProgress && !mainAnimal) EndCelebrationEvent();
}

void CelebrationEventBase::Destroyed() {
  isInProgress = false;
  // Hats are worked into skins that all creatures of a type share, so they would outlast the party
  // if they weren't taken off here.
  if (hatManager) hatManager->RemoveHats();
}

// ---- The beginning ----

void CelebrationEventBase::PrepareForCelebrationEvent(AnimalBehaviour* animal, CelebrationTypes celebrationType) {
  hatManager->RemoveHats();                    // of the last party, if any are left
  // The guest of honour counts as walking too, until PrepareAnimalForSequence takes it off the
  // list.
  walkingAnimals = {animal};
  participants.clear();
  positionSlot = 0;
  isInProgress = true;
  // Has to be set before the formation is chosen, which reads its position. The music in turn
  // needs the type that comes out of that choice.
  mainAnimal = animal;
  SetBirthdayTypeAndFormation(celebrationType);
  MusicController::PlayCelebrationMusic(currentType);
}

/// A birthday is held as the place asks for: on the beach by the water, in the garden on a rug.
void CelebrationEventBase::SetBirthdayTypeAndFormation(CelebrationTypes celebrationType) {
  if (celebrationType == CelebrationTypes::BirthdayParty) {
    const float x = mainAnimal->Position().x;
    // Both ends are exclusive and the first match wins: with boundaries 2 and 8, x = 5 is inside
    // and x = 8 is not.
    const auto here = std::ranges::find_if(formations, [x](const AnimalsFormation& one) { return one.roomBoundaries.x < x && x < one.roomBoundaries.y; });
    if (here != formations.end()) currentFormation = &*here;
    if (currentFormation) currentType = currentFormation->birthdayType;
  } else {
    currentType = celebrationType;
    // May find nothing. Guests then get no fixed places, and ManageParticipant falls back to
    // GetRandomPosition.
    currentFormation = FindBy(formations, &AnimalsFormation::birthdayType, celebrationType);
  }
  const CelebrationTypeAnimations* dances = FindBy(birthdayAnimationsData->birthdayAnimations, &CelebrationTypeAnimations::type, currentType);
  // With an empty set GetRandomAnimation returns null, and AddRandomAnimation queues nothing.
  celebrationAnimations = dances ? CelebrationWeightedAnimations(dances->partyAnimations) : CelebrationWeightedAnimations();
}

void CelebrationEventBase::ShowInView(float x) const {
  CameraMovement* view = CameraMovement::instance.Get();
  if (InputManager::instance && InputManager::instance->IsDraggingAnimal()) return;          // who is carried would come along
  if (view && view->AllowMovement()) view->MoveCameraTo(x, CAMERA_MOVE_DURATION);
}

// ---- The guests ----

void CelebrationEventBase::ManagePartyParticipants(const Vec3& formationAnchorPosition) {
  PutHatOn(mainAnimal.Get());
  // The places move with their anchor, so it has to stand right before ManageParticipants reads
  // their positions.
  if (currentFormation) currentFormation->SetAnchorPosition(formationAnchorPosition);
  ManageParticipants();
}

void CelebrationEventBase::ManageParticipants() {
  participants.clear();
  if (!Roster()) return;
  for (const Guest& animal : Roster()->Animals())
    if (animal && IsAnimalAbleToJoinParty(animal.Get())) participants.push_back(animal);
  const Vec3 middle = mainAnimal->Position();
  std::ranges::stable_sort(participants, {}, [&](const Guest& guest) { return Distance(guest->Position(), middle); });
  // All are listed before the first is sent off, because ManageParticipant takes those who stay
  // out off this list again.
  walkingAnimals.insert(walkingAnimals.end(), participants.begin(), participants.end());
  // Goes over a copy, so that a change to participants while guests are being sent off can't upset
  // the loop.
  for (const Guest& participant : std::vector<Guest>(participants)) ManageParticipant(participant.Get());
}

void CelebrationEventBase::AddParticipant(AnimalBehaviour* participant) {
  if (!isInProgress || !IsAnimalAbleToJoinParty(participant)) return;
  walkingAnimals.emplace_back(participant);
  participants.emplace_back(participant);
  ManageParticipant(participant);
}

bool CelebrationEventBase::IsAnimalAbleToJoinParty(const AnimalBehaviour* participant) const {
  // Talking makes up for not being able to eat; the remaining conditions hold in either case.
  return (participant->CanEat() || participant->State() == AnimalState::Talking) && participant->isGrounded && mainAnimal != participant &&
         !participant->IsActing();
}

// Gives the guest the next free place of the formation. When there is none left, only a creature
// in the camera's area is invited, to a spot near where it stands; the others stay out.
void CelebrationEventBase::ManageParticipant(AnimalBehaviour* participant) {
  const auto staysOut = [&] { std::erase(walkingAnimals, Guest(participant)); };
  if (!currentFormation || positionSlot >= currentFormation->animalPositions.size()) {
    if (Room::ObjIsInCameraArea(participant->Object())) Invite(participant, GetRandomPosition(participant));
    else staysOut();
    return;
  }
  // The place is used up even if it turns out to lie beyond the walls. With walls at -10 and 10, a
  // guest who draws a place at 12 stays out, and the next guest gets the place after it.
  const Vec3 slot = currentFormation->animalPositions[positionSlot++]->Position();
  const Vec2 room = Room::WalkBounds();
  if (slot.x < room.x || slot.x > room.y) return staysOut();
  const Vec3 place = Room::OnFloor(slot.x, slot.z);
  // Comes before Invite, because MoveToPosition reckons the walking time from where the creature
  // stands by then.
  if (Distance(participant->Position(), place) >= TELEPORT_DISTANCE) TeleportParticipant(participant);
  Invite(participant, place);
}

void CelebrationEventBase::Invite(AnimalBehaviour* participant, const Vec3& place) {
  PutHatOn(participant);
  // The callback keeps a Ref rather than the bare pointer, since it is used only on arrival, which
  // can be seconds later.
  MoveToPosition(participant, place, [this, guest = Guest(participant)] { return OnMoveToPositionComplete(guest); });
}

Vec3 CelebrationEventBase::GetRandomPosition(const AnimalBehaviour* animal) const {
  const float spread = Random::Range(SPREAD.x, SPREAD.y), x = animal->Position().x;
  // With a spread of 3, z is 1.4 - 1.9 = -0.5 at a picnic, where 3 / 1.5 = 2 is cut to 1.4, and 3
  // - 3 = 0 elsewhere.
  const float z = IsPicnic() ? std::min(spread / ANIMAL_POS_Z_RANDOM, FARTHEST_PICNIC_SPREAD) + ANIMAL_POS_Z_OFFSET_PICNIC : spread + ANIMAL_POS_Z_OFFSET;
  // Steps towards the middle from either side, less far from the left: with a spread of 3, a guest
  // left of the middle moves 2 to the right, and one on the right moves 3 to the left.
  return Room::OnFloor(eventPositionX > x ? x + spread / ANIMAL_POS_Z_RANDOM : x - spread, z);
}

// ---- On the way ----

float CelebrationEventBase::PicnicGroundEnd() const {
  const AnimalsFormation* picnic = FindBy(formations, &AnimalsFormation::birthdayType, CelebrationTypes::PicnicParty);
  return picnic ? picnic->roomBoundaries.y : -INFINITY;
}

bool CelebrationEventBase::IsStandingOnBridge(const AnimalBehaviour* animal) const {
  // The cast gives null when the current display is of another kind, and then nobody counts as
  // standing on the bridge.
  const auto* things = dynamic_cast<ItemsDisplayMainRoom*>(ItemsDisplayBase::instance.Get());
  return IsPicnic() && things && things->IsJumperUnlockableItemUnlocked(UnlockableItemType::Drums) && animal->Position().x > PicnicGroundEnd();
}

void CelebrationEventBase::TeleportParticipant(AnimalBehaviour* participant) {
  const Vec3 position = participant->Position();
  const float share = sceneCamera->ToViewport(position).x;
  // Across the view the share runs from 0 to 1: at -0.3 the creature is put at the left edge, at
  // 1.4 at the right one, and at 0.5 it keeps its x. The bridge is tested first, so whoever stands
  // there starts from the end of the picnic ground, in view or not.
  float x = position.x;
  if (IsStandingOnBridge(participant)) x = PicnicGroundEnd();
  else if (share < 0 || share > 1) x = sceneCamera->FromViewport({share < 0 ? 0.0f : 1.0f, 0}).x;
  participant->SetPosition(Room::OnFloor(x, IsPicnic() ? TELEPORT_INITIAL_PICNIC_Z : position.z));
}

void CelebrationEventBase::MoveToPosition(AnimalBehaviour* animal, const Vec3& destination, std::function<Routine()> onCompleteMove) {
  ResetAnimationAllTracks(animal);
  // A tween still running on the creature would go on pulling it elsewhere during the walk.
  Tweens::Cancel(animal->Object());
  animal->BeginActing();
  ResetAnimationAllTracks(animal);

  const Vec3 position = animal->Position();
  // 11 units at a speed of 5.5 take 2 seconds; 1 unit at 5 would take 0.2 and is stretched to
  // 0.95. As the speed is drawn anew, 18 units may be walked in 4 seconds at 4.5, or be skipped at
  // 3, where they would take 6.
  const float time = std::max(Distance(destination, position) / Random::Range(WALK_SPEED.x, WALK_SPEED.y), MINIMUM_ANIM_TIME_SCALE);
  const auto arrive = [this, onCompleteMove = std::move(onCompleteMove)] { StartRoutine(onCompleteMove()); };
  if (time > MAXIMUM_ANIM_TIME_SCALE || destination == position) {
    animal->SetPosition(destination);
    // Here the arrival is handled before MoveToPosition returns, so callers must have their state
    // ready before they call it.
    return arrive();
  }
  const AnimalDirectionalAnimationData& walk = animal->Animations().walkDirectional;
  // The seconds of the walk serve as time scale of the movement track too, until
  // PrepareAnimalForSequence sets it back to 1.
  animal->animList->TrackMovement->setTimeScale(time);
  animal->PlayAnimation(destination.x < position.x ? walk.left : walk.right, true);
  Tweens::Move(animal->Object(), destination, time).OnComplete(arrive);
}

void CelebrationEventBase::PrepareAnimalForSequence(AnimalBehaviour* animal) {
  std::erase(walkingAnimals, Guest(animal));
  animal->animList->TrackMovement->setTimeScale(1);
  animal->ResetTrack(animal->animList->TrackMovement);           // its dance would wait for the last step
  ResetAnimationAllTracks(animal);
}

Routine CelebrationEventBase::OnMoveToPositionComplete(Guest animal) {
  PrepareAnimalForSequence(animal.Get());
  // Returns when the party is over or the guest is gone. One who arrives after the end doesn't
  // dance at all and goes straight on to being reset.
  co_await PlayAnimationWhile(animal, [this] { return isInProgress; }, GetDefaultTrack());
  // The guest may have left during the wait, and everything below needs it.
  if (!animal) co_return;
  animal->PlayAnimation(animal->Animations().idle, true);
  animal->PlayAnimation(animal->Animations().happy, true);
  ResetParticipant(animal.Get());
}

// ---- The end ----

void CelebrationEventBase::ResetParticipant(AnimalBehaviour* animal) {
  ResetAnimationAllTracks(animal);
  animal->PlayAnimation(animal->Animations().idle, true);
  animal->EndActing();
  animal->SetState(AnimalState::Waiting);
  // The party hat comes off before the particles play, because PlayClothesParticles looks at what
  // the creature wears at that moment.
  hatManager->RemoveHat(animal);
  PlayClothesParticles(animal);
}

void CelebrationEventBase::EndCelebrationEvent() {
  // Empty when FrameStep ends the party because the guest of honour has left. The other guests
  // aren't reset here: their own routines do it once they see isInProgress cleared.
  if (mainAnimal) ResetParticipant(mainAnimal.Get());
  ActivateColliders(false, {});
  particlesController->StopConfettiParticles();
  isInProgress = false;
  positionSlot = 0;
  walkingAnimals.clear();
  MusicController::FadeOutCelebrationMusic(currentType);
}

void CelebrationEventBase::ActivateColliders(bool isActivated, const Vec3& position) {
  for (const Ref<CelebrationColliderDetector>& zone : colliders) {
    // Moved before it is switched on, so that it doesn't catch creatures at its previous place.
    zone->SetPosition(position);
    zone->Object()->SetActive(isActivated);
  }
}

// ---- Hats and sounds ----

void CelebrationEventBase::PutHatOn(AnimalBehaviour* animal) {
  hatManager->PutHatOnAnimal(animal);
  PlayClothesParticles(animal);
}

void CelebrationEventBase::PlayClothesParticles(const AnimalBehaviour* animal) {
  particlesController->PlayHatParticles(animal);
  if (animal->hat && animal->hat->IsActive()) particlesController->PlayMaskParticles(animal);
}

void CelebrationEventBase::PlaySound(CelebrationSounds sound) const {
  if (soundController && mainAnimal) soundController->PlaySound(sound, mainAnimal->Position().x);
}

// ---- Dances ----

const SpineAni& CelebrationEventBase::GetIdleAnim(const AnimalAnimationsData& animations) const { return IsPicnic() ? animations.sit : animations.idle; }

// Clears the emotion and eating tracks only. The movement track keeps playing, and
// PrepareAnimalForSequence resets it separately.
void CelebrationEventBase::ResetAnimationAllTracks(AnimalBehaviour* animal) {
  animal->ResetTrack(animal->animList->TrackEmotion);
  animal->ResetTrack(animal->animList->TrackEat);
}

// Queues a single round of a dance, so the time that AddRandomAnimation counts down is of no
// interest here.
TrackEntry CelebrationEventBase::AddRandomBirthdayAnimation(AnimalBehaviour* animal, bool setAnimation, AnimationTrack trackType) {
  float time = 0;
  return AddRandomAnimation(animal, setAnimation, false, trackType, time);
}

// Returns the entry queued last, by which PlayAnimationWhile knows when the dance is over. The
// time is reduced by what has been queued and may end below zero.
TrackEntry CelebrationEventBase::AddRandomAnimation(AnimalBehaviour* animal, bool setAnimation, bool tryFill, AnimationTrack trackType, float& time) {
  const CelebrationAnimation* dance = celebrationAnimations.GetRandomAnimation();
  if (!dance) return {};
  SpineAnimationsController& body = *animal->animController;
  const int track = int(trackType);
  if (dance->HasStartEnd()) {
    if (setAnimation) body.PlayAnimation(dance->startAnimation, track, false);
    else body.AddToPlaySequence(dance->startAnimation, track, false);
    // Start and end are paid for first, and the dance repeats in what remains. Of 10 seconds, a
    // start and an end of 1 each leave 8; a dance of 3 then plays three times and runs over by 1.
    time -= dance->startAnimation.Duration() + dance->endAnimation.Duration();
  }
  TrackEntry last;
  const auto add = [&] {
    last = body.AddToPlaySequence(dance->animation, track, false);
    // The sound waits for the dance to start, which may be long after this call. The listener
    // therefore holds its own Refs and tests both.
    if (dance->soundType != CelebrationSounds::None && soundController)
      last.Started().Add([sounds = soundController, sound = dance->soundType, animal = Guest(animal)] {
        if (sounds && animal) sounds->PlaySound(sound, animal->Position().x, 0, true);
      });
    time -= std::max(last.Duration(), SHORTEST_DANCE);
  };
  if (!tryFill) add();
  else while (time > 0) add();
  return dance->HasStartEnd() ? body.AddToPlaySequence(dance->endAnimation, int(AnimationTrack::Movement), false) : last;
}

void CelebrationEventBase::FillWithAnimations(AnimalBehaviour* animal, float time, AnimationTrack trackType) {
  // Without this test, a dance with a start and an end would queue both even when there is no time
  // to fill.
  if (time > 0) AddRandomAnimation(animal, false, true, trackType, time);
}
