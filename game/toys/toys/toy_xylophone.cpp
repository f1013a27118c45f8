#include "game/toys/toys/toy_xylophone.h"
#include "engine/scene/authored.h"
#include "engine/scene/clock.h"
#include "engine/skeleton/bone_follower.h"
#include "game/creatures/adult/animal_behaviour.h"
#include "game/frame/audio/music_controller.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/motion/squash.h"
#include "game/frame/scenes/room.h"

namespace {
constexpr float GIVES = 0.16f;                 // share of a drum's height
constexpr float SWING_TIME = 1.6f;             // seconds
constexpr Vec3 BEFORE{0, 0, -0.5f};
constexpr float OUTWARDS = 80, FARTHEST_OUT = 42;          // degrees for each unit from the player, and at most: notes keep clear of it
constexpr float STEP_TIME = 0.05f;             // seconds, from one bar to the next
constexpr double NOD = 2;                      // beats
constexpr double EARLY = 0.1;                  // beats: its arm moves, then it sounds
constexpr float PAUSE = 1.5f;                  // seconds after a touch, in which it counts as played by the player
constexpr float SOFTLY = 0.5f;                 // share of a note's volume, when it goes along
}  // namespace

void InstrumentNote::OnTouch(const PelTouchPtr&) {
  Room::ShowPoof(Position() + BEFORE);
  Play();
}

void InstrumentNote::Play(float volume, float delay) {
  SoundController::PlayAudioClip(clipNote, {.volume = volume, .spatial = true, .x = Position().x, .delay = delay, .pitch = 1});
  const float aside = (playerX - Object()->LocalPosition().x) * OUTWARDS;
  if (notes) notes.Instantiate(nullptr, Position() + BEFORE)->SetAngle(std::clamp(aside, -FARTHEST_OUT, FARTHEST_OUT));
  if (instrument) instrument->Perform(stroke, playerX);
  if (!picture) return;
  if (swings != 0) Wiggle(picture.Get(), swings, SWING_TIME);
  else Squash(picture.Get(), GIVES);
}

void ToyXylophone::OnTouch(const PelTouchPtr& touch) {
  ToyBase::OnTouch(touch);
  soloist = this;
  equipedTimer = 0;
  Perform(twirl, playerX);                     // a note below the finger asks for its own stroke right after this
}

void ToyXylophone::Perform(const SpineAni& movement, float x) {
  if (state != ToyState::Equipped || !animal) return;
  playerX = x;
  animal->PlayAnimation(movement, false);
  bobbing = animal->QueueAnimation(bob, true);
}

void ToyXylophone::EndEquip() {
  ToyBase::EndEquip();
  SetUsualPace();
  ShowOwnFace();
  bobbing = animal->PlayAnimation(bob, true);
  HoldMallets(true);
}

void ToyXylophone::EquipedUpdate() {
  const double beat = MusicController::Beat();
  if (bobbing.IsCurrent()) bobbing.SetTrackTime(float(std::fmod(beat, NOD) / NOD) * bobbing.Duration());
  GoAlong(beat);
  ToyBase::EquipedUpdate();
}

/// With a friend whom the player lets play another one: both stay until that has been enough.
void ToyXylophone::GoAlong(double beat) {
  const int next = int((beat + EARLY) * 2);
  if (next == std::exchange(halfBeat, next) || !soloist || soloist == this || soloist->state != ToyState::Equipped) return;
  equipedTimer = std::min(equipedTimer, soloist->equipedTimer);
  if (accompaniment.empty() || soloist->inactivityTimer > PAUSE || inactivityTimer < PAUSE) return;
  if (InstrumentNote* note = accompaniment[size_t(next) % accompaniment.size()].Get())
    note->Play(SOFTLY, std::max(float(next / 2.0 - beat) / MainGameMusic::BEATS_A_SECOND, 0.0f));
}

void ToyXylophone::CarryRider() {
  Vec3 seat = toySnapPosition->LocalPosition();
  seat.x = SmoothDamp(seat.x, playerX, stepVelocity, STEP_TIME, Clock::DeltaTime());
  toySnapPosition->SetLocalPosition(seat);
  ToyBase::CarryRider();
}

void ToyXylophone::BeginRemove() {
  HoldMallets(false);
  ToyBase::BeginRemove();
}

void ToyXylophone::EndRemove() {
  HoldMallets(false);
  playerX = stepVelocity = 0;
  Vec3 seat = toySnapPosition->LocalPosition();
  toySnapPosition->SetLocalPosition({0, seat.y, seat.z});
  ToyBase::EndRemove();
}

void ToyXylophone::HoldMallets(bool isHolding) {
  for (const Ref<BoneFollower>& mallet : mallets) {
    if (isHolding) mallet->skeleton = animal->skeletonAnimation;
    mallet->Object()->SetActive(isHolding);
  }
}

REGISTER_COMPONENT(InstrumentNote, ToyXylophone)
