#include "game/toys/toys/toy_drums.h"
#include "engine/scene/authored.h"
#include "game/creatures/adult/animal_behaviour.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/motion/squash.h"

namespace {
constexpr float GIVES = 0.16f;                 // share of a drum's height
constexpr float SWING_TIME = 1.6f;             // seconds
constexpr Vec3 BEFORE{0, 0.2f, -0.5f};
constexpr float OUTWARDS = 28;                 // degrees for each unit from the middle: the notes keep clear of the drummer
}  // namespace

void InstrumentNote::OnTouch(const PelTouchPtr&) { Play(); }

void InstrumentNote::Play() {
  SoundController::PlayAudioClip(clipNote, {.spatial = true, .x = Position().x, .pitch = 1});
  if (notes) notes.Instantiate(nullptr, Position() + BEFORE)->SetAngle(-Object()->LocalPosition().x * OUTWARDS);
  if (drums) drums->Answer(stroke);
  if (!picture) return;
  if (swings != 0) Wiggle(picture.Get(), swings, SWING_TIME);
  else Squash(picture.Get(), GIVES);
}

void ToyDrums::OnTouch(const PelTouchPtr& touch) {
  ToyBase::OnTouch(touch);
  Answer(twirl);                               // a drum below the finger asks for its own stroke right after this
}

void ToyDrums::Answer(const SpineAni& movement) {
  if (state != ToyState::Equipped || !animal) return;
  equipedTimer = 0;
  animal->PlayAnimation(movement, false);
  animal->QueueAnimation(bob, true);
}

void ToyDrums::EndEquip() {
  ToyBase::EndEquip();
  SetUsualPace();
  ShowOwnFace();
  animal->PlayAnimation(bob, true);
}

REGISTER_COMPONENT(InstrumentNote, ToyDrums)
