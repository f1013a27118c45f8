/*
 * Answers taps on the things of the merge board with sounds and motion. All but the cloud also
 * raise an event, at each tap or once enough taps have come, and leave the outcome to the
 * listener. Egg, obstacle and power-up keep state between taps, so Spawn has to restore it, along
 * with looks and place, before one of them is used again.
 */
#include "game/minigames/merge/merge_objects.h"
#include "engine/base/random.h"
#include "engine/scene/authored.h"
#include "engine/scene/tween.h"
#include "game/frame/audio/animal_sounds.h"
#include "game/frame/audio/interaction_sounds.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/motion/squash.h"
#include "game/minigames/merge/merge_game_sounds.h"

namespace {
// The count starts at 1, so four taps show crack1 to crack4 and the fifth raises OnHatch.
constexpr int TAP_TO_HATCH_COUNT = 4;          // the next one hatches
constexpr float EGG_MIDDLE = 0.9f;             // units above its position
constexpr float SQUASH = 0.12f;                // of what is tapped
constexpr float SCALE_ON_OBSTACLE_CLICK = 0.8f, PIECE_DELAY = 0.15f;
constexpr float MAX_PARTS_ROTATION = 20, PARTS_MOVE_POSITION_Y = -30;
constexpr float POWER_UP_FLOAT = 0.15f;        // units that it rises and sinks
constexpr float LIGHT = 1.2f, LIGHT_PULSE = 1.5f;
}  // namespace

void PlatformObjectBase::PlayTapParticles() {
  // The template may be left empty; then there is no sound either.
  if (!tapParticles) return;
  tapParticles.Instantiate(nullptr, Position());
  SoundController::PlayInteractionSound(InteractionSounds::GiftAppear, {.volume = 0.5f});
}

// ---- Egg ----

void MergeEgg::Spawn(AnimalTypes type, int level) {
  tapHatchCount = 1;
  Set(type, level);
  Object()->SetActive(true);
  skeletonAnimation->LoadSkin(EnumName(type));
  Skeleton& egg = skeletonAnimation->Pose();
  // Takes back the cracks of an earlier egg. The bed slots come after it, since the reset would
  // undo their change.
  egg.SetSlotsToSetup();
  for (const char* bed : {"bedFront", "cradleBack"}) egg.SetAttachment(bed, "");
}

void MergeEgg::OnPointerClick(const PointerEvent&) {
  const float x = Position().x;
  if (tapHatchCount > TAP_TO_HATCH_COUNT) {
    shells.Instantiate(nullptr, Position() + Vec3(0, EGG_MIDDLE, 0));
    SoundController::Play(MergeGameSounds::EggHatch, {.volume = 0.48f, .spatial = true, .x = x, .pitch = 1});
    return OnHatch.Raise();
  }
  skeletonAnimation->Pose().SetAttachment("crack", "crack" + std::to_string(tapHatchCount++));
  tapParticles.Instantiate(nullptr, Position());
  Squash(skeletonAnimation->Object(), SQUASH, restScale);
  SoundController::PlayAnimalSound(AnimalSounds::EggCrack, {.spatial = true, .x = x});
}

// ---- Coin ----

void MergeCoin::OnPointerClick(const PointerEvent&) {
  // Comes before the event, so that the position is read before a listener can move the coin.
  PlayTapParticles();
  OnCoinTap.Raise();
}

// ---- Cloud ----

void MergeCloud::OnPointerClick(const PointerEvent&) {
  Squash(Object(), SQUASH);
  tapParticles.Instantiate(nullptr, Position());
  SoundController::PlayAnimalSound(AnimalSounds::AnimalDropOnBed, {.spatial = true, .x = Position().x});
}

// ---- Obstacle ----

void MergeObstacle::Spawn() {
  // Also stops the hiding that a break puts off by 2 seconds; it would switch off the obstacle
  // being set up here.
  Tweens::Cancel(Object(), true);
  // Noted at the first Spawn only, while the pieces are still in place; later they may have fallen
  // to y = -30.
  if (obstaclePartsInitPos.empty())
    for (const Ref<SpriteRenderer>& part : obstacleParts) obstaclePartsInitPos.push_back(part->Object()->LocalPosition());
  for (size_t i = 0; i < obstacleParts.size(); ++i) {
    obstacleParts[i]->Object()->SetLocalPosition(obstaclePartsInitPos[i]);
    obstacleParts[i]->Object()->SetLocalAngle(0);
  }
  currentTapCount = 0;
  capsuleCollider->SetEnabled(true);
  Object()->SetLocalScale(1);
  Object()->SetActive(true);
}

