/*
 * Runs a sticker from its glow to its flight into the collection. Init has to come first, as it
 * supplies the target and allows the click. A click is reported at once through OnStickerClick,
 * and OnArrived follows when the flight is over.
 */
#include "game/creatures/reward_eggs/collectable_sticker.h"
#include "engine/scene/authored.h"
#include "engine/scene/tween.h"
#include "game/frame/audio/animal_sounds.h"
#include "game/frame/audio/sound_controller.h"

namespace {

constexpr Vec3 LARGE{1.15f, 1.15f, 1}, SMALL{0.45f, 0.45f, 1};
constexpr Vec3 GLOW_1_START{0.85f, 0.85f, 1}, GLOW_2_START{0.5f, 0.5f, 1};
constexpr float GLOW_TURN_TIME = 9;                    // seconds, as all times here
constexpr float GLOW_1_TIME = 1, GLOW_2_TIME = 2, GLOW_2_DELAY = 0.5f;
// Growing and shrinking take 0.3 + 0.5 = 0.8 s, just as long as the flight, so the sticker reaches
// its smallest size as it arrives.
constexpr float GROW_TIME = 0.3f, SHRINK_TIME = 0.5f, FLY_TIME = GROW_TIME + SHRINK_TIME;
constexpr float EXPLOSION_BELOW = 0.5f;                // in the world of the canvas

}  // namespace

void CollectableSticker::Init(const LockedEggRewardAnimal& row, Vec2 exitPosition, int stickerIndex, int stickerCount) {
  lockedAnimal = row;
  flyOutPos = exitPosition;
  index = stickerIndex;
  maxStickersCount = stickerCount;
  trail->SetActive(false);
  isInteractable = true;
  Glow();
}

/// Two lights behind it turn against each other and breathe, each at its own pace.
void CollectableSticker::Glow() {
  auto start = [](SceneObject* glow, const Vec3& scale, float turn, float time, float delay) {
    // The turning repeats without end, so a second Init would otherwise add another turn on top of
    // the first.
    Tweens::Cancel(glow);
    glow->SetLocalScale(scale);
    Tweens::RotateAround(glow, {0, 0, 1}, turn, GLOW_TURN_TIME).SetRepeat(-1);
    Tweens::Scale(glow, LARGE, time).SetDelay(delay).SetThereAndBack();
  };
  start(glowEffect1->Object(), GLOW_1_START, 360, GLOW_1_TIME, 0);
  start(glowEffect2->Object(), GLOW_2_START, -360, GLOW_2_TIME, GLOW_2_DELAY);
}

// The effect hangs on the parent, so it neither scales with the sticker nor vanishes when the
// sticker is deactivated on arrival.
void CollectableSticker::Explode() const { explodeEffect.Instantiate(Object()->Parent(), Position() - Vec3(0, EXPLOSION_BELOW, 0)); }

void CollectableSticker::OnPointerClick(const PointerEvent&) {
  if (!isInteractable) return;
  // Cleared before anything else, so that further taps during the flight can't report the sticker
  // twice.
  isInteractable = false;
  Explode();
  SoundController::PlayAnimalSound(AnimalSounds::AnimalEggAppear);
  trail->SetActive(true);
  Tweens::Scale(Object(), LARGE, GROW_TIME).SetEase(Ease::InBounce).OnComplete([this] { Tweens::Scale(Object(), SMALL, SHRINK_TIME); });
  Tweens::Move(Object(), Vec3(flyOutPos), FLY_TIME).SetEase(Ease::OutSine).OnComplete([this] {
    Object()->SetActive(false);
    Explode();
    OnArrived.Raise();
  });
  OnStickerClick.Raise(lockedAnimal, index, maxStickersCount);
}

REGISTER_COMPONENT(CollectableSticker)
