/*
 * Shows a locked egg whose bubble names what is needed to open it. Touches and a routine that runs
 * on its own both go through TryShowBubble, and hideTimer keeps them from starting a bubble while
 * one is up.
 */
#include "game/creatures/eggs/locked_egg_controller.h"
#include "engine/base/random.h"
#include "engine/render/drawable.h"
#include "engine/scene/authored.h"
#include "game/creatures/talk/mind_bubble.h"
#include "game/frame/audio/animal_sounds.h"
#include "game/frame/audio/sound_controller.h"

namespace {

constexpr float BUBBLE_PAUSE_MIN = 4, BUBBLE_PAUSE_MAX = 12, BUBBLE_TIME = 2;        // seconds

}  // namespace

void LockedEggController::Enabled() {                  // also after a visit to the kitchen, which hides it
  if (mindBubble) mindBubble->Hide();
  StartRoutine(ShowBubbleNowAndThen());
}

void LockedEggController::FirstFrame() {
  mindBubble->SetParrentTouchable(this);
  SetSkin();
}

void LockedEggController::SetAnimalType(AnimalTypes type) {
  animalType = type;
  SetSkin();
}

// The skeleton's skins must be named exactly like the enumerators of AnimalTypes.
void LockedEggController::SetSkin() { skeletonAnimation->LoadSkin(EnumName(animalType)); }
void LockedEggController::SetStars(int count) { starsLabel->text = std::to_string(count); }

void LockedEggController::SetLockIcon(const PictureAsset& icon, float scale) {
  lockIcon->sprite = icon;
  // TryShowBubble asks for this same state, so the two have to change together.
  mindBubble->ReplaceIcon(MindBubbleState::BabyEat, icon);
  bubbleIconHolder->SetLocalScale({scale, scale, 1});
}

void LockedEggController::ShowAppearEffects() {
  appearFx->SetActive(true);
  SoundController::PlayAnimalSound(AnimalSounds::AnimalEggAppear);
}

void LockedEggController::ShowSpawnStarsEffects() { spawnStarsFx->SetActive(true); }

void LockedEggController::OnTouch(const PelTouchPtr&) {
  // Listeners hear of each touch, even when the bubble is already up.
  OnTouched.Raise();
  TryShowBubble();
}

void LockedEggController::TryShowBubble() {
  if (hideTimer.IsRunning()) return;
  mindBubble->Show(MindBubbleState::BabyEat);          // it has the lock for an icon
  skeletonAnimation->Animations().Set(0, shake, false);
  // The shake plays once, and idle is queued behind it as a loop, so the egg doesn't stop in the
  // last pose of the shake.
  skeletonAnimation->Animations().Queue(0, idle, true);
  hideTimer = StartRoutine(HideBubble());
}

Routine LockedEggController::HideBubble() {
  co_await Seconds(BUBBLE_TIME);
  mindBubble->Hide();
}

Routine LockedEggController::ShowBubbleNowAndThen() {
  while (true) {
    // The pause runs from the moment the bubble appears, not from its end: after a pause of 4 s it
    // has been away for 2 s, as it shows for 2.
    co_await Seconds(Random::Range(BUBBLE_PAUSE_MIN, BUBBLE_PAUSE_MAX));
    TryShowBubble();
  }
}

REGISTER_COMPONENT(LockedEggController)
