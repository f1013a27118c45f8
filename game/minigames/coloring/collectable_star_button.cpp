/*
 * Presents a star to be tapped: it grows in with its lights over a darkened screen, and a tap
 * raises `OnClick`, sets off a burst and shrinks it all away. The object then switches itself off.
 * Enabling it again starts afresh, as sizes, fade and click handler are all set there.
 */
#include "game/minigames/coloring/collectable_star_button.h"
#include "engine/render/camera.h"
#include "engine/scene/authored.h"
#include "engine/scene/tween.h"
#include "game/frame/audio/animal_sounds.h"
#include "game/frame/audio/sound_controller.h"

namespace {

constexpr float SCALE_ANIM_DURATION = 0.4f, FADE_ANIM_DURATION = 0.5f, LIGHTS_OUT_TIME = 0.2f;        // seconds, as all times here
constexpr float PULSE_TIME = 1, PULSE_SCALE = 1.2f;
constexpr float GLOW_TURN_TIME = 30, SUN_TURN_TIME = 40;     // for a whole turn
constexpr float DIMMED = 0.7f;
constexpr float BURST_BELOW = 0.5f, BURST_Z = -6;            // units

}  // namespace

void CollectableStarButton::Enabled() {
  SceneObject* star = starButton->Object();
  for (SceneObject* part : {glow->Object(), sunEffect->Object(), star}) {
    part->SetLocalScale(0);
    Tweens::Scale(part, 1, SCALE_ANIM_DURATION).SetEase(part == star ? Ease::OutQuad : Ease::Linear);
  }
  // Waits until the star has grown, as both tweens change its scale.
  Tweens::Scale(star, PULSE_SCALE, PULSE_TIME).SetDelay(SCALE_ANIM_DURATION).SetEase(Ease::InOutSine).SetThereAndBack();
  // The two lights turn in opposite directions without end, until the tap cancels them.
  Tweens::RotateAround(glow->Object(), {0, 0, 1}, 360, GLOW_TURN_TIME).SetRepeat(-1);
  Tweens::RotateAround(sunEffect->Object(), {0, 0, 1}, -360, SUN_TURN_TIME).SetRepeat(-1);
  fade->SetColor(fade->GetColor().WithAlpha(0));
  Tweens::Fade(fade->Object(), DIMMED, FADE_ANIM_DURATION);
  starButton->onClick.Add(this, &CollectableStarButton::Click);
  SoundController::PlayAnimalSound(AnimalSounds::EggHatch);
}

void CollectableStarButton::Disabled() {
  if (starButton) starButton->onClick.RemoveOwner(this);
}

void CollectableStarButton::Click() {
  // Taken off first, so a second tap while the star shrinks can't raise the event again.
  starButton->onClick.RemoveOwner(this);
  SoundController::PlayAnimalSound(AnimalSounds::AnimalEggAppear);
  OnClick.Raise();
  // Tweens still running would otherwise work against the shrinking and fading below.
  for (SceneObject* part : {starButton->Object(), sunEffect->Object(), glow->Object(), fade->Object()}) Tweens::Cancel(part);
  clickFxPrefab.Instantiate(nullptr, Camera::Main()->ToWorld(starButton->Position().XY(), BURST_Z) - Vec3(0, BURST_BELOW, 0));
  Tweens::Scale(starButton->Object(), 0, SCALE_ANIM_DURATION).SetEase(Ease::OutQuad);
  Tweens::Scale(sunEffect->Object(), 0, LIGHTS_OUT_TIME);
  Tweens::Scale(glow->Object(), 0, LIGHTS_OUT_TIME);
  // The fade takes longest, 0.5 seconds against 0.4 and 0.2, so the object goes only when the rest
  // is done.
  Tweens::Fade(fade->Object(), 0, FADE_ANIM_DURATION).OnComplete([this] { Object()->SetActive(false); });
}

REGISTER_COMPONENT(CollectableStarButton)
