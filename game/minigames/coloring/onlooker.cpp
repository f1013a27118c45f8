/*
 * Moves a skeleton animal up into view, loops its watching animation, and breaks off for single
 * reactions. Choose dresses both skeletons alike, Come and Leave slide the main one, and Rejoice
 * and AnswerTouch go through Act, which queues the watching loop behind the reaction. LookAt
 * switches the eye puller on, while Act and Leave switch it off, so the gaze returns only with the
 * next LookAt.
 */
#include "game/minigames/coloring/onlooker.h"
#include "engine/scene/authored.h"
#include "engine/scene/tween.h"
#include "game/creatures/skins/animal_skins_manager.h"
#include "game/frame/audio/animal_sounds.h"
#include "game/frame/audio/sound_controller.h"

namespace {

constexpr float BELOW = -7.5f, COME_TIME = 0.5f, COME_DELAY = 0.5f, LEAVE_TIME = 0.25f;         // units; seconds
constexpr float HEIGHT = 2.4f, HALF_WIDTH = 1.1f;            // units

}  // namespace

void Onlooker::Choose(AnimalTypes type) {
  for (AnimatedSkeleton* one : {static_cast<AnimatedSkeleton*>(skeleton.Get()), static_cast<AnimatedSkeleton*>(waiting.Get())}) {
    AnimalSkinsManager::Instance().SetSkin(type, *one);
    AnimalSkinsManager::Instance().TrySetCustomSkin(type, *one);
  }
}

void Onlooker::Come() {
  skeleton->Animations().Set(watches.Ind(), watches.refAni, true);
  // Put below at once, so that it waits there through the delay; it arrives a second after the
  // call, overshooting a little.
  skeleton->Object()->SetLocalPosition({0, BELOW, 0});
  Tweens::MoveLocalY(skeleton->Object(), 0, COME_TIME).SetDelay(COME_DELAY).SetEase(Ease::OutBack);
}

void Onlooker::LookAt(Vec2 at) {
  eyes->SetEnabled(true);
  eyes->SetPosition(Vec3(at, eyes->Position().z));
}

// The joys take turns: with three of them, calls play 0, 1, 2, then 0 again. The list must not be
// empty, as its size divides.
void Onlooker::Rejoice() { Act(joys.at(nextJoy++ % joys.size())); }

void Onlooker::AnswerTouch(Vec2 at) {
  // Measured from this component, not from the sliding skeleton: 1.0 aside and 2.0 up is a hit,
  // 1.2 aside is not.
  const Vec2 way = at - Position().XY();
  if (std::abs(way.x) > HALF_WIDTH || way.y < 0 || way.y > HEIGHT) return;
  Act(laughs);
  SoundController::PlayAnimalSound(AnimalSounds::AnimalLaugh);
}

void Onlooker::Leave() {
  eyes->SetEnabled(false);
  Tweens::Cancel(skeleton->Object());          // it may still be coming
  Tweens::MoveLocalY(skeleton->Object(), BELOW, LEAVE_TIME).SetEase(Ease::InSine);
}

/// Once, then it watches again.
void Onlooker::Act(const SpineAni& what) {
  eyes->SetEnabled(false);                     // the face is its own
  skeleton->Animations().Set(what.Ind(), what.refAni, false);
  skeleton->Animations().Queue(watches.Ind(), watches.refAni, true);
}

REGISTER_COMPONENT(Onlooker)
