/*
 * Answers each tap with a sound and a feeling picked at random, but starts no second hop in
 * mid-air.
 */
#include "game/minigames/basketball/basketball_fan.h"
#include "engine/scene/authored.h"
#include "engine/scene/tween.h"
#include "game/frame/audio/animal_sounds.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/util/extensions.h"

namespace {
constexpr float HOP_TIME = 0.18f;              // seconds for each way
}

void BasketballFan::OnTouch(const PelTouchPtr&) {
  if (sound) SoundController::PlayAudioClip(sound);
  else SoundController::PlayAnimalSound(AnimalSounds::AnimalHappy);
  // On track 1, apart from the hits and misses that LetAllWatch() plays on track 0.
  skeleton->Animations().Set(1, GetRandomItemFromList(feelings), false);
  skeleton->Animations().Queue(1, "neutral", true);
  SceneObject* body = skeleton->Object();
  // Another hop begun now would take the raised place as its ground.
  if (Tweens::IsRunning(body)) return;         // in the air already
  Tweens::MoveLocalY(body, body->LocalPosition().y + hop, HOP_TIME).SetEase(Ease::OutQuad).SetThereAndBack(2);
}

REGISTER_COMPONENT(BasketballFan)
