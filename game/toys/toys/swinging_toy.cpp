/*
 * Moves part of a toy to and fro around its resting place, while a creature rides it or once after
 * a tap on the empty toy. FrameStep does all the motion from two values: swing, whose whole part
 * counts swings, and strength, which blends the motion in and out. Boarding and tapping restart
 * swing at 0; BeginRemove leaves it alone, so the motion fades from wherever it is.
 */
#include "game/toys/toys/swinging_toy.h"
#include "engine/scene/authored.h"
#include "engine/scene/clock.h"
#include "game/creatures/adult/animal_behaviour.h"
#include "game/frame/audio/interaction_sounds.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/motion/squash.h"

namespace {
constexpr float SOFT_TIME = 0.5f;              // seconds to begin and to end
}  // namespace

void SwingingToy::FirstFrame() {
  if (moving) rest = moving->LocalPosition();
}

void SwingingToy::OnTouchEnd() {
  ToyBase::OnTouchEnd();
  if (state != ToyState::Empty || !hoverFeedback) return;
  isPushed = true;
  swing = 0;
  PlaySound();
  if (skeleton) {
    Play("hit", false);
    skeleton->Animations().Queue(0, "idle", true);
    return;
  }
  Wiggle(hoverFeedback->Object());
}

void SwingingToy::Play(const char* animation, bool loop) const {
  if (skeleton) skeleton->Animations().Set(0, animation, loop);
}

void SwingingToy::PlaySound() const {
  const SoundOptions here{.spatial = true, .x = Position().x};
  if (sound) SoundController::PlayMainRoomToySound(*sound, here);
  else if (state == ToyState::Empty) SoundController::PlayInteractionSound(InteractionSounds::BoxRattle, here);
}

void SwingingToy::EndEquip() {
  ToyBase::EndEquip();
  swing = 0;
  Play("ride", true);
  animal->animList->TrackMovement->setTimeScale(1);
  if (!ride) return;
  animal->animController->PlayAnimation(ride, int(AnimationTrack::Movement), true);
  animal->ResetTrack(animal->animList->TrackEmotion);      // rides have faces of their own
}

void SwingingToy::BeginRemove() {
  ToyBase::BeginRemove();
  Play("idle", true);
}

void SwingingToy::FrameStep() {
  ToyBase::FrameStep();
  if (!moving) return;
  strength = MoveTowards(strength, state == ToyState::Equipped || isPushed ? 1 : 0, Clock::DeltaTime() / SOFT_TIME);
  if (strength <= 0) return;
  const int before = int(swing);
  swing += Clock::DeltaTime() * pace;
  // Passing a whole number, say from 0.98 to 1.01, means the part is back at rest: a tap's push
  // ends here and strength starts to fall.
  if (int(swing) > before) {
    if (state == ToyState::Equipped) PlaySound();
    isPushed = false;
  }
  const float share = std::pow(std::sin(swing * PI), 2.0f) * strength;
  // At full strength and swing 0.25, share is 0.5: half of the way, lowered by the whole sag,
  // since 4 * 0.5 * 0.5 is 1. At share 0 or 1 the sag adds nothing.
  moving->SetLocalPosition(rest + Vec3(way * share) - Vec3(0, sag * 4 * share * (1 - share)));
  moving->SetLocalAngle(rock * float(std::sin(swing * 2 * PI)) * strength);
}

void SwingingToy::EquipedUpdate() {
  ToyBase::EquipedUpdate();
  if (state != ToyState::Equipped || !animal || !toySnapPosition) return;
  KeepOnSeat(*animal, *toySnapPosition);
}

REGISTER_COMPONENT(SwingingToy)
