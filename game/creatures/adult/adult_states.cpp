/*
 * Runs the creature as a state machine. SetState ends the old state, clears what belonged to it
 * and starts the new one; FrameStep then advances timers and lets UpdateState decide when to move
 * on, while PhysicsStep handles ground, pushes and the room's limits. Init has to succeed first,
 * because both steps do nothing while the state is None. Whether physics moves the body hangs on
 * rb->isKinematic, which states set at their start and only some undo at their end.
 */
#include "engine/base/random.h"
#include "engine/scene/clock.h"
#include "game/creatures/adult/animal_behaviour.h"
#include "game/creatures/roster/animals_manager.h"
#include "game/creatures/talk/animal_dialog.h"
#include "game/creatures/talk/mind_bubble.h"
#include "game/frame/audio/animal_sounds.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/progress/animal_data_manager.h"
#include "game/frame/scenes/room.h"
#include "game/frame/util/cool_down_timer.h"

namespace {

constexpr float LOWEST_HEIGHT = -100;                // below it, a creature has fallen out of the room
constexpr float RETURN_DEPTH = 1;
constexpr float HUNGRY_STATE_DURATION = 8;           // seconds, as all times here
constexpr float HUNGRY_WAIT_TIME = 5;
constexpr float HEART_TIME = 1.5f;
constexpr float POOP_TIME = 2;
constexpr float LONGEST_DIZZINESS = 5;
constexpr float LONGEST_MEAL = 6;
constexpr float TIME_TO_GET_UP = 0.25f;
constexpr float LIES_STILL = 0.2f;                    // units a second

}  // namespace

// ---- Set-up ----

void AnimalBehaviour::Created() { ignoreCollisionTimer = ignoreCollisionTime; }

// Without a record it returns early and the state stays as it was, None for a new creature. With
// forceInit false the type, skin and animations are kept, and only place, timers, needs and state
// are set again.
void AnimalBehaviour::Init(AnimalTypes type, bool forceInit) {
  AnimalData* data = AnimalDataManager::Instance().GetAnimalData(type);
  if (!data) return;
  interact_type = InteractionTypes::None;
  const Vec3 position = Position();
  SetPosition({position.x, Room::GetYFromZ(position.z), position.z});
  trashTimer = Random::Range(trashTimeMin, trashTimeMax);
  // Kept because the end of Dragging and the start of Teleported put the mass back to this value.
  defaultMass = rb->mass;
  mindBubble->SetParrentTouchable(this);

  if (forceInit) {
    ball = Roster() ? Roster()->Ball() : nullptr;
    animalType = type;
    lifeType = data->LifeType;
    spawnId = data->SpawnId;
    mindBubble->SetThinker(type);
    SetAnimalSkin();
    LoadMask();
    animController = animList->Init();
    PlayAnimation(Animations().idle, true);
    PlayAnimation(Animations().neutral, true);
  }
  // Comes after the block above, which fills in lifeType and spawnId, and before SetState, which
  // may start a walk or a wait.
  InitNeeds();

  // Affection is shown only on the first appearance; the record is marked at once, so later
  // set-ups begin with Waiting.
  if (data->HasAdultAppeared) {
    SetState(AnimalState::Waiting);
  } else {
    SetState(AnimalState::ShowAffection);
    AnimalDataManager::Instance().SetIfAdultHasAppeared(type, true);
  }
}

void AnimalBehaviour::Enabled() {
  if (animalType != AnimalTypes::None) Room::UpdateTeleportStatus(animalType);
  if (eyeFollower) initialEyeFollowBlend = eyeFollower->overrideAlpha;
}

void AnimalBehaviour::Disabled() {
  if (state == AnimalState::Dragging) ForgetFinger();
  if (animalType != AnimalTypes::None) Room::UpdateTeleportStatus(animalType);
}

// ---- What it may do ----

bool AnimalBehaviour::CanEat() const {
  return state == AnimalState::Walking || state == AnimalState::Waiting || state == AnimalState::WaitingForFood || state == AnimalState::StopForFood;
}

bool AnimalBehaviour::CanInteract() const {
  if (mindBubble && mindBubble->IsShowing()) return false;
  return state != AnimalState::PhysicsTakeOver && state != AnimalState::MidAir && state != AnimalState::Talking;
}

// The bubble is hidden even if the answer is false. CanInteract refuses while a bubble shows, so
// asking this first can change its answer.
bool AnimalBehaviour::CanUseObject(const SceneObject* object) {
  if (mindBubble && mindBubble->IsShowing()) mindBubble->Hide();
  return coolDownTimer->IsCoolDownCompleteForObject(object);
}

void AnimalBehaviour::SetHungryState() {
  SetState(AnimalState::Hungry);                     // first: the state that ends may hide its own bubble
  // Bubble and state share the same 8 seconds, so they run out together.
  mindBubble->Show(MindBubbleState::Hungry, HUNGRY_STATE_DURATION);
}

// ---- States ----

void AnimalBehaviour::SelectRandomState(std::initializer_list<AnimalState> states) {
  // The upper bound must be exclusive here, as the number drawn is an index. The list must not be
  // empty.
  SetState(states.begin()[Random::Range(0, int(states.size()))]);
}

