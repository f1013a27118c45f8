/*
 * Shows a shining coin box and plays its opening. Created lets the shine start once the box has
 * had time to grow; a touch turns the collider off and starts Open, which sends lid, coins and
 * stars off together. After a wait Open pays the coins and takes the gift with no pause between
 * the two, then destroys the box.
 */
#include "game/toys/gifts/no_ads_gift_box.h"
#include "engine/base/random.h"
#include "engine/scene/authored.h"
#include "engine/scene/tween.h"
#include "game/frame/audio/interaction_sounds.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/motion/scale_by_z.h"

namespace {

constexpr float FLIGHT_TIME = 0.7f;            // seconds, as all times here
// Delay and fade add up to 0.7, so a coin vanishes just as its flight ends.
constexpr float COIN_FADE_DELAY = 0.28f, COIN_FADE_TIME = 0.42f;
constexpr float LID_TIME = 1;
constexpr float GROW_TIME = 0.5f;

}  // namespace

void NoAdsGiftBox::Created() {
  GiftboxBase::Created();
  CallLater(GROW_TIME, [this] { Shine(); });
}

void NoAdsGiftBox::Shine() {
  for (size_t i = 0; i < shineEffects.size(); ++i) {
    SceneObject* shine = shineEffects[i].Get();
    // Random delays and angles keep the effects from moving in step.
    float delay = Random::Range(0.0f, 1.5f);
    shine->SetLocalAngle(shine->LocalAngle() + Random::Range(-ROTATE_ANGLE, ROTATE_ANGLE));
    Tweens::Fade(shine, 0, 1.5f).SetDelay(delay).SetThereAndBack();
    Tweens::Scale(shine, 1.1f, 2.5f).SetDelay(delay).SetThereAndBack();
    // The turn goes to the side the effect already leans to: 20 degrees gives +45, -20 gives -45.
    // Odd effects count one degree more, so at exactly 0 they turn the other way than even ones.
    float side = DeltaAngle(0, shine->LocalAngle()) + float(i % 2) > 0 ? 1.0f : -1.0f;
    Tweens::Rotate(shine, side * ROTATE_ANGLE, 12).SetDelay(Random::Range(0.0f, 0.5f)).SetThereAndBack();
  }
}

void NoAdsGiftBox::OnTouch(const PelTouchPtr&) {
  SoundController::PlayInteractionSound(InteractionSounds::BoxOpen);
  boxCollider->SetEnabled(false);              // opens once
  StartRoutine(Open());
}

void NoAdsGiftBox::OpenLid() {
  SceneObject* cover = lid.Get();
  // Completes a full turn from where the lid is: 0.5 degrees leaves 359.5. A lid at 1 degree or
  // more doesn't spin.
  if (float angle = cover->LocalAngle(); angle < 1) Tweens::RotateAround(cover, {0, 0, 1}, 360 - angle, LID_TIME).SetThereAndBack();
  Tweens::MoveLocalY(cover, lidOpenY, LID_TIME).SetEase(Ease::OutBack);
  Tweens::MoveLocalX(cover, 0, LID_TIME * 0.35f);
}

Routine NoAdsGiftBox::Open() {
  OpenLid();
  for (const AnimatedCoins& entry : coins) {
    SceneObject* coin = entry.coin.Get();
    // Ends tweens still running on the coin, which would pull against the flight.
    Tweens::Cancel(coin);
    Tweens::Rotate(coin, entry.rotationZ, 1).SetEase(Ease::OutBack);
    Tweens::MoveLocal(coin, {entry.targetPos.x, entry.targetPos.y, coin->LocalPosition().z}, FLIGHT_TIME);
    Tweens::Fade(coin, 0, COIN_FADE_TIME).SetDelay(COIN_FADE_DELAY);
  }
  for (const FlyingStars& entry : stars) {
    SceneObject* star = entry.star->Object();
    star->SetActive(true);
    Tweens::MoveLocal(star, Vec3(entry.targetPos), FLIGHT_TIME);
    Tweens::Fade(star, 0, FLIGHT_TIME / 2, true).SetDelay(FLIGHT_TIME / 2);
  }
  ShowStars(pivot.Get());
  co_await Seconds(0.85f);                     // the lid is off, and a moment more
  ShowStars(pivot.Get());
  OnCoinsBoxOpen();
  TakeGift();                                  // with the payment, or a game that ends now would pay it again
  // Makes 1.1 seconds in all, so the lid's rise of 1 second is over before the box goes.
  co_await Seconds(0.25f);
  Object()->Destroy();
}

REGISTER_COMPONENT(NoAdsGiftBox)
