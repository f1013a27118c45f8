#include "game/minigames/jumper/jumper_platform_v2.h"
#include "engine/render/drawable.h"
#include "engine/scene/authored.h"
#include "engine/scene/clock.h"
#include "engine/scene/tween.h"
#include "game/frame/audio/minigame_sounds.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/motion/squash.h"

namespace {
constexpr float GIVE = 0.25f;                  // share of its height when it is landed on or left
constexpr float DIP = 0.3f, DIP_TIME = 0.9f;   // how far it sinks under the creature, units; seconds until it has sprung back
constexpr float FALL = 14, FALL_TIME = 1.1f, TURN = 140;       // of a piece: units, seconds, degrees
}  // namespace

void JumperPlatformV2::Dress(int number) {
  auto* picture = Find<SpriteRenderer>();
  if (picture && !looks.empty()) picture->sprite = looks[size_t(number) % looks.size()];
}

void JumperPlatformV2::SetHasAnimal(bool value) {
  Squash(Object(), GIVE);
  Tweens::Value(Object(), value ? DIP : DIP / 2, 0, DIP_TIME, [this](float to) { Sink(to); }).SetEase(Ease::OutElastic);
  hasAnimal = value;
}

/// By steps, as the world may be lowered meanwhile.
void JumperPlatformV2::Sink(float to) {
  Object()->SetLocalPosition(Object()->LocalPosition() + Vec3(0, sunk - to, 0));
  sunk = to;
}

void JumperPlatformV2::Burst() {
  splash.Instantiate(nullptr, Position());
  Object()->Destroy();
}

void JumperPlatformV2::FrameStep() {
  if (!isCollapsing || !hasAnimal) return;
  collapseTimer += Clock::DeltaTime();
  while (broken < brokenParts.size() && collapseTimer > collapseTime / float(brokenParts.size()) * float(broken + 1)) Break(broken++);
  if (collapseTimer >= collapseTime && OnCollapse && OnCollapse(*this)) hasAnimal = false;
}

/// Neighbours turn opposite ways.
void JumperPlatformV2::Break(size_t part) {
  SoundController::PlayMinigameSound(MinigameSounds::GroundBreak);
  SceneObject* piece = brokenParts[part].Get();
  if (!piece) return;
  Tweens::MoveLocalY(piece, piece->LocalPosition().y - FALL, FALL_TIME).SetEase(Ease::InQuad);
  Tweens::Rotate(piece, part % 2 ? TURN : -TURN, FALL_TIME);
}

REGISTER_COMPONENT(JumperPlatformV2)
