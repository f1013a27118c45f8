#include "game/minigames/basketball/basketball_player.h"
#include "engine/scene/authored.h"
#include "engine/scene/clock.h"
#include "game/frame/audio/animal_sounds.h"
#include "game/frame/audio/main_room_toys_sounds.h"
#include "game/frame/audio/minigame_sounds.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/util/extensions.h"
#include "game/minigames/basketball/basketball_hoop.h"

using enum BasketballAnimalState;

namespace {

constexpr const char *GROUND_NAME = "Ground", *BOARD_NAME = "Board", *RIM_NAME = "Rim", *BASKET_LARGE_NAME = "BasketLarge", *REWARD_NAME = "Reward",
                     *CANNON_NAME = "Cannon";
constexpr float WALK_SPEED = 6;                // units a second
constexpr float GAP = 1.8f;                    // between those who wait off the screen
constexpr float FLIGHT_Z = -0.1f;
constexpr float STAND_UP_TIME = 0.3f;          // seconds
constexpr float STUCK_SPEED = 0.5f, STUCK_TIME = 0.5f;
constexpr Vec3 SHAKE_OFF{-3, 4, 0};
constexpr Vec3 HOP_OFF{2.2f, 3, 0};            // behind the cannon nobody would see it
constexpr float TO_FEET = 0.6f, FLOOR = -1.2f; // local: from its middle; the height at which it lands
constexpr float UPRIGHT = 45, CALM = 8;        // of a tumbler: pull to each degree, and how fast it comes to rest

}  // namespace

// ---- The line ----

void BasketballPlayer::SetEdges(int index, float halfWidth) {
  beginX = -1 - halfWidth - GAP * float(index);
  screenRightX = halfWidth + 2;
  if (state == Removed) PutOffScreen();
}

/// As high as its place in the line: it may just have been in the air.
void BasketballPlayer::PutOffScreen() { SetPosition({beginX, target ? target->Position().y : Position().y, WALK_Z}); }

void BasketballPlayer::InitOffSreenPosition() {
  isClearShot = isRewardTaken = false;
  ResetVelocity();
  PutOffScreen();
  Play("idle");
  state = Ready;
}

void BasketballPlayer::Walk(const Vec3& to) {
  ResetVelocity();
  walkStart = {Position().x, Position().y, WALK_Z};
  walkEnd = to;
  moveTime = std::abs(to.x - walkStart.x) / WALK_SPEED;
  moveTimer = 0;
  skeleton->Animations().Set(0, to.x < walkStart.x ? "walkLeft" : "walkRight", true).SetTimeScale(moveForce / 10);
  skeleton->Animations().Set(1, "neutral", true);
}

bool BasketballPlayer::StepWalk() {
  moveTimer += Clock::DeltaTime();
  const bool isThere = moveTimer >= moveTime;
  SetPosition(isThere ? walkEnd : Lerp(walkStart, walkEnd, moveTimer / moveTime));
  PutShadow(Object()->LocalPosition().y - TO_FEET);
  if (isThere) moveTimer = 0;
  return isThere;
}

/// The farther back it stands on the court, the higher.
void BasketballPlayer::PutShadow(float y) {
  const Vec3 at = shadow->LocalPosition();
  shadow->SetLocalPosition({at.x, y, at.z});
}

void BasketballPlayer::GoToTarget() {
  const Vec3 spot = target->Position();
  Walk({spot.x, spot.y, WALK_Z + spot.z});       // each stands a little behind the one before it
  state = MoveToTarget;
}

void BasketballPlayer::SetReadyState() {
  Play("idle");
  ShowFeeling(playerEmotionAnimations);
  state = Ready;
}

void BasketballPlayer::ShowFeeling(const std::vector<std::string>& feelings) {
  const std::string feeling = GetRandomItemFromList(feelings);
  if (feeling.empty()) return;
  skeleton->Animations().Set(1, feeling, false);
  skeleton->Animations().Queue(1, "neutral", true);
}

void BasketballPlayer::Cheer() {
  if (state == Ready) ShowFeeling(cheerAnimations);
}

/// It stands upright at once; what is seen of it gets up within a moment.
void BasketballPlayer::ResetVelocity() {
  rb->SetVelocity({});
  rb->SetAngularVelocity({});
  rb->isKinematic = true;
  const float leaning = DeltaAngle(0, Object()->Angle());
  Object()->SetRotation({});
  Tweens::Cancel(look.Get());
  look->SetLocalAngle(leaning);
  if (leaning != 0) Tweens::Rotate(look.Get(), 0, STAND_UP_TIME).SetEase(Ease::OutBack);
}

// ---- The throw ----

void BasketballPlayer::SetCannonMode() {
  ResetVelocity();
  Play("inTheAir");
  touchArea->SetEnabled(false);                  // a tap on it is one on the cannon
  SoundController::PlayAnimalSound(AnimalSounds::AnimalJump);
}

