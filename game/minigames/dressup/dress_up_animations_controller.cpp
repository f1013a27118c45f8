/*
 * Keeps one track of the skeleton busy. StartPlayIdles sets an idle and queues another, and each
 * queued one queues its successor as it starts, so the chain runs until PlayClothAnimation sets
 * its answer and begins a new chain behind it.
 */
#include "game/minigames/dressup/dress_up_animations_controller.h"
#include "engine/scene/authored.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/util/extensions.h"

namespace {
constexpr int TRACK = 0;
const AnimationReference IDLE{{}, "idle"};     // where the table says nothing
}

// ---- Idle ----

void DressUpAnimationsController::StartPlayIdles() {
  animal->Animations().Set(TRACK, GetRandomIdleAnimation(), false);
  QueueNewIdle();
}

/// There is always one that waits behind the one that plays.
void DressUpAnimationsController::QueueNewIdle() {
  animal->Animations().Queue(TRACK, GetRandomIdleAnimation(), false).Started().Add(this, &DressUpAnimationsController::QueueNewIdle);
}

AnimationReference DressUpAnimationsController::GetRandomIdleAnimation() {
  isLastAnimationFill = !isLastAnimationFill;
  AnimationReference picked;
  if (isLastAnimationFill) {
    picked = GetRandomItemFromList(animationsData->idleRequiredFillAnimations);
  } else if (std::vector<IdleAnimationData> others = animationsData->idleAnimations; !others.empty()) {
    // The list is a copy, so zeroing the last pick's weight leaves the table alone. A single row
    // is then weightless: the search gives -1, lastPicked stays, and that row plays again.
    others[lastPicked].probabilityCof = 0;
    float whole = 0;
    for (const IdleAnimationData& row : others) whole += row.probabilityCof;
    if (const int found = FindWeightedAnimation(others, Random::Range(0.0f, whole)); found >= 0) lastPicked = size_t(found);
    picked = others[lastPicked].animation;
  }
  return picked ? picked : IDLE;
}

int DressUpAnimationsController::FindWeightedAnimation(const std::vector<IdleAnimationData>& rows, float at) {
  int found = -1;
  float start = 0;
  for (size_t i = 0; i < rows.size(); ++i) {
    if (rows[i].probabilityCof <= 0) continue;
    // The first weighted row is taken whatever `at` is, later ones once `at` reaches their start.
    // With weights 2, 0, 5 and `at` 4, row 0 starts at 0 and row 2 at 2, so row 2 wins.
    if (found < 0 || start <= at) found = int(i);
    start += rows[i].probabilityCof;
  }
  return found;
}

// ---- New clothes ----

void DressUpAnimationsController::PlayClothAnimation(ClothStyleType style) {
  // GetRandomIdleAnimation flips this first, so the idle after the answer is a fill.
  isLastAnimationFill = false;
  if (style != ClothStyleType::Neutral && Random::Range(-1.0f, 1.0f) > 0) style = ClothStyleType::Neutral;
  // A quick second change must not let the first one's sound through.
  CancelDelayedSound();
  const StyleTypeAnimations* row = FindBy(animationsData->typeSpecificAnimations, &StyleTypeAnimations::type, style);
  const AnimationWithSoundTime answer = row ? GetRandomItemFromList(row->timedAnimations) : AnimationWithSoundTime();
  delayedSound = StartRoutine(ApproveAfter(answer.soundTime));
  animal->Animations().Set(TRACK, answer.animation ? answer.animation : IDLE, false);
  QueueNewIdle();
}

Routine DressUpAnimationsController::ApproveAfter(float seconds) {
  if (seconds > 0) co_await Seconds(seconds);
  if (!approveSounds.empty()) SoundController::PlayAnimalSound(Random::Pick(approveSounds));
}

REGISTER_COMPONENT(DressUpAnimationsController)
