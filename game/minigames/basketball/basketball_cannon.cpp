/*
 * Carries one creature from its leap into the seat through aiming to the shot. BeginEquip() starts
 * the leap, FrameStep() runs the step that belongs to the state, and EndRemove() empties the
 * cannon for the next creature. While it is equipped, each frame moves the barrel first, then the
 * creature and the dots, because the seat gives both the creature's place and the way of the shot.
 * The throw and the dots share Way() and shootForce, so a change to either moves both.
 */
#include "game/minigames/basketball/basketball_cannon.h"
#include "engine/device/touch.h"
#include "engine/physics/physics.h"
#include "engine/scene/authored.h"
#include "engine/scene/clock.h"
#include "game/frame/audio/main_room_toys_sounds.h"
#include "game/frame/audio/minigame_sounds.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/motion/squash.h"
#include "game/frame/ui/lerp_rotation.h"
#include "game/frame/util/extensions.h"
#include "game/minigames/basketball/basketball_player.h"
#include "game/minigames/basketball/camera_shake.h"

namespace {

constexpr float JUMP_SPEED = 1.5f;             // jumps a second
constexpr float LARGEST_ANGLE = 60;
constexpr float LEAST_ANGLE = 0.5f;
constexpr float RESTING_ANGLE = -50;
constexpr float NOTCH = 6;                     // degrees that the barrel turns from click to click
constexpr float ON_BARREL = 1.3f;              // units around its pivot where a finger means the cannon itself, and no direction
constexpr float SWEEP = 40, SWEEP_TIME = 4;    // degrees; seconds for each way
constexpr Vec3 HINT_FROM{1.6f, 0, -3}, HINT_TO{2.9f, 1.7f, -3};
constexpr float HINT_TIME = 0.9f, HINT_AFTER = 7;     // seconds
constexpr float PRESS_ELSEWHERE = 2.5f;               // seconds by which the hint then comes sooner
constexpr float SHAKE_TIME = 0.35f;
constexpr float RECOIL = 0.3f;                 // share of the barrel's length
constexpr int STEPS_TO_A_DOT = 4;
constexpr size_t HIDDEN_DOTS = 3;              // the first ones, behind the creature
constexpr float DOT_SIZE = 0.7f, SWELL = 0.45f;       // every few of them swell, one after the other: that is the way
constexpr float WAVE = 6, WAVE_SPEED = 1.3f;          // dots from one to the next; waves a second
constexpr float DOTS_FROM = 0.6f, DOTS_Z = -2, SHOT_Z = -10;

}  // namespace

void BasketballCannon::BeginEquip(BasketballPlayer* creature) {
  animal = creature;
  animal->SetCannonMode();
  animal->shadow->SetActive(false);
  startPos = animal->Position();
  jumpTime = smoothAngleVelocity = 0;
  state = State::Equipping;
}

void BasketballCannon::FrameStep() {
  if (state == State::Equipping) Equiping();
  else if (state == State::Equipped) EquipedUpdate();
}

void BasketballCannon::Equiping() {
  // At 1.5 jumps a second the leap lasts about 0.67 seconds. The parabola gets 1 at most, so a
  // late frame can't carry the creature past the seat.
  jumpTime += Clock::DeltaTime() * JUMP_SPEED;
  animal->SetPosition(MathHelper::Parabola(startPos, toySnapPosition->Position(), jumpHeight, std::min(jumpTime, 1.0f)));
  const float angle = animal->Object()->Angle();
  animal->Object()->SetAngle(SmoothDampAngle(angle, toySnapPosition->Angle(), smoothAngleVelocity, smoothTime, Clock::DeltaTime()));
  if (jumpTime >= 1) EndEquip();
}

void BasketballCannon::EndEquip() {
  animal->Play("idle");
  // The state comes first, since ShowHint() does nothing outside Equipped. PutOnSeat() also
  // completes a turn that the damping hasn't finished.
  state = State::Equipped;
  lerpTimer = rotationVelocity = restTime = 0;
  PutOnSeat();
  DrawTajectory();
  trajectoryObj->SetActive(true);
  if (!hasAimed) ShowHint();
}

void BasketballCannon::PutOnSeat() {
  animal->SetPosition(toySnapPosition->Position());
  animal->Object()->SetRotation(toySnapPosition->Rotation());
}

void BasketballCannon::ShowHint() {
  // EquipedUpdate() calls this each frame once the rest is long enough, so an active hint is left
  // alone, or its tween would start anew.
  if (!hint || hint->IsActive() || state != State::Equipped) return;
  hint->SetActive(true);
  hint->SetLocalPosition(HINT_FROM);
  if (hasShot) Tweens::MoveLocal(hint.Get(), HINT_TO, HINT_TIME).SetEase(Ease::InOutSine).SetThereAndBack();
}

void BasketballCannon::HideHint() {
  if (!hint) return;
  Tweens::Cancel(hint.Get());
  hint->SetActive(false);
}

// ---- Aiming ----

/// The finger that aims also fires, whatever other ones do on the cannon.
void BasketballCannon::OnTouch(const PelTouchPtr& touch) {
  if (state == State::Equipped && currentGameState == BasketballGameState::Gameplay && !activeTouch) Touchable::OnTouch(touch);
}

