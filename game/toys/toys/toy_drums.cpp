#include "game/toys/toys/toy_drums.h"
#include "engine/scene/authored.h"
#include "game/creatures/adult/animal_behaviour.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/motion/squash.h"
#include "game/frame/scenes/room.h"

namespace {
constexpr float GIVES = 0.12f;                 // share of a drum's height
constexpr Vec3 BEFORE{0, 0, -0.5f};
}  // namespace

void InstrumentNote::OnTouch(const PelTouchPtr&) { Play(); }

void InstrumentNote::Play() {
  SoundController::PlayAudioClip(clipNote, {.spatial = true, .x = Position().x, .pitch = 1});
  Room::ShowPoof(Position() + BEFORE);
  if (picture) Squash(picture.Get(), GIVES);
}

void ToyDrums::OnTouch(const PelTouchPtr& touch) {
  ToyBase::OnTouch(touch);
  if (state != ToyState::Equipped || !animal) return;
  equipedTimer = 0;
  if (!playing || playing.IsComplete()) playing = animal->PlayAnimation(animal->Animations().playCenter, false);
}

void ToyDrums::EndEquip() {
  ToyBase::EndEquip();
  playing = {};
}

void ToyDrums::EquipedUpdate() {
  ToyBase::EquipedUpdate();
  if (!animal || state != ToyState::Equipped || !playing || !playing.IsComplete()) return;
  playing = {};
  animal->PlayAnimation(animal->Animations().idle, true);
}

REGISTER_COMPONENT(InstrumentNote, ToyDrums)
