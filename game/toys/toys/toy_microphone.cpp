/*
 * Ties the stage's animation, its particles and a looping song to the time a creature spends on
 * it. EndEquip starts all three, and both BeginRemove and EndRemove end them, so a removal that
 * skips the first still falls silent.
 */
#include "game/toys/toys/toy_microphone.h"
#include "engine/scene/authored.h"
#include "game/creatures/adult/animal_behaviour.h"
#include "game/frame/audio/animal_sounds.h"

void ToyMicrophone::Init() {
  ToyBase::Init();
  StopToyAnimation();
}

void ToyMicrophone::BeginToyAnimation() {
  Play("ride");
  if (particles) particles->Play();
}

void ToyMicrophone::StopToyAnimation() {
  Play("idle");
  if (particles) particles->Stop();
}

void ToyMicrophone::EndEquip() {
  ToyBase::EndEquip();
  ShowOwnFace();
  animal->animList->TrackMovement->setTimeScale(1);
  animal->PlayAnimation(animal->Animations().sing, true);
  BeginToyAnimation();
  // The song loops and plays on through transitions, so it does not end by itself; Disabled has to
  // stop it too.
  singing.Start(SoundController::PlayAnimalSound(AnimalSounds::AnimalSinging,
                                                 {.x = animal->Position().x, .pitch = 1, .loop = true, .evenDuringTransition = true}));
}

void ToyMicrophone::StopSinging() {
  StopToyAnimation();
  singing.Stop();
}

void ToyMicrophone::BeginRemove() {
  ToyBase::BeginRemove();
  StopSinging();
}

void ToyMicrophone::EndRemove() {
  StopSinging();
  ToyBase::EndRemove();
}

void ToyMicrophone::Disabled() {
  ToyBase::Disabled();
  singing.Stop();
}

REGISTER_COMPONENT(ToyMicrophone)
