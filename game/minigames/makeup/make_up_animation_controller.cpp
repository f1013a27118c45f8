/*
 * Drives the creature's animations at the make-up table on two tracks: track 0 has idling,
 * inspecting and wiping, track 1 the pose held while it is painted. When an animation on track 0
 * completes, isIdling decides whether another idle one follows. Painting and wiping clear that
 * flag, so after them idling has to be started from outside.
 */
#include "game/minigames/makeup/make_up_animation_controller.h"
#include "engine/base/random.h"
#include "engine/scene/authored.h"
#include "game/frame/audio/animal_sounds.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/util/extensions.h"

namespace {
constexpr float ANIM_MIX_DURATION = 0.35f;
}

void MakeUpAnimationController::Created() {
  animal->Animations().onComplete.Add(this, [this](const TrackEntry& entry) {
    if (isIdling && entry.Track() == 0) PlayIdleAnimation();
  });
}

void MakeUpAnimationController::Play(const MakeUpAnimationWithSound& what) {
  // Drops the sound still waiting for the animation that is being replaced.
  CancelCalls();
  animal->Animations().Set(0, what.animationReference, false);
  if (what.sound == MakeUpAnimalSounds::None) return;
  const AnimalSounds voice = what.sound == MakeUpAnimalSounds::Happy ? AnimalSounds::AnimalHappy : AnimalSounds::AnimalLaugh;
  CallLater(what.delay, [voice] { SoundController::PlayAnimalSound(voice); });
}

/// One after another, seldom the same one twice. The first one is silent: something else was just heard.
void MakeUpAnimationController::PlayIdleAnimation() {
  isIdling = true;
  const std::vector<MakeUpAnimationWithSound>& all = animationsData->idleAnimations;
  if (all.empty()) return;
  int next = Random::Range(0, int(all.size()));
  // Drawn again only once, so a repeat stays possible: with four animations its chance is 1 in 16
  // instead of 1 in 4.
  if (next == previousAnim) next = Random::Range(0, int(all.size()));
  MakeUpAnimationWithSound idle = all[size_t(next)];
  if (std::exchange(previousAnim, next) < 0) idle.sound = MakeUpAnimalSounds::None;
  Play(idle);
}

void MakeUpAnimationController::PlayMakeUpAnimation(MakeUpType type, FaceDirection side) {
  isIdling = false;
  previousAnim = -1;
  CancelCalls();
  // Loops below the pose on track 1; with isIdling off, its completions start nothing new.
  if (!animationsData->idleAnimations.empty()) animal->Animations().Set(0, animationsData->idleAnimations.front().animationReference, true);
  const std::map<FaceDirection, AnimationReference>& poses = FindOr(animationsData->paintingAnimations, type);
  if (const auto pose = poses.find(side); pose != poses.end()) animal->Animations().Set(1, pose->second, true).SetMixDuration(ANIM_MIX_DURATION);
}

void MakeUpAnimationController::RelaxFace() { animal->Animations().SetEmpty(1, ANIM_MIX_DURATION); }

void MakeUpAnimationController::PlayInspectAnimation(MakeUpType type) {
  isIdling = true;
  // Makes the idle animation that follows count as the first again, and so a silent one.
  previousAnim = -1;
  Play(GetRandomItemFromList(FindOr(animationsData->inspectAnimations, type)));
}

float MakeUpAnimationController::PlayWipeAnimation(bool isAll) {
  isIdling = false;
  previousAnim = -1;
  CancelCalls();
  return animal->Animations().Set(0, isAll ? animationsData->wipeMakeUpFadeAnimation : animationsData->wipeMakeUpAnimation, false).Duration();
}

REGISTER_COMPONENT(MakeUpAnimationController)
