#include "engine/base/random.h"
#include "engine/device/touch.h"
#include "engine/scene/clock.h"
#include "engine/scene/tween.h"
#include "game/creatures/adult/animal_behaviour.h"
#include "game/frame/audio/animal_sounds.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/scenes/room.h"

// That it notices the player's finger is seen only: its eyes follow, and it laughs when it was tapped. What it does stays the same.

namespace {

constexpr float EYES_HEIGHT = 3.67f;                 // units of the skeleton, above its feet
constexpr float LOOK_DISTANCE = 0.5f;                // units
constexpr float BLEND_SPEED = 1.2f;                  // shares a second

}  // namespace

void AnimalBehaviour::Laugh() {
  PlayAnimation(Random::Pick(animList->TickledEmotions), false);
  QueueAnimation(Animations().neutral, true);
  SoundController::PlayAnimalSound(AnimalSounds::AnimalLaugh, {.spatial = true, .x = Position().x});
}

void AnimalBehaviour::FollowFingerWithEyes() {
  const bool isFree = CanEat() || state == AnimalState::Talking || state == AnimalState::Hungry;
  const Camera* view = isFree && !Touches::All().empty() && Room::ObjIsInCameraArea(Object()) ? Room::View() : nullptr;
  if (view) {
    MoveEyeFollower(skeletonAnimation->Object()->World().Point({0, EYES_HEIGHT, 0}), view->ToWorld(Touches::All().front().position));
    if (!watches) ActivateEyeFollower(0);
    watches = true;
  }
  if (!watches) return;
  const float blend = MoveTowards(eyeFollower->overrideAlpha, view ? EYE_BLEND : 0, BLEND_SPEED * Clock::DeltaTime());
  eyeFollower->overrideAlpha = blend;
  if (!isFree || (!view && blend == 0)) LookAhead();           // whoever holds it now may need its eyes
}

// ---- Eyes ----

void AnimalBehaviour::ActivateEyeFollower(float blend) {
  Tweens::Cancel(eyeFollower->Object());
  eyeFollower->overrideAlpha = blend;
  eyeFollower->SetEnabled(true);
}

void AnimalBehaviour::MoveEyeFollower(const Vec3& eyes, const Vec3& seen) {
  const Vec3 way = seen - eyes;
  eyeFollower->SetPosition(eyes + way * std::min(1.0f, LOOK_DISTANCE / std::max(way.XY().Length(), 0.01f)));
}

void AnimalBehaviour::ResetEyeFollower(const Vec3& position, float time) {
  Tweens::Move(eyeFollower->Object(), position, time).OnComplete([this] { LookAhead(); });
}

void AnimalBehaviour::LookAhead() {
  watches = false;
  eyeFollower->SetEnabled(false);
  eyeFollower->overrideAlpha = initialEyeFollowBlend;
}
