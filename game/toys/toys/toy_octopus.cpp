/*
 * Keeps a rider bouncing through a loop of tweens: BeginJumping waits for the landing and calls
 * JumpUp, whose end calls JumpDown, whose end calls JumpUp again. The octopus's own animations are
 * timed to squash just before each landing. Nothing in the loop ends it while there is a rider, so
 * every way out first goes through StopJumping.
 */
#include "game/toys/toys/toy_octopus.h"
#include "engine/base/random.h"
#include "engine/scene/authored.h"
#include "engine/scene/tween.h"
#include "game/creatures/adult/animal_behaviour.h"
#include "game/frame/audio/second_room_toys_sounds.h"
#include "game/frame/audio/sound_controller.h"

namespace {

// Seconds.
constexpr Vec2 IDLE_ANIM_PAUSE{4, 8};
constexpr float JUMP_DELAY_WHEN_MANUALLY_EQUIPED = 0.575f, JUMP_DELAY_WHEN_AUTO_EQUIPED = 0.85f;
constexpr float STRAIGHTEN_TIME = 0.7f;        // share of the jump in
constexpr float SQUASH_TIME = 0.125f;          // from its squash to the landing
constexpr float HALF_BOUNCE = 0.4f;
constexpr float LONGER_BY_TAP = 2.8f;
constexpr float NEAR_SEAT = 0.5f;              // units: it pushes off once more
constexpr int BUBBLES = 5;
constexpr int ARMS = 1;                        // the track on which they sway, whatever the head does

/// The first cry belongs to the somersault, the others to all else.
SoundAsset HappyCry(bool isSomersault) {
  const std::vector<std::string> cries = TableAsset<SoundTable>("sounds/clips")->groups.at("animal").at("AnimalHappy");
  return SoundAsset(cries[isSomersault ? 0 : Random::Range(1, int(cries.size()))]);
}

}  // namespace

void ToyOctopus::Play(const char* animation) const {
  octopus->Animations().Set(0, animation, false);
  // Track 0 falls back to resting after each single movement, while the arms sway on undisturbed
  // on their own track.
  octopus->Animations().Queue(0, "rest", true);
}

void ToyOctopus::Init() {
  ToyBase::Init();
  octopus->Animations().Set(ARMS, "sway", true);
  Play("idle");
  StartRoutine(HandleIdleAnims());
}

Routine ToyOctopus::HandleIdleAnims() {
  while (true) {
    co_await Seconds(Random::Range(IDLE_ANIM_PAUSE.x, IDLE_ANIM_PAUSE.y));
    // The routine runs on during rides and merely skips its turn, so it needs no restart
    // afterwards.
    if (state == ToyState::Empty) Play("idle");
  }
}

void ToyOctopus::OnTouch(const PelTouchPtr& touch) {
  ToyBase::OnTouch(touch);
  playSpecialAnim = true;
  if (animal) PlaySound();
  // A tap takes 2.8 seconds off the time already ridden, but not below zero: 5 becomes 2.2, and 1
  // becomes 0. Tapping can thus never leave more than a full timeInToy to go.
  equipedTimer = std::clamp(equipedTimer - LONGER_BY_TAP, 0.0f, timeInToy);
}

void ToyOctopus::Nudge() {
  Play("idle");
  PlaySound();
}

void ToyOctopus::PlaySound() const {
  SoundController::PlaySecondRoomToySound(SecondRoomToysSounds::OctopusJump, {.spatial = true, .x = Position().x, .pitch = Random::Range(1.0f, 1.15f)});
}

// ---- The ride ----

void ToyOctopus::BeginEquip(AnimalBehaviour* creature) {
  ToyBase::BeginEquip(creature);
  animalJumpAnim = Random::Chance(0.5f) ? creature->Animations().jump : creature->Animations().playIdle;
  // The squash starts after this delay and lasts 0.125 seconds, so the first throw comes after 0.7
  // seconds at the earliest when placed by hand and 0.975 otherwise. If the creature is still in
  // the air by then, BeginJumping waits for it.
  jumpStartRoutine = StartRoutine(BeginJumping(equipType == EquipType::Auto ? JUMP_DELAY_WHEN_AUTO_EQUIPED : JUMP_DELAY_WHEN_MANUALLY_EQUIPED));
}

