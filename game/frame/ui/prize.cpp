#include "game/frame/ui/prize.h"
#include <cstdlib>
#include "engine/scene/authored.h"
#include "game/frame/audio/moment_sounds.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/audio/ui_sounds.h"
#include "game/frame/motion/reveal.h"
#include "game/frame/motion/squash.h"

namespace {

constexpr float POPUP_OPENS = 0.45f;                 // seconds, as all times here
constexpr float LEAP = 190;                          // canvas units
constexpr float FLASH_TIME = 0.45f, RING_DELAY = 0.25f, RING_TIME = 0.5f;
constexpr float COIN_TIME = 0.13f, LONGEST_COUNT = 1.8f;
constexpr float COIN_JUMP = 0.2f;                    // of the number's height

void Spread(UiImage& light, float from, float to, float seconds, float delay) {
  SceneObject* object = light.Object();
  Tweens::Value(object, 0, 1, seconds, [=, &light](float t) {
    object->SetLocalScale(Lerp(from, to, Eased(Ease::OutQuad, t)));
    light.SetColor(light.GetColor().WithAlpha(1 - t * t));
  }).SetDelay(delay);
}

}  // namespace

void Prize::Enabled() {
  if (restScale == 0) restScale = thing->LocalScale().x;
  thing->SetLocalScale(0);
  for (const Ref<UiImage>& light : {flash, ring}) light->SetColor(light->GetColor().WithAlpha(0));
  const int allCoins = std::atoi(coins->text.c_str());
  coins->SetText("0");
  Tweens::Delay(Object(), POPUP_OPENS, [this, allCoins] { Land(allCoins); });
}

void Prize::Land(int allCoins) {
  SoundController::Play(MomentSounds::Reveal, {.pitch = 1});
  SoundController::Play(MomentSounds::RibbonsFly, {.pitch = 1});
  Spread(*flash, 0.7f, 1.25f, FLASH_TIME, 0);
  Spread(*ring, 0.25f, 1, RING_TIME, RING_DELAY);
  ribbons->Play();
  Tweens::Delay(Object(), RING_DELAY, [this] { stars->Play(); });
  LeapAndLand(thing.Get(), LEAP, restScale, [this, allCoins] { CountCoins(allCoins); });
}

void Prize::CountCoins(int all) {
  Tweens::Value(coins->Object(), 0, float(all), std::min(float(all) * COIN_TIME, LONGEST_COUNT), [this, shown = 0](float now) mutable {
    if (int(now) == shown) return;
    shown = int(now);
    coins->SetText(std::to_string(shown));
    SoundController::PlayUISound(UISounds::EarnCoin);
    Squash(coins->Object()->Parent(), -COIN_JUMP);
  });
}

REGISTER_COMPONENT(Prize)
