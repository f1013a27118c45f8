/*
 * Stages the arrival of a prize: after a pause come light, ribbons and stars around the leaping
 * thing, and then coins that fly into their counter. Enabled hides the parts and starts the wait,
 * Land sets off the burst, and CountCoins follows when the leap is over. The total is read from
 * the counter's text, so that must be set before this is enabled. Meanwhile the main camera sees
 * no layers, until Disabled gives them back.
 */
#include "game/frame/ui/prize.h"
#include <cstdlib>
#include "engine/scene/authored.h"
#include "game/frame/audio/moment_sounds.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/audio/ui_sounds.h"
#include "game/frame/motion/reveal.h"
#include "game/frame/motion/squash.h"
#include "game/frame/ui/fade.h"
#include "game/frame/util/extensions.h"

namespace {

constexpr float POPUP_OPENS = 0.45f;                 // seconds, as all times here
constexpr float LEAP = 190;                          // canvas units
constexpr float FLASH_TIME = 0.45f, RING_DELAY = 0.25f, RING_TIME = 0.5f;
constexpr float COIN_TIME = 0.14f, COIN_FLIGHT = 0.5f;
constexpr int MOST_COINS = 16;
constexpr float COIN_LEAP = 0.7f;                    // above the straight way and beside it, in its height
constexpr float COIN_JUMP = 0.2f;                    // of the number's height
constexpr float COIN_PITCH = 0.03f;                  // from one to the next

void Spread(UiImage& light, float from, float to, float seconds, float delay) {
  SceneObject* object = light.Object();
  Tweens::Value(object, 0, 1, seconds, [=, &light](float t) {
    object->SetLocalScale(Lerp(from, to, Eased(Ease::OutQuad, t)));
    // The light stays strong for long and fades late: halfway through, its alpha is still 0.75.
    light.SetColor(light.GetColor().WithAlpha(1 - t * t));
  }).SetDelay(delay);
}

}  // namespace

void Prize::Enabled() {
  // Read only the first time. The next line sets the scale to zero, and a popup closed before the
  // leap ends could leave it there.
  if (restScale == 0) restScale = thing->LocalScale().x;
  thing->SetLocalScale(0);
  for (const Ref<UiImage>& light : {flash, ring}) light->SetColor(light->GetColor().WithAlpha(0));
  // An empty text or one without a leading number gives 0, and then the whole counter is hidden.
  const int allCoins = std::atoi(coins->text.c_str());
  coins->SetText("0");
  coins->Object()->Parent()->SetActive(allCoins > 0);
  Tweens::Delay(Object(), POPUP_OPENS, [this, allCoins] { Land(allCoins); });
  sceneCamera = Camera::Main();
  // The old mask is kept for Disabled; with none of its layers left, the camera skips the scene
  // behind the stage.
  if (sceneCamera) sceneLayers = std::exchange(sceneCamera->layers, 0);
  if (Fade::instance) Fade::instance->InstantFade(false);
}

void Prize::Disabled() {
  if (sceneCamera) sceneCamera->layers = sceneLayers;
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

/// They leap out of the prize into the counter: one by one, or of many more than one at a time. Each sounds a little higher.
void Prize::CountCoins(int all) {
  SceneObject* counter = coins->Object()->Parent();
  // Of 40 coins 16 fly, and the counter goes 2, 5, 7 and so on up to 40. With none, the loop
  // doesn't run and nothing is divided by zero.
  const int flying = std::min(all, MOST_COINS);
  for (int i = 1; i <= flying; ++i) {
    // The first sets off at once, the sixteenth after 2.1 seconds, and it lands half a second
    // later.
    Tweens::Delay(Object(), COIN_TIME * float(i - 1), [=, this] {
      const Vec3 from = flash->Position(), to = counter->Position();
      SceneObject* coin = flyingCoin.Instantiate(Object(), from);
      // Odd and even coins bend to opposite sides, so the stream fans out.
      const float high = (from.y - to.y) * COIN_LEAP, aside = i % 2 ? high : -high;
      auto fly = [=](float t) { coin->SetPosition(MathHelper::Parabola(from, to, high, t) + Vec3(MathHelper::ParabolaHelper(t, aside), 0, 0)); };
      Tweens::Value(coin, 0, 1, COIN_FLIGHT, fly).OnComplete([=, this] {
        coin->Destroy();
        // Multiplying before dividing lets the last coin land on the exact total, whatever was
        // rounded off before.
        coins->SetText(std::to_string(all * i / flying));
        SoundController::PlayUISound(UISounds::EarnCoin, {.pitch = 1 + COIN_PITCH * float(i)});
        // Coins land 0.14 seconds apart, so the hop for the one before may still be running.
        Tweens::Cancel(counter);
        Squash(counter, -COIN_JUMP);
      });
    });
  }
}

REGISTER_COMPONENT(Prize)
