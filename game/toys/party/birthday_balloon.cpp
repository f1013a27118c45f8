/*
 * Takes a balloon from its rise to its pop as a chain of tweens, in which the end of one way
 * starts the next. After the rise it floats, sinks or flies off at random; floating leads to one
 * of the other two, sinking to bouncing on the floor, and both bouncing and flying off end in
 * Explode. The ids of the current move and turn are kept so that CancelMoves can break the chain
 * when the balloon pops or is switched off; otherwise a completed tween would send it on its way
 * again.
 */
#include "game/toys/party/birthday_balloon.h"
#include "engine/base/random.h"
#include "engine/scene/authored.h"
#include "engine/scene/tween.h"
#include "game/frame/scenes/room.h"
#include "game/toys/party/celebration_sounds_controller.h"

namespace {

constexpr Vec2 RISE_TIME{1, 2.5f};             // seconds, as all times here
constexpr float IDLE_MOVE_DURATION = 7;        // of sinking, and of flying away
constexpr Vec2 LAP_TIME{8, 27};                // of floating and of bouncing
constexpr int FLOAT_TWEEN_LOOP_MAX = 10;       // fewer laps than that
constexpr float RANDOM_ROTATION_Z = 6;         // degrees
constexpr float GROUND_ROTATION = 48;
constexpr float RANDOM_X_POSITION = 3;         // units to either side
constexpr float MAX_Y_POSITION = 10;
constexpr Vec2 GROUND_DEPTH{-1.2f, -0.55f};
constexpr Vec2 STRING_LENGTH{0.7f, 1};         // share of the drawn one
constexpr float STRING_TOP = 0.95f;

float AnyOf(Vec2 range) { return Random::Range(range.x, range.y); }
float Either(float most) { return Random::Range(-most, most); }

// Cubic curve from start (t = 0) to end (t = 1), pulled towards the controls without touching them
// as a rule. Halfway the weights are 1/8, 3/8, 3/8, 1/8: with both ends at y = 0 and both controls
// at -0.4, y is -0.3.
Vec3 Bezier(const Vec3& start, const Vec3& control1, const Vec3& control2, const Vec3& end, float t) {
  const float u = 1 - t;
  return start * (u * u * u) + control1 * (3 * u * u * t) + control2 * (3 * u * t * t) + end * (t * t * t);
}

}  // namespace

void BirthdayBalloon::Created() {
  // Has to be read before Enabled moves the balloon to the middle of its anchor, from where it
  // spreads out to this place.
  initialPosition = Object()->LocalPosition();
  stringY = stringRenderer->Object()->LocalPosition().y;
}

void BirthdayBalloon::Enabled() {
  Object()->SetLocalPosition({});
  Object()->SetLocalAngle(0);
  SetVisible(true);
  moveTweenId = Tweens::MoveLocal(Object(), initialPosition, AnyOf(RISE_TIME))
                    .SetEase(Ease::OutSine)
                    .OnComplete([this] { PickRandomState({BalloonState::FloatingInAir, BalloonState::FlyingOut, BalloonState::Dropping}); })
                    .Id();
  // Follows SetVisible, which switches every string on. True means hidden, so about half of the
  // balloons go without one.
  ShowString(Random::Chance(0.5f));
}

void BirthdayBalloon::Disabled() {
  // The offset holds for one party only; the manager sets it anew when the next one needs it.
  groundOffsetY = 0;
  CancelMoves();
  Object()->SetLocalPosition(initialPosition);
}

void BirthdayBalloon::SetVisible(bool visible) {
  balloonRenderer->SetEnabled(visible);
  stringRenderer->SetEnabled(visible);
  circleCollider->SetEnabled(visible);
}

void BirthdayBalloon::ShowString(bool isHidden) {
  stringRenderer->SetEnabled(!isHidden);
  if (isHidden) return;
  const float length = AnyOf(STRING_LENGTH);
  SceneObject* string = stringRenderer->Object();
  string->SetLocalScale({length, length, 1});
  // Shifts the string against its scale, so that the point one unit up in its own space stays at
  // stringY + 0.95: a length of 0.7 puts it 0.25 above the authored height, a length of 1 puts it
  // 0.05 below.
  string->SetLocalPosition({0, stringY + STRING_TOP - length, string->LocalPosition().z});
  stringRenderer->flipX = Random::Chance(0.5f);
}

// ---- Ways ----

