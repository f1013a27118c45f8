/*
 * Shows a thing in a flash, with flying parts and sounds if asked, then lets it leap up and land.
 * Reveal makes the effects and works out the height; LeapAndLand starts its tweens together and
 * keeps them in order by their delays alone.
 */
#include "game/frame/motion/reveal.h"
#include "engine/scene/template.h"
#include "engine/scene/tween.h"
#include "game/frame/audio/moment_sounds.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/motion/squash.h"

namespace {

constexpr float BEFORE = 0.5f;                       // units in front of the thing
constexpr float LEAP = 0.8f;                         // units
constexpr float FLASH_TIME = 0.05f, UP_TIME = 0.35f; // seconds; then it falls
constexpr float SMALL = 0.3f;                        // share of its size inside the flash
constexpr float LANDING_SQUASH = 0.35f;              // share of its height

}  // namespace

void Reveal(SceneObject* thing, const RevealLook& look) {
  const Vec3 middle = thing->Position() + Vec3(0, look.middle * look.size, -BEFORE);
  auto show = [&](const char* effect) {
    if (SceneObject* made = Template(effect).Instantiate(nullptr, middle)) made->SetLocalScale(look.size);
  };
  show("fx/reveal");
  const SoundOptions here{.spatial = true, .x = middle.x, .pitch = 1, .evenDuringTransition = true};     // a room may open with it
  SoundController::Play(MomentSounds::Reveal, here);
  if (look.parts != RevealParts::None) {
    const bool isEgg = look.parts == RevealParts::Shells;
    show(isEgg ? "fx/shells" : "fx/ribbons");
    SoundController::Play(isEgg ? MomentSounds::ShellFlies : MomentSounds::RibbonsFly, here);
  }

  // A second leap begun in mid-air would take the height of that moment for the place of rest, and
  // the thing would stay up there.
  if (Tweens::IsRunning(thing)) return;
  // World scale over local scale is what the parents contribute. Under a parent of scale 0.5, a
  // size of 1 gives 0.8 / 0.5 = 1.6 local units, which is 0.8 in the world.
  const float high = LEAP * look.size / std::max(std::abs(thing->Scale().y / thing->LocalScale().y), 0.01f);
  // The look is copied, since the landing comes long after the caller's reference may have ended.
  LeapAndLand(thing, high, look.restScale, [thing, look] {
    if (look.middle > 0) Template("fx/poof").Instantiate(nullptr, thing->Position());
  });
}

void LeapAndLand(SceneObject* thing, float high, float restScale, std::function<void()> onLanded) {
  const Vec3 rest = thing->LocalPosition();
  thing->SetLocalScale(restScale * SMALL);
  Tweens::Scale(thing, restScale, UP_TIME).SetEase(Ease::OutBack);
  Tweens::MoveLocalY(thing, rest.y + high, UP_TIME).SetDelay(FLASH_TIME).SetEase(Ease::OutQuad);
  // The fall starts at 0.05 + 0.35 = 0.4 seconds and lasts the remaining 0.3, so it ends exactly
  // at REVEAL_LANDING.
  Tweens::MoveLocalY(thing, rest.y, REVEAL_LANDING - FLASH_TIME - UP_TIME).SetDelay(FLASH_TIME + UP_TIME).SetEase(Ease::InQuad)
      .OnComplete([thing, restScale, onLanded = std::move(onLanded)] {
        Squash(thing, LANDING_SQUASH, restScale);
        onLanded();
      });
}
