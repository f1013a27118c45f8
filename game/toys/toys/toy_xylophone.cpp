/*
 * Lets the player beat notes and has the rider play along. InstrumentNote::Play sounds the clip,
 * throws up a note and passes its stroke and standing place to ToyXylophone::Perform. That plays
 * the stroke and stores the place; CarryRider then slides the seat towards it, frame by frame.
 * Between strokes a queued bob runs in time with the music.
 */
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
}  // namespace

void InstrumentNote::OnTouch(const PelTouchPtr&) {
  Room::ShowPoof(Position() + BEFORE);
  Play();
}

void InstrumentNote::Play() {
  SoundController::PlayAudioClip(clipNote, {.spatial = true, .x = Position().x, .pitch = 1});
  // A bar 0.5 units to the right of the player gives -40 degrees; one at 1 unit would give -80 and
  // is held at -42.
  const float aside = (playerX - Object()->LocalPosition().x) * OUTWARDS;
  if (notes) notes.Instantiate(nullptr, Position() + BEFORE)->SetAngle(std::clamp(aside, -FARTHEST_OUT, FARTHEST_OUT));
  if (instrument) instrument->Perform(stroke, playerX);
  if (!picture) return;
  if (swings != 0) Wiggle(picture.Get(), swings, SWING_TIME);
  else Squash(picture.Get(), GIVES);
}

void ToyXylophone::OnTouch(const PelTouchPtr& touch) {
  ToyBase::OnTouch(touch);
  equipedTimer = 0;
  Perform(twirl, playerX);                     // a note below the finger asks for its own stroke right after this
}

void ToyXylophone::Perform(const SpineAni& movement, float x) {
  if (state != ToyState::Equipped || !animal) return;
  playerX = x;
  animal->PlayAnimation(movement, false);
  // Queued behind the stroke: while that plays, the bob isn't current and EquipedUpdate leaves its
  // time alone.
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
  // One bob spans two beats: at beat 5 the remainder is 1, so the animation stands at half its
  // length.
  if (bobbing.IsCurrent()) bobbing.SetTrackTime(float(std::fmod(MusicController::Beat(), NOD) / NOD) * bobbing.Duration());
  ToyBase::EquipedUpdate();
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
  // Place and seat go back to the middle, or the next rider would start where this one last stood.
  playerX = stepVelocity = 0;
  Vec3 seat = toySnapPosition->LocalPosition();
  toySnapPosition->SetLocalPosition({0, seat.y, seat.z});
  ToyBase::EndRemove();
}

void ToyXylophone::HoldMallets(bool isHolding) {
  for (const Ref<BoneFollower>& mallet : mallets) {
    // Set before the mallet becomes active, so that it follows this rider's bones and not the last
    // one's.
    if (isHolding) mallet->skeleton = animal->skeletonAnimation;
    mallet->Object()->SetActive(isHolding);
  }
}

REGISTER_COMPONENT(InstrumentNote, ToyXylophone)
