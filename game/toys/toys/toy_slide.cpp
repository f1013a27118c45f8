/*
 * Lets an animation carry the seat down while EquipedUpdate holds the rider to it, until slideFor
 * seconds have passed. ResetPivot puts the seat back to the pose that Init remembers, before the
 * next rider is taken on.
 */
#include "game/toys/toys/toy_slide.h"
#include "engine/scene/authored.h"
#include "engine/scene/clock.h"
#include "game/creatures/adult/animal_behaviour.h"
#include "game/frame/audio/animal_sounds.h"
#include "game/frame/audio/main_room_toys_sounds.h"
#include "game/frame/audio/sound_controller.h"

namespace {
constexpr const char* SLIDE_DOWN = "toy_slide_slideDown";
}

void ToySlide::Init() {
  ToyBase::Init();
  toySnapInitialLocalPosition = toySnapPivot->LocalPosition();
  toySnapInitialLocalRotation = toySnapPivot->LocalRotation();
}

void ToySlide::ResetPivot() {
  toySnapPivot->SetLocalPosition(toySnapInitialLocalPosition);
  toySnapPivot->SetLocalRotation(toySnapInitialLocalRotation);
}

void ToySlide::BeginEquip(AnimalBehaviour* creature) {
  timer = 0;
  ResetPivot();
  ToyBase::BeginEquip(creature);
}

void ToySlide::EndEquip() {
  ToyBase::EndEquip();
  animal->PlayAnimation(animal->Animations().slide, true);
  ShowOwnFace();
  animator->Play(SLIDE_DOWN);
  const SoundOptions here{.volume = 0.7f, .spatial = true, .x = Position().x};
  SoundController::PlayMainRoomToySound(MainRoomToysSounds::SlideDown, here);
  SoundController::PlayAnimalSound(AnimalSounds::AnimalHappy, here);
}

void ToySlide::EquipedUpdate() {
  timer += Clock::DeltaTime();
  if (!animal) return BeginRemove();
  KeepOnSeat(*animal, *toySnapPosition);
  if (timer >= slideFor) BeginRemove();
}

void ToySlide::BeginRemove() {
  if (state != ToyState::Equipped) return ToyBase::BeginRemove();        // swiped out of the air: it would land behind the slide
  // A seated rider is let go at once by EndRemove, without the base BeginRemove, so it goes on
  // from where the seat has brought it; idle replaces the sliding pose.
  if (movedAnimal) movedAnimal->animController->PlayAnimation(movedAnimal->Animations().idle, true);
  EndRemove();
}

REGISTER_COMPONENT(ToySlide)
