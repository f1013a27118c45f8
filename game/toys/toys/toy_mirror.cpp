/*
 * Plays idle light shows on an empty mirror and, once a creature sits, leads the game to the
 * make-up scene with it. BeginEquip swaps the idles for the seated lights, EndEquip notes the
 * creature and changes the scene, and FrameStep keeps touch blocking and the idle routine in step
 * with the state.
 */
#include "game/toys/toys/toy_mirror.h"
#include "engine/base/random.h"
#include "engine/scene/authored.h"
#include "game/creatures/adult/animal_behaviour.h"
#include "game/creatures/roster/animals_manager.h"
#include "game/frame/input/input_manager.h"
#include "game/frame/progress/temp_data_manager.h"
#include "game/frame/scenes/room.h"

namespace {
enum MirrorTrackType { Normal, Sit, Lights };
}

Routine ToyMirror::PlayToyIdles() {
  while (true) {
    // Each round blinks twice and then leaves the lights off until the chosen idle has run its
    // length.
    AnimationState& animations = mirror->Animations();
    const TrackEntry idle = animations.Set(Normal, Random::Chance(0.5f) ? "idle01" : "idle02", false);
    const char* blink = Random::Chance(0.5f) ? "lightsBlink01" : "lightsBlink02";
    animations.Set(Lights, blink, false);
    animations.Queue(Lights, blink, false);
    animations.Queue(Lights, "lightsOff", true);
    co_await Seconds(idle.Duration());
  }
}

void ToyMirror::OnTouch(const PelTouchPtr& touch) {
  if (state == ToyState::Empty) ToyBase::OnTouch(touch);
}

/// While a creature is on its way into another scene, nothing else begins.
void ToyMirror::BlockTouches(bool block) {
  // FrameStep calls this each frame; passing on changes alone keeps it from overruling others who
  // set the same switch.
  if (blocksTouches == block) return;
  blocksTouches = block;
  if (InputManager::instance) InputManager::instance->SetCanInteract(!block);
}

void ToyMirror::BeginEquip(AnimalBehaviour* creature) {
  // Left running, the routine would soon put its blinking over the seated lights.
  idleAnimationRoutine.Stop();
  mirror->Animations().Set(Lights, "lightsSit", true);
  ToyBase::BeginEquip(creature);
}

void ToyMirror::JumpEnded() { mirror->Animations().Set(Sit, "sit", false); }

void ToyMirror::EndEquip() {
  ToyBase::EndEquip();
  animal->PlayAnimation(animal->Animations().sit, true);
  mirror->Animations().Set(Normal, "sitIdle", true);
  const AnimalTypes type = animal->AnimalType();
  // Noted before ToScene, so that the choice is in place when the change of scene begins.
  TempDataManager::Instance().SelectedAnimalForActivity = type;
  if (Roster()) Roster()->SetAnimalToKeepLoaded(type);
  if (Room::current) Room::current->ToScene(Scenes::MakeUp);
}

/// The creature may be taken away before it sits.
void ToyMirror::FrameStep() {
  ToyBase::FrameStep();
  BlockTouches(state == ToyState::Equipping);
  if (state == ToyState::Empty && !idleAnimationRoutine.IsRunning()) idleAnimationRoutine = StartRoutine(PlayToyIdles());
}

void ToyMirror::Disabled() {
  ToyBase::Disabled();
  BlockTouches(false);
}

REGISTER_COMPONENT(ToyMirror)