void MergeObstacle::SetColor(const PictureAsset& picture, const Gradient& crumbs) {
  for (const Ref<SpriteRenderer>& part : obstacleParts) part->sprite = picture;
  particles->colorOverLife = crumbs;
}

Tween MergeObstacle::PlayPartCollapseAnimation(SceneObject* part, float delay) {
  Tweens::Rotate(part, Random::Range(-MAX_PARTS_ROTATION, MAX_PARTS_ROTATION), 0.6f).SetDelay(delay);
  return Tweens::MoveLocalY(part, PARTS_MOVE_POSITION_Y, 2).SetEase(Ease::InQuad).SetDelay(delay);
}

void MergeObstacle::OnPointerClick(const PointerEvent&) {
  const int tap = currentTapCount++, pieces = int(obstacleParts.size());
  // Taps count from 0: with maxTapCount 3, taps 0 and 1 drop a piece each, and tap 2 brings down
  // the rest.
  const bool breaks = tap >= maxTapCount - 1;
  Tweens::Pulse(Object(), SCALE_ON_OBSTACLE_CLICK, 0.5f).SetEase(Ease::OutBounce);
  particles->Play();
  SoundController::Play(MergeGameSounds::ObstacleCrack, {.spatial = true, .x = Position().x});
  if (breaks) {
    // Keeps a tap on the falling pieces from raising OnObstacleBreak again.
    capsuleCollider->SetEnabled(false);
    // Of five pieces broken at tap 2, piece 2 falls at once, piece 3 after 0.45 seconds and piece
    // 4 after 0.6.
    for (int i = tap; i < pieces; ++i) PlayPartCollapseAnimation(obstacleParts[size_t(i)]->Object(), i > tap ? PIECE_DELAY * float(i) : 0);
    Tweens::Delay(Object(), 2, [this] { Object()->SetActive(false); });
    OnObstacleBreak.Raise();
  } else if (tap < pieces) {
    PlayPartCollapseAnimation(obstacleParts[size_t(tap)]->Object(), 0);
  }
}

// ---- Power-up ----

void MergePowerUp::Spawn() {
  // Has to come before SetActive(true), since it switches the object off; the floating then begins
  // at y = 0.
  ResetReferences();
  Object()->SetActive(true);
  Tweens::MoveLocalY(Object(), POWER_UP_FLOAT, 3).SetEase(Ease::InOutQuad).SetThereAndBack();
}

void MergePowerUp::ResetReferences() {
  IsPowerUpUsed = false;
  Tweens::Cancel(Object(), true);
  mergeLight->SetActive(false);
  Object()->SetActive(false);
  Object()->SetLocalScale(1);
  Object()->SetLocalPosition({0, 0, Object()->LocalPosition().z});
}

void MergePowerUp::OnPointerClick(const PointerEvent&) {
  // Once it is marked as used, taps do nothing until ResetReferences clears the mark.
  if (IsPowerUpUsed) return;
  Tweens::Pulse(Object(), 1.12f, 0.15f).SetEase(Ease::OutSine);
  PlayTapParticles();
  OnPowerUpTap.Raise();
}

void MergePowerUp::PlayUseAnimation() {
  // Ends the floating and a tap's pulse; the scale is set anew because that pulse may have stopped
  // halfway.
  Tweens::Cancel(Object());
  Object()->SetLocalScale(1);
  SceneObject* light = mergeLight.Get();
  light->SetActive(true);
  light->SetLocalScale(0);
  Tweens::Scale(light, LIGHT, 0.5f).SetEase(Ease::OutBounce).OnComplete([this, light] {
    Tweens::Scale(light, LIGHT_PULSE, 0.45f).SetEase(Ease::InOutQuad).SetThereAndBack(2).OnComplete([this, light] {
      // Only when the light has shrunk is the power-up itself hidden and made ready for the next
      // Spawn.
      Tweens::Scale(light, 0, 0.5f).SetEase(Ease::OutQuad).OnComplete([this] { ResetReferences(); });
    });
  });
}

REGISTER_COMPONENT(MergeEgg, MergeCoin, MergeCloud, MergeObstacle, MergePowerUp)