// Setting the present state again is no empty step: it ends and restarts, so Walking after Walking
// picks a new destination. The timer is cleared before OnStateStart because StartDizzyWalk gives
// it a value of its own.
void AnimalBehaviour::SetState(AnimalState newState) {
  OnStateEnd(state);
  state = newState;
  hasStepped = false;
  fellOn = nullptr;
  timer = 0;
  OnStateStart(newState);
  // This may call SetState once more. When a third meal ends, Eating goes to Walking and on to
  // Pooping within one call, so callers can't rely on finding newState afterwards.
  PoopAfterMeals();
}

void AnimalBehaviour::StandIdle() {
  PlayAnimation(Animations().idle, true);
  PlayAnimation(Animations().neutral, true);
  rb->isKinematic = true;
}

void AnimalBehaviour::OnStateStart(AnimalState newState) {
  const AnimalAnimationsData& a = Animations();
  // StartWalk sets this to its pace times 1.5, which would otherwise carry over into the next
  // state's animation.
  animList->TrackMovement->setTimeScale(1);
  switch (newState) {
    case AnimalState::Walking: StartWalk(); break;
    case AnimalState::Dizzy: StartDizzyWalk(); break;
    case AnimalState::Waiting:
      rb->isKinematic = true;
      waitTime = Random::Range(1.0f, 3.0f);
      ResetTrack(animList->TrackMovement);
      PlayAnimation(a.idle, true);
      PlayRandomAnimation(animList->ActionCommunicationEmotions);
      // With the default of 10 this gives 3.3 seconds. They are not used up while it waits, since
      // FrameStep counts them down only in Walking and Dizzy.
      ignoreCollisionTimer = ignoreCollisionTime / 3;
      break;
    case AnimalState::Dragging:
      SoundController::PlayAnimalSound(AnimalSounds::AnimalPickup, {.volume = 2});
      PlayAnimation(a.eyesClose, true);
      ignoreCollisionTimer = 0;
      PlayAnimation(a.inTheAir, true);
      rb->useGravity = false;
      rb->isKinematic = false;
      break;
    case AnimalState::Talking:
      rb->isKinematic = true;
      checkForObjectsInPath = true;
      ignoreCollisionTimer = ignoreCollisionTime;
      break;
    case AnimalState::InToy:
    case AnimalState::InBed: Room::UpdateTeleportStatus(animalType); break;
    case AnimalState::Eating: StartEating(); break;
    case AnimalState::InPod:
      ResetTrack(animList->TrackMovement);
      ResetTrack(animList->TrackEmotion);
      QueueAnimation(a.neutral, true);
      PlayAnimation(a.idle, true);
      break;
    case AnimalState::MidAir:
      PlayAnimation(a.inTheAir, true);
      rb->useGravity = false;
      rb->isKinematic = false;
      break;
    case AnimalState::ShowAffection:
      PlayAnimation(a.inLove, true);
      mindBubble->Show(MindBubbleState::Heart, HEART_TIME);
      rb->isKinematic = true;
      break;
    case AnimalState::Pooping:
      for (const SpineTrackPtr& track : {animList->TrackMovement, animList->TrackEmotion, animList->TrackEat}) ResetTrack(track);
      PlayAnimation(a.idle, false);
      PlayAnimation(a.surprise, false);
      SoundController::PlayAnimalSound(AnimalSounds::AnimalPoop, {.spatial = true, .x = Position().x});
      rb->isKinematic = true;                            // it would slide down the floor
      break;
    case AnimalState::WaitingForFood:
    case AnimalState::StopForFood: StandIdle(); break;
    case AnimalState::Hungry:
      StandIdle();
      PlayAnimation(a.hungry, false);
      break;
    case AnimalState::Teleported:
      EnableRagdoll();
      animController->trackableEntry = {};
      ResetTrack(animList->TrackEat);
      mindBubble->Hide();
      rb->mass = defaultMass;
      interact_type = InteractionTypes::Drop;
      rb->SetVelocity({});                               // not on with the jump into a toy that it was taken out of
      PlayAnimation(a.inTheAir, true);
      break;
    default: break;
  }
}

// Runs while the old state is still set and before the new one starts. So a fed creature loses its
// hunger bubble here first, and StartEating can then show the happy one.
void AnimalBehaviour::OnStateEnd(AnimalState oldState) {
  switch (oldState) {
    case AnimalState::Dragging:
      rb->mass = defaultMass;
      rb->useGravity = true;
      ForgetFinger();
      break;
    case AnimalState::Talking:
      rb->isKinematic = false;
      ignoreCollisionTimer = ignoreCollisionTime;
      break;
    case AnimalState::Eating: EndEating(); break;
    case AnimalState::InPod:
      sphereCollider->isTrigger = false;
      machine = nullptr;
      break;
    case AnimalState::WaitingForFood:
      mindBubble->Hide();
      rb->isKinematic = false;
      break;
    case AnimalState::Hungry:
      mindBubble->Hide();
      waitTime = 0;
      rb->isKinematic = false;
      break;
    // Waiting, ShowAffection, Pooping and StopForFood leave the body kinematic. BeginWay frees it
    // when a walk starts; any other state that needs physics must do so itself.
    default: break;
  }
}