void BasketballPlayer::ShootFromCannon(const Vec3& velocity) {
  Play("inTheAir");
  touchArea->SetEnabled(true);
  PutShadow(FLOOR);
  spawnPoofParticles = true;
  isClearShot = false;
  moveTimer = restTimer = 0;
  rb->isKinematic = false;
  rb->SetVelocity(velocity);
  rb->SetAngularVelocity({0, 0, spin});
  trail->Play();
  SoundController::PlayAnimalSound(AnimalSounds::AnimalThrown);
  OnNextAnimalMount.Raise(this);
  state = InAir;
}

void BasketballPlayer::FrameStep() {
  if (state == MoveToTarget && StepWalk()) SetReadyState();
  if (state == MoveOffScreen && StepWalk()) RemovedFromStage();
}

void BasketballPlayer::PhysicsStep() {
  if (IsFlying()) ShakeOffIfStuck();
  if (state == InAir || state == RemoveFromScreen || state == AddToRow) RockUpright();
  if (state == RemoveFromScreen && isAtCannon && IsDown()) rb->SetVelocity(HOP_OFF);
  switch (state) {
    case InAir:
      if (IsDown()) RemoveFromStage();
      break;
    case RemoveFromScreen:
      moveTimer += Clock::DeltaTime();
      if (IsDown() && moveTimer > FALLING_SEQUENCE_DURATION) MoveFromScreen();
      break;
    case AddToRow:
      if (isRewardTaken && IsDown()) IncreaseGameLevel();
      moveTimer += Clock::DeltaTime();
      if (state == AddToRow && !isRewardTaken && moveTimer > FALLING_SEQUENCE_DURATION) GoToTarget();
      break;
    default: break;
  }
}

/// Nobody may come to rest on the basket: the game waits for the landing.
void BasketballPlayer::ShakeOffIfStuck() {
  restTimer = !IsDown() && rb->Velocity().Length() < STUCK_SPEED ? restTimer + Clock::DeltaTime() : 0;
  if (restTimer < STUCK_TIME) return;
  restTimer = 0;
  rb->AddVelocity(SHAKE_OFF);
}

/// It turns a somersault as it rises. From then on it rights itself, as a tumbler does, to come down on its feet.
void BasketballPlayer::RockUpright() {
  if (spawnPoofParticles && rb->Velocity().y > 0) return;
  const float leaning = DeltaAngle(0, Object()->Angle()), turning = rb->AngularVelocity().z;
  rb->SetAngularVelocity({0, 0, turning - (leaning * UPRIGHT + turning * CALM) * Clock::DeltaTime()});
}

// ---- Hits and misses ----

void BasketballPlayer::TriggerEntered(Collider* other) {
  isAtCannon |= other->Name() == CANNON_NAME;
  if (other->Name() == BASKET_LARGE_NAME) isClearShot = true;
  if (other->Name() != REWARD_NAME || state != InAir || !isClearShot) return;
  OnClearShot.Raise(other->Position());
  state = AddToRow;
  isClearShot = false;
  isRewardTaken = true;
}

void BasketballPlayer::TriggerExited(Collider* other) {
  if (other->Name() != CANNON_NAME) return;
  isAtCannon = false;
  if (state != InAir) return;
  const Vec3 at = Object()->LocalPosition();
  Object()->SetLocalPosition({at.x, at.y, FLIGHT_Z});
}

void BasketballPlayer::ContactBegan(const Contact& contact) {
  const std::string& what = contact.other->Name();
  if (state == InAir && what == BOARD_NAME) SoundController::PlayMinigameSound(MinigameSounds::WoodBoardhit);
  if (state == InAir && what == RIM_NAME) contact.other->FindInParents<BasketballHoop>()->Rattle();
  if (state == InAir || state == RemoveFromScreen || state == AddToRow) SoundController::PlayMainRoomToySound(MainRoomToysSounds::BallHit);
  if (what == GROUND_NAME) Land();
}

void BasketballPlayer::Land() {
  const Vec3 at = Position();
  SetPosition({at.x, at.y, WALK_Z});
  shadow->SetActive(true);
  if (!std::exchange(spawnPoofParticles, false)) return;
  trail->Stop();
  SoundController::PlayAnimalSound(AnimalSounds::AnimalDrop, {.spatial = true, .x = at.x});
  poofFX.Instantiate(nullptr, at + Vec3(0, -0.5f, -1));
}

void BasketballPlayer::IncreaseGameLevel() {
  isClearShot = isRewardTaken = false;
  ShowFeeling(cheerAnimations);
  OnLevelIncrease.Raise(this);
}

void BasketballPlayer::RemoveFromStage() {
  ShowFeeling(missAnimations);
  OnRemoveFromStage.Raise(this);
  state = RemoveFromScreen;
}

void BasketballPlayer::MoveFromScreen() {
  Walk({screenRightX, Position().y, WALK_Z});
  ShowFeeling({"waveRight"});
  OnMoveFromScreen.Raise();
  state = MoveOffScreen;
}

void BasketballPlayer::RemovedFromStage() {
  PutOffScreen();
  state = Removed;
}

REGISTER_COMPONENT(BasketballPlayer)
