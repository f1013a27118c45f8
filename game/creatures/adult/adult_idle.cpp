#include "engine/base/random.h"
#include "engine/device/touch.h"
#include "engine/scene/clock.h"
#include "game/creatures/adult/animal_behaviour.h"
#include "game/creatures/roster/animals_manager.h"
#include "game/frame/audio/animal_sounds.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/scenes/room.h"

// What a creature does while it stands about: it shows how it feels, waves to the player, gets bored and yawns, or greets
// whoever stands near. Its eyes follow the player's finger.

namespace {

constexpr float GREETS = 0.6f;                       // share of the times when somebody is near
constexpr float YAWNS = 0.12f, CALLS = 0.1f;         // shares of the others
constexpr float NEAR = 4.5f, TOO_NEAR = 1.3f;        // units between two who greet each other; closer by, they bump and talk
constexpr float GREETING_TIME = 2.2f, BORED_TIME = 5.8f, LAUGHING_TIME = 1.6f;         // seconds

constexpr float EYES_HEIGHT = 3.67f;                 // units of the skeleton, above its feet
constexpr float EYE_BLEND = 0.22f, LOOK_DISTANCE = 0.6f;         // share of the way; units
constexpr float BLEND_SPEED = 1.2f;                  // shares a second

}  // namespace

void AnimalBehaviour::StartWaiting() {
  rb->isKinematic = true;
  waitTime = Random::Range(1.0f, 3.0f);
  ignoreCollisionTimer = ignoreCollisionTime / 3;
  ResetTrack(animList->TrackMovement);
  PlayAnimation(Animations().idle, true);
  AnimalBehaviour* other = FindNeighbour();
  if (other && Random::Chance(GREETS)) {
    Greet(*other);
    if (other->state == AnimalState::Waiting) other->Greet(*this);
    SoundController::PlayAnimalSpatialSoundOnce(AnimalSounds::AnimalConversation, {.volume = 0.5f, .x = Position().x, .who = animalType});
  } else if (Random::Chance(YAWNS)) {
    Act(Animations().waitingLong, BORED_TIME);
  } else if (Random::Chance(CALLS)) {
    Act(Animations().wave, GREETING_TIME);
  } else {
    PlayRandomAnimation(animList->ActionCommunicationEmotions);
  }
}

/// One beside it that stands about, too, or plays in a toy. Who acts at a party or for a lock has other things to do.
AnimalBehaviour* AnimalBehaviour::FindNeighbour() const {
  const Ref<AnimalsManager> roster = Roster();
  if (!roster) return nullptr;
  for (const Ref<AnimalBehaviour>& other : roster->Animals()) {
    if (!other || other.Get() == this || !other->IsEnabled()) continue;
    if (other->state != AnimalState::Waiting && other->state != AnimalState::InToy) continue;
    const Vec2 way = other->FloorPosition() - FloorPosition();
    if (std::abs(way.x) > TOO_NEAR && way.Length() < NEAR) return other.Get();
  }
  return nullptr;
}

void AnimalBehaviour::Greet(const AnimalBehaviour& other) {
  const Direction towards = other.Position().x < Position().x ? Direction::Left : Direction::Right;
  PlayAnimation(Animations().idleDirectional.GetDirectionAnimation(towards), true);
  PlayAnimation(Animations().waveDirectional.GetDirectionAnimation(towards), false);
  QueueAnimation(Animations().neutral, true);
  timer = 0;
  waitTime = GREETING_TIME;
}

bool AnimalBehaviour::GreetPlayer() {
  if (!IsEnabled() || (state != AnimalState::Walking && state != AnimalState::Waiting)) return false;
  SetState(AnimalState::Waiting);
  Act(Animations().wave, GREETING_TIME);
  return true;
}

/// Tickled: it stays and looks at the player.
void AnimalBehaviour::Laugh() {
  SetState(AnimalState::Waiting);
  PlayAnimation(Animations().idle, true);
  Act(Random::Pick(animList->TickledEmotions), LAUGHING_TIME);
  SoundController::PlayAnimalSound(AnimalSounds::AnimalLaugh, {.spatial = true, .x = Position().x, .who = animalType});
}

/// Something with a face of its own.
void AnimalBehaviour::Act(const SpineAni& animation, float seconds) {
  ResetTrack(animList->TrackEmotion);
  PlayAnimation(animation, true);
  waitTime = seconds;
}

void AnimalBehaviour::FollowFingerWithEyes() {
  const bool isFree = CanEat() || state == AnimalState::Talking || state == AnimalState::Hungry;
  const Camera* view = isFree && !Touches::All().empty() && Room::ObjIsInCameraArea(Object()) ? Room::View() : nullptr;
  if (view) {
    const Vec3 eyes = skeletonAnimation->Object()->World().Point({0, EYES_HEIGHT, 0});
    const Vec3 way = view->ToWorld(Touches::All().front().position) - eyes;
    MoveEyeFollower(eyes + way * std::min(1.0f, LOOK_DISTANCE / std::max(way.XY().Length(), 0.01f)));
    if (!watches) ActivateEyeFollower(0);
    watches = true;
  }
  if (!watches) return;
  const float blend = MoveTowards(eyeFollower->overrideAlpha, view ? EYE_BLEND : 0, BLEND_SPEED * Clock::DeltaTime());
  eyeFollower->overrideAlpha = blend;
  if (!isFree || (!view && blend == 0)) LookAhead();           // whoever holds it now may need its eyes
}

void AnimalBehaviour::LookAhead() {
  watches = false;
  eyeFollower->SetEnabled(false);
  eyeFollower->overrideAlpha = initialEyeFollowBlend;
}