void AnimalBehaviour::UpdateState() {
  timer += Clock::DeltaTime();
  auto walkOnAfter = [this](float seconds) {
    if (timer >= seconds) SetState(AnimalState::Walking);
  };
  switch (state) {
    case AnimalState::Waiting:
      walkOnAfter(waitTime);
      // Still reached when the line above has just started a walk, which may then turn into
      // Pooping in the same frame.
      if (trashTimer <= 0) AddTrash(false);
      break;
    case AnimalState::Dragging:
      GoOnInHand();
      // Behind a popup nobody sees what lies there, so it just comes down.
      if (!touch || !touch->active) OnDragEnd(touch && touch->touch.phase == TouchPhase::Ended);
      break;
    case AnimalState::GetBackUp:
      // Movement keeps setting the timer back, so it must lie still for 0.25 seconds on end before
      // it gets up.
      if (rb->Velocity().Length() > LIES_STILL) timer = 0;
      if (timer < TIME_TO_GET_UP) break;
      if (isGrounded) return SetState(AnimalState::Walking);
      // Gives the push below time to work: the next one comes only after another 0.25 seconds of
      // stillness.
      timer = 0;
      rb->AddVelocity({Random::Range(-10.0f, 10.0f), Random::Range(0.0f, 10.0f), Random::Range(-10.0f, 10.0f)});   // off what it lies on
      break;
    case AnimalState::Talking:
      if (!dialog || !dialog->IsInProgress()) SetState(AnimalState::Walking);
      break;
    case AnimalState::Eating:
      if (animController->trackableEntry.IsComplete()) SetState(AnimalState::Walking);
      else walkOnAfter(LONGEST_MEAL);                    // out of view its animation stands still
      break;
    case AnimalState::ShowAffection:
      if (timer >= affectionTime) SetState(AnimalState::Waiting);
      break;
    case AnimalState::Pooping: walkOnAfter(POOP_TIME); break;
    case AnimalState::WaitingForFood: walkOnAfter(HUNGRY_WAIT_TIME + hungerDisplayTime); break;
    // No time is drawn when this state starts, so it uses the waitTime that is there. Hungry
    // leaves 0, which ends this state at its next update.
    case AnimalState::StopForFood: walkOnAfter(waitTime); break;
    // StartDizzyWalk sets the timer to between 0 and 1.5, so this limit is reached after 3.5 to 5
    // seconds, unless CheckArrival ends the walk sooner.
    case AnimalState::Dizzy: walkOnAfter(LONGEST_DIZZINESS); break;
    case AnimalState::Hungry: walkOnAfter(HUNGRY_STATE_DURATION); break;
    default: break;
  }
}

// ---- Each frame ----

void AnimalBehaviour::FrameStep() {
  if (state == AnimalState::None) return;            // not set up yet
  // The local copy keeps the talk alive through Update, even if the member is replaced or cleared
  // meanwhile.
  if (std::shared_ptr<AnimalDialog> talk = dialog) talk->Update();
  if (state == AnimalState::Dragging) {
    MeasureThrow();
    MoveCameraAtEdges();
  }
  if (state == AnimalState::InToy) CheckSwipeOutOfToy();
  Swing();
  if (Position().y < LOWEST_HEIGHT) {
    SetPosition({0, Room::GetYFromZ(RETURN_DEPTH), RETURN_DEPTH});
    // Otherwise it would keep the speed of its long fall and hit the floor with it.
    rb->SetVelocity({});
  }
  FollowFingerWithEyes();
  UpdateHunger();
  // Counts down in every state but is acted on only in Waiting, so trash that falls due elsewhere
  // comes with the next wait.
  if (trashTimer > 0) trashTimer -= Clock::DeltaTime();
  UpdateBallInterest();
  if (state == AnimalState::Walking || state == AnimalState::Dizzy) {
    if (ignoreCollisionTimer >= 0) ignoreCollisionTimer -= Clock::DeltaTime();
    CheckArrival();
  }
  // Hunger, ball and arrival may have changed the state by now; this works on the new one, and its
  // timer already gains this frame's time.
  UpdateState();
  CheckIfStuck();
}

void AnimalBehaviour::PhysicsStep() {
  if (state == AnimalState::None) return;
  // A walk starts at rest, so CheckArrival takes a low speed for a stop only after physics has run
  // once in this state.
  hasStepped = true;
  // Comes before Push, which adds no force unless isGrounded has been found true.
  CheckGround();
  if (state == AnimalState::Walking || state == AnimalState::Dizzy) Push();
  if (state == AnimalState::Dragging) FollowFinger();
  // Forces and gravity don't move a kinematic body, so one that hangs above the floor is lowered
  // by hand instead.
  if (!rb->isKinematic) KeepInRoom();
  else if (!isGrounded) SinkToFloor();
}