void BasketballCannon::EquipedUpdate() {
  if (activeTouch && activeTouch->HasEnded()) {
    OnTouchEnd();
    // Nothing below may run after the shot: animal is null by then, and PutOnSeat() would reach
    // through it.
    return EndRemove();
  }
  // Two presses beside the cannon count 5 seconds, so the hint comes after 2 seconds of rest
  // instead of 7.
  restTime = activeTouch ? 0 : restTime + Clock::DeltaTime() + (Touches::WentDown() ? PRESS_ELSEWHERE : 0);
  if (restTime > HINT_AFTER) ShowHint();
  if (controlType == ControllType::UserButtonClick) Sweep();
  else if (activeTouch) Aim();
  PutOnSeat();
  DrawTajectory();
}

void BasketballCannon::Sweep() {
  // With startRotation 50 the barrel goes from -50 to -10 and back in 8 seconds: after 2 seconds
  // it stands at 0.5 * 40 - 50 = -30.
  lerpTimer = Repeat(lerpTimer + Clock::DeltaTime(), 2 * SWEEP_TIME);
  pivotRotTransform->SetLocalAngle(PingPong(lerpTimer / SWEEP_TIME, 1) * SWEEP - startRotation);
}

/// The barrel follows the finger. One that rests on the barrel leaves it as it stands, so that a tap is a shot, too.
void BasketballCannon::Aim() {
  const Vec2 way = activeTouch->pos.XY() - pivotRotTransform->Position().XY();
  if (way.Length() < ON_BARREL * Object()->Scale().x) return;
  hasAimed = true;
  // 0 is straight up and the left side is positive: a finger 3 to the right of the pivot and 3
  // above it gives atan2(-3, 3), that is -45.
  const float wanted = std::atan2(-way.x, way.y) * RAD_TO_DEG;
  const float angle = SmoothDampAngle(pivotRotTransform->LocalAngle(), wanted, rotationVelocity, smoothTime, Clock::DeltaTime());
  // Notches are cut towards 0: from -11 to -13 degrees the number goes from -1 to -2 and clicks,
  // while from -5 to 5 it stays 0.
  const int notch = int(pivotRotTransform->LocalAngle() / NOTCH);
  pivotRotTransform->SetLocalAngle(std::clamp(DeltaAngle(0, angle), -LARGEST_ANGLE, LARGEST_ANGLE));
  if (int(pivotRotTransform->LocalAngle() / NOTCH) != notch)
    SoundController::PlaySpatialOnce(MinigameSounds::CannonTurns, {.x = Position().x});        // turned fast, they would pile up
}

void BasketballCannon::DrawTajectory() {
  constexpr float STEP = Clock::PHYSICS_STEP_TIME;
  const Vec3 way = Way();
  Vec3 velocity = way * shootForce;
  Vec3 at = toySnapPosition->Position() + way * DOTS_FROM * Object()->Scale().x;
  const std::vector<SceneObject*>& dots = trajectoryObj->Children();
  for (size_t dot = 0; dot < dots.size(); ++dot) {
    dots[dot]->SetPosition({at.x, at.y, DOTS_Z});
    dots[dot]->SetActive(dot >= HIDDEN_DOTS);
    // The wave runs outwards at 6 * 1.3 = 7.8 dots a second. The negative half of the sine is
    // dropped, so a dot swells from 0.7 to about 1.015 and doesn't shrink below its size.
    const float swelling = std::sin(2 * PI * (float(dot) / WAVE - float(Clock::Time()) * WAVE_SPEED));
    dots[dot]->SetLocalScale(DOT_SIZE * (1 + SWELL * std::max(swelling, 0.0f)));
    // Place first, then speed, in physics steps. Hidden dots are stepped through as well, or the
    // visible ones would start too near.
    for (int step = 0; step < STEPS_TO_A_DOT; ++step) {
      at += velocity * STEP;
      velocity.y += Physics::GRAVITY * STEP;
    }
  }
}

// ---- The shot ----

void BasketballCannon::EndRemove() {
  if (shootFx) shootFx.Instantiate(toySnapPosition.Get(), toySnapPosition->Position());
  if (pivotRotTransform->LocalAngle() == 0) pivotRotTransform->SetLocalAngle(LEAST_ANGLE);
  // An angle such as 310 becomes -50 here, so the swing back to rest takes the short way.
  const float angle = DeltaAngle(0, pivotRotTransform->LocalAngle());
  // Both are taken before Squash() and the swing back move the barrel.
  const Vec3 seat = toySnapPosition->Position(), velocity = Way() * shootForce;
  state = State::Empty;
  trajectoryObj->SetActive(false);
  hasShot = true;
  HideHint();
  // animal is emptied before the throw, so the cannon holds nobody while ShootFromCannon() runs.
  std::exchange(animal, nullptr)->ShootFromCannon(velocity);
  Squash(toySnapPosition->Parent(), RECOIL);
  lerp->StartCustomlerp({0, 0, angle}, {0, 0, RESTING_ANGLE}, 0);
  cameraShake->shakeDuration = SHAKE_TIME;
  SoundController::PlayMainRoomToySound(MainRoomToysSounds::CannonShoot);
  if (cannonShotFX) cannonShotFX.Instantiate(nullptr, {seat.x, seat.y, SHOT_Z});
}

REGISTER_COMPONENT(BasketballCannon)