/// It lands upright: the head gives way, not its knees.
void ToyOctopus::UpdateInAir() {
  // The track doubles as a flag: once it is set, the idle is not started again in each following
  // frame.
  if (!animationTrack && jumpTime >= STRAIGHTEN_TIME) animationTrack = movedAnimal->PlayAnimation(movedAnimal->Animations().idle, false);
  ToyBase::UpdateInAir();
}

void ToyOctopus::EndEquip() {
  ToyBase::EndEquip();
  SetUsualPace();
}

Routine ToyOctopus::BeginJumping(float delay) {
  co_await Seconds(delay);
  Play("jumpOn");
  co_await Seconds(SQUASH_TIME);
  while (state == ToyState::Equipping) co_await NextFrame();
  JumpUp();
}

void ToyOctopus::JumpUp() {
  if (!animal) return;
  const AnimalAnimationsData& a = animal->Animations();
  ShowOwnFace();
  // Uses the tap up, so one special jump follows however often the octopus was tapped meanwhile.
  if (std::exchange(playSpecialAnim, false)) {
    const bool isSomersault = Random::Chance(0.5f);
    animal->PlayAnimation(isSomersault ? a.tunnelJump : a.youWon, false);
    SoundController::PlayAudioClip(HappyCry(isSomersault), {.spatial = true, .x = Position().x});
  } else {
    animal->PlayAnimation(animalJumpAnim, true);
  }
  // Slowing towards the top here and speeding up in JumpDown looks like gravity; a full bounce
  // takes 0.8 seconds.
  Tweens::MoveY(animal->Object(), toySnapPosition->Position().y + bounceHeight, HALF_BOUNCE).SetEase(Ease::OutSine).OnComplete([this] { JumpDown(); });
  Play("jumpOff");
  if (bubbles) bubbles->Emit(BUBBLES);
  PlaySound();
}

void ToyOctopus::JumpDown() {
  if (!animal) return;
  Tweens::MoveY(animal->Object(), toySnapPosition->Position().y, HALF_BOUNCE).SetEase(Ease::InSine).OnComplete([this] { JumpUp(); });
  // The fall takes 0.4 seconds, so the squash begins after 0.275 and is done as the rider lands.
  // No rest is queued, because JumpUp plays the next movement at once.
  CallLater(HALF_BOUNCE - SQUASH_TIME, [this] { octopus->Animations().Set(0, "jumpOn", false); });
}

// ---- Out ----

void ToyOctopus::StopJumping() {
  // All three must go: the routine or the tween would call JumpUp again, and a waiting call would
  // squash the head under nobody.
  jumpStartRoutine.Stop();
  CancelCalls();
  if (animal) Tweens::Cancel(animal->Object());
}

void ToyOctopus::BeginRemove() {
  // Comes before the base's part because it finds the rider, and with it the tween, through
  // animal.
  StopJumping();
  ToyBase::BeginRemove();
  if (!movedAnimal) return;
  squatTimer = SQUAT_TIME;                     // it is in the air already
  octopus->Animations().Set(0, "jumpOff", false);
  octopus->Animations().Queue(0, "idle", false);
  octopus->Animations().Queue(0, "rest", true);
  // At 0.3 units above the seat it pushes off audibly; at 1.2 it is already flying and leaves
  // without a sound.
  if (movedAnimal->Position().y - toySnapPosition->Position().y < NEAR_SEAT) PlaySound();
}

void ToyOctopus::EndRemove() {
  ToyBase::EndRemove();
  // The next rider starts with a full ride and without a special jump left over from this one.
  equipedTimer = 0;
  playSpecialAnim = false;
}

void ToyOctopus::TryForceRemove() {
  // This way skips BeginRemove, so the bouncing has to be stopped here.
  StopJumping();
  Play("idle");
  EndRemove();
}

REGISTER_COMPONENT(ToyOctopus)
