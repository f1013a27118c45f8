#include "game/frame/motion/reveal.h"
#include "engine/scene/template.h"
#include "engine/scene/tween.h"
#include "game/frame/motion/squash.h"

namespace {

constexpr float BEFORE = 0.5f;                       // units in front of the thing
constexpr float LEAP = 0.8f;                         // units
constexpr float UP_TIME = 0.35f, DOWN_TIME = 0.3f;   // seconds; it lands with the chord's bounce, after 0.7
constexpr float SMALL = 0.3f;                        // share of its size inside the flash
constexpr float LANDING_SQUASH = 0.35f;              // share of its height

}  // namespace

void Reveal(SceneObject* thing, const RevealLook& look) {
  const Vec3 middle = thing->Position() + Vec3(0, look.middle * look.size, -BEFORE);
  auto show = [&](const char* effect) {
    if (SceneObject* made = Template(effect).Instantiate(nullptr, middle)) made->SetLocalScale(look.size);
  };
  show("fx/reveal");
  if (look.parts != RevealParts::None) show(look.parts == RevealParts::Shells ? "fx/shells" : "fx/ribbons");

  if (Tweens::IsRunning(thing)) return;
  const Vec3 rest = thing->LocalPosition();
  const float high = LEAP * look.size / std::max(std::abs(thing->Scale().y / thing->LocalScale().y), 0.01f);
  thing->SetLocalScale(look.restScale * SMALL);
  Tweens::Scale(thing, look.restScale, UP_TIME).SetEase(Ease::OutBack);
  Tweens::MoveLocalY(thing, rest.y + high, UP_TIME).SetDelay(0.05f).SetEase(Ease::OutQuad);
  Tweens::MoveLocalY(thing, rest.y, DOWN_TIME).SetDelay(0.05f + UP_TIME).SetEase(Ease::InQuad).OnComplete([thing, look] {
    Squash(thing, LANDING_SQUASH, look.restScale);
    if (look.middle > 0) Template("fx/poof").Instantiate(nullptr, thing->Position());
  });
}
