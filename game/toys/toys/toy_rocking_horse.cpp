#include "game/toys/toys/toy_rocking_horse.h"
#include "engine/scene/authored.h"
#include "engine/scene/clock.h"
#include "game/creatures/adult/animal_behaviour.h"
#include "game/frame/audio/animal_sounds.h"
#include "game/frame/audio/main_room_toys_sounds.h"
#include "game/frame/audio/sound_controller.h"

namespace {
constexpr float REST = 1;                      // degrees
constexpr float WIDER = 2, WIDE_TIME = 2;      // after a tap; the time runs twice as fast
constexpr float TAP_TIME = 5, NUDGE_TIME = 2;  // seconds of rocking, with and without a rider
constexpr float PUSH = 160;                    // degrees a second, by a tap
constexpr float HEARD = 0.6f;                  // share of a swing at which its runners creak
constexpr float AHEAD = 0.6f;                  // radians: a little less than from the middle to there
}  // namespace

void ToyRockingHorse::OnTouch(const PelTouchPtr& touch) {
  ToyBase::OnTouch(touch);
  if (!animal) return;
  equipedTimer = 0;
  rotationMultiplierMultiplier = WIDER;
  rotationMultiplierTimer = WIDE_TIME;
  touchTimer = TAP_TIME;
}

/// At once, wherever its swing is just now.
void ToyRockingHorse::Nudge() {
  touchTimer = NUDGE_TIME;
  velocity = PUSH;
  side = Swing(AHEAD) > 0 ? 1 : -1;            // which creaks now: another creak at once would sound doubled
  SoundController::PlayMainRoomToySound(MainRoomToysSounds::RockingHorseForth, {.spatial = true, .x = Position().x});
}

void ToyRockingHorse::EndEquip() {
  ToyBase::EndEquip();
  rocking = true;
  animal->PlayAnimation(animal->Animations().swing.right, true);
  ShowOwnFace();
}

void ToyRockingHorse::BeginRemove() {
  ToyBase::BeginRemove();
  rocking = false;
}

void ToyRockingHorse::EndRemove() {
  ToyBase::EndRemove();
  rocking = false;
}

void ToyRockingHorse::FrameStep() {
  const float seconds = Clock::DeltaTime();
  if (rotationMultiplierTimer > 0) rotationMultiplierTimer -= seconds * 2;
  if (rotationMultiplierTimer <= 0) rotationMultiplierMultiplier = 1;
  if (touchTimer > 0) touchTimer -= seconds;

  const bool rocks = rocking || touchTimer > 0;
  const float swing = Swing();
  const float target = rocks ? swing * rotationMultiplier * rotationMultiplierMultiplier : REST;
  pivotTransform->SetLocalAngle(SmoothDampAngle(pivotTransform->LocalAngle(), target, velocity, smoothTime, seconds));
  if (rocks && std::abs(swing) > HEARD) Sound(swing);
  ToyBase::FrameStep();                        // its rider sits where the saddle is now
}

float ToyRockingHorse::Swing(float ahead) const { return std::sin(float(Clock::Time()) * speedMultiplier + ahead); }

/// Once for each side.
void ToyRockingHorse::Sound(float angle) {
  const int newSide = angle > 0 ? 1 : -1;
  if (std::exchange(side, newSide) == newSide) return;
  const SoundOptions here{.spatial = true, .x = Position().x};
  SoundController::PlayMainRoomToySound(newSide > 0 ? MainRoomToysSounds::RockingHorseBack : MainRoomToysSounds::RockingHorseForth, here);
  if (animal) SoundController::PlayAnimalSound(AnimalSounds::AnimalHappy, here);
}

REGISTER_COMPONENT(ToyRockingHorse)