void BirthdayBalloon::CancelMoves() {
  Tweens::Cancel(moveTweenId);
  Tweens::Cancel(rotateTweenId);
}

// The upper end of the range is exclusive, so the index stays within the list, which must not be
// empty.
void BirthdayBalloon::PickRandomState(std::initializer_list<BalloonState> states) { ChangeState(states.begin()[Random::Range(0, int(states.size()))]); }

void BirthdayBalloon::ChangeState(BalloonState state) {
  // Also stops a turn that is still going on from the last way.
  CancelMoves();
  switch (state) {
    case BalloonState::Idle: break;
    case BalloonState::FloatingInAir: FloatInAir(); break;
    case BalloonState::Dropping: Drop(); break;
    case BalloonState::FlyingOut: FlyOut(); break;
    case BalloonState::Exploding: Explode(); break;
  }
}

void BirthdayBalloon::FloatInAir() {
  const float z = initialPosition.z, seconds = AnyOf(LAP_TIME);
  // These are places within the cluster, near its middle, and not distances from the balloon's own
  // place. The loop leads from that place towards them and back, so laps join without a jump.
  const Vec3 control1(Random::Range(0.0f, 0.6f), Random::Range(-0.95f, 0.45f) + groundOffsetY, z);
  const Vec3 control2(Random::Range(-0.15f, 0.23f), Random::Range(-1.0f, 0.0f) + groundOffsetY, z);
  rotateTweenId = Tweens::RotateAround(Object(), {0, 0, 1}, Either(RANDOM_ROTATION_Z), seconds).SetThereAndBack().Id();
  moveTweenId = Tweens::Value(Object(), 0, 1, seconds, [=, this](float t) {
                  Object()->SetLocalPosition(Bezier(initialPosition, control1, control2, initialPosition, t));
                }).SetRepeat(Random::Range(1, FLOAT_TWEEN_LOOP_MAX)).OnComplete([this] { PickRandomState({BalloonState::Dropping, BalloonState::FlyingOut}); }).Id();
}

void BirthdayBalloon::Drop() {
  ShowString(true);
  // The ground offset goes into the depth from which Room::OnFloor finds the landing place.
  const float z = AnyOf(GROUND_DEPTH) + Room::GetYFromZ(groundOffsetY);
  rotateTweenId = Tweens::RotateAround(Object(), {0, 0, 1}, Either(GROUND_ROTATION), IDLE_MOVE_DURATION).Id();
  moveTweenId = Tweens::Move(Object(), Room::OnFloor(Position().x + Either(RANDOM_X_POSITION), z), IDLE_MOVE_DURATION)
                    .OnComplete([this] { DropOnGround(); }).Id();
}

void BirthdayBalloon::DropOnGround() {
  const Vec3 ground = Position();
  // In world units, unlike the floating. Both controls lie at least 0.09 above the landing place,
  // where each lap begins and ends.
  const Vec3 control1 = ground + Vec3(Random::Range(0.0f, 0.8f), Random::Range(0.09f, 0.84f), 0);
  const Vec3 control2 = ground + Vec3(Random::Range(-0.9f, 1.4f), Random::Range(0.16f, 1.3f), 0);
  moveTweenId = Tweens::Path(Object(), {ground, control1, control2, ground}, AnyOf(LAP_TIME))
                    .SetRepeat(Random::Range(1, FLOAT_TWEEN_LOOP_MAX)).OnComplete([this] { Explode(); }).Id();
}

void BirthdayBalloon::FlyOut() {
  const Vec3 position = Position();
  moveTweenId = Tweens::Move(Object(), {position.x + Either(RANDOM_X_POSITION), MAX_Y_POSITION, position.z}, IDLE_MOVE_DURATION)
                    .OnComplete([this] { Explode(); }).Id();
}

// ---- The end ----

void BirthdayBalloon::TriggerEntered(Collider* other) {
  if (other->Tag() == "Animal") Explode();
}

void BirthdayBalloon::Explode() {
  if (!circleCollider->IsActiveAndEnabled()) return;     // nobody sees it, or it has popped already
  CancelMoves();
  // Switching the collider off also marks the balloon as popped for the test above, until Enabled
  // switches it on again. The object stays active, so that the confetti can play.
  SetVisible(false);
  confettiEffect->Play();
  if (soundController) soundController->PlaySound(CelebrationSounds::BalloonPop, Position().x, 0, true);
}

REGISTER_COMPONENT(BirthdayBalloon)
