/*
 * Runs a flight as a "ride" animation, a looping sound and particles that start together in
 * BeginToyAnimation. EndEquip starts it at once under EquipType::Force; under Auto the rider sits
 * idle until OnTouch starts it. The loop is stopped by the two removal steps and not by
 * StopToyAnimation, which sees to the animation and the particles.
 */
#include "game/toys/toys/toy_plane.h"
#include "engine/scene/authored.h"
#include "game/creatures/adult/animal_behaviour.h"
#include "game/frame/audio/main_room_toys_sounds.h"
#include "game/frame/audio/sound_controller.h"

namespace {
constexpr float VOLUME = 0.75f;
constexpr float STARTING = 0.8f, STOPPING = 0.6f;        // seconds
}  // namespace

void ToyPlane::Init() {
  ToyBase::Init();
  StopToyAnimation();
}

void ToyPlane::OnTouch(const PelTouchPtr& touch) {
  ToyBase::OnTouch(touch);
  if (state != ToyState::Equipped || equipType != EquipType::Auto) return;
  BeginToyAnimation();
  // With Force set, a second tap fails the check above, so it doesn't start the flight again over
  // the first.
  equipType = EquipType::Force;
  equipedTimer = 0;
  timeInToy = timeInToyDragged;
}

void ToyPlane::BeginEquip(AnimalBehaviour* creature) {
  ToyBase::BeginEquip(creature);
  timeInToy = jump ? timeInToySelf : timeInToyDragged;
}

void ToyPlane::EndEquip() {
  ToyBase::EndEquip();
  animal->PlayAnimation(animal->Animations().idleSit.right, true);
  if (equipType == EquipType::Force) BeginToyAnimation();
}

void ToyPlane::BeginToyAnimation() {
  Play("ride");
  animal->PlayAnimation(animal->Animations().airplane, true);
  ShowOwnFace();
  SoundController::PlayMainRoomToySound(MainRoomToysSounds::Plane, {.volume = VOLUME, .spatial = true, .x = Position().x});
  // The loop waits 0.8 seconds and fades in over as long, so the sound above is heard first.
  propeller.Start(SoundController::PlayMainRoomToySound(
    MainRoomToysSounds::PlaneFlies, {.volume = VOLUME, .spatial = true, .x = Position().x, .delay = STARTING, .fade = STARTING, .loop = true}));
  for (const auto& particles : notes) {
    particles->Clear();
    particles->Play();
  }
}

void ToyPlane::StopToyAnimation() {
  Play("idle");
  for (const auto& particles : notes) particles->Stop();
}

void ToyPlane::BeginRemove() {
  propeller.Stop(STOPPING);
  ToyBase::BeginRemove();
}

void ToyPlane::EndRemove() {
  propeller.Stop(STOPPING);                    // it may be called away in flight
  ToyBase::EndRemove();
  StopToyAnimation();
}

REGISTER_COMPONENT(ToyPlane)
