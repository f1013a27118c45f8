/*
 * Leads a creature through a tunnel in three stretches: a crawl from toySnapPosition to midPoint,
 * a hop on the spot there, and a crawl on to endSnap. EquipedUpdate picks the stretch from
 * equipedTimer, midpointReached and midPointAnimTimer. The hop's length is taken off equipedTimer,
 * so each crawl gets half of timeInToy.
 */
#include "game/toys/toys/toy_tunnel.h"
#include "engine/scene/authored.h"
#include "engine/scene/clock.h"
#include "game/creatures/adult/animal_behaviour.h"
#include "game/frame/audio/animal_sounds.h"
#include "game/frame/audio/main_room_toys_sounds.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/util/extensions.h"

namespace {
constexpr float SOUND_DELAY = 1.15f;           // seconds
constexpr float SQUAT = 0.3f;                  // share of a hop that it squats before
constexpr float STEPS_FADE = 0.15f;            // seconds
}  // namespace

void ToyTunnel::BeginEquip(AnimalBehaviour* creature) {
  // Otherwise the next creature would start with the second half.
  midpointReached = false;
  ToyBase::BeginEquip(creature);
}

void ToyTunnel::EndEquip() {
  ToyBase::EndEquip();
  ShowOwnFace();
  Crawl();
  SoundController::PlayMainRoomToySound(MainRoomToysSounds::ToyTunnel, {.spatial = true, .x = Position().x, .delay = SOUND_DELAY});
}

void ToyTunnel::EquipedUpdate() {
  ToyBase::EquipedUpdate();
  // The base's update may have ended the visit just now.
  if (!animal || state != ToyState::Equipped) return;
  const float half = timeInToy / 2;
  if (!midpointReached) {
    // With timeInToy 4 each half lasts 2 seconds, so at 1 second it is midway to midPoint.
    animal->SetPosition(Lerp(toySnapPosition->Position(), midPoint->Position(), Clamp01(equipedTimer / half)));
    if (equipedTimer < half) return;
    midpointReached = true;
    midPointAnimTimer = 0;
  } else if (midPointAnimTimer < midPointAnimationTimer) {
    Hop();
  } else {
    animal->SetPosition(Lerp(midPoint->Position(), endSnap->Position(), Clamp01((equipedTimer - half) / half)));
  }
}

void ToyTunnel::Crawl() {
  animal->PlayAnimation(animal->Animations().tunnelWalk, true);
  steps.Start(SoundController::PlayMainRoomToySound(MainRoomToysSounds::ToyTunnelSteps, {.spatial = true, .x = Position().x, .pitch = 1, .loop = true}));
}

void ToyTunnel::Hop() {
  if (midPointAnimTimer == 0) {
    // The timer runs on during the hop. With a half of 2 seconds and a hop of 1.5 it goes back to
    // about 0.5 and is near 2 again when the second crawl begins; without this the creature would
    // skip part of the way.
    equipedTimer -= midPointAnimationTimer;
    jumpAnimPhase = 0;
    steps.Stop(STEPS_FADE);
    SoundController::PlayAnimalSound(AnimalSounds::AnimalJump, {.volume = 2, .spatial = true, .x = Position().x, .delay = SQUAT / trampolineJumpSpeed});
    animal->PlayAnimation(animal->Animations().squat, false);
    animal->QueueAnimation(animal->Animations().tunnelJump, true);
  }
  midPointAnimTimer += Clock::DeltaTime();
  if (midPointAnimTimer >= midPointAnimationTimer) return Crawl();
  jumpAnimPhase += Clock::DeltaTime() * trampolineJumpSpeed;
  const Vec3 ground = midPoint->Position();
  // Up to phase 0.3 the clamp keeps it on the ground, squatting. It is highest at 0.8 and lands at
  // 1.3. The jump sound's delay matches the takeoff: at speed 1.5 both come after 0.2 seconds.
  animal->SetPosition(MathHelper::Parabola(ground, ground, trampolineJumpHeight, Clamp01(jumpAnimPhase - SQUAT)));
}

void ToyTunnel::BeginRemove() {
  if (state != ToyState::Equipped) return ToyBase::BeginRemove();        // swiped out of the air
  if (movedAnimal) {
    movedAnimal->ResetTrack(movedAnimal->animList->TrackEmotion);
    movedAnimal->ResetTrack(movedAnimal->animList->TrackMovement);
  }
  // The creature is let go where it is, with no move out by the base's BeginRemove; hence the
  // tracks are reset here.
  EndRemove();
}

void ToyTunnel::EndRemove() {
  steps.Stop(STEPS_FADE);
  ToyBase::EndRemove();
  state = ToyState::Empty;
}

REGISTER_COMPONENT(ToyTunnel)
