/*
 * Small scale and rocking effects, each a tween on the object that ends at its state of rest.
 */
#include "game/frame/motion/squash.h"
#include "engine/scene/tween.h"

namespace {

constexpr float SQUASH_TIME = 0.6f;                  // seconds
constexpr float BULGE = 0.7f;                        // how much wider it gets for each share that it loses in height

}  // namespace

void Squash(SceneObject* object, float share, float restScale) {
  // What it loses in height it partly gains in width: 0.35 gives 1 + 0.35 * 0.7 = 1.245 wide and
  // 0.65 high, both times restScale.
  auto press = [object, restScale](float by) { object->SetLocalScale(Vec3(1 + by * BULGE, 1 - by, 1) * restScale); };
  press(share);
  Tweens::Value(object, share, 0, SQUASH_TIME, press).SetEase(Ease::OutElastic);
}

void Wiggle(SceneObject* object, float degrees, float seconds) {
  Tweens::Value(object, degrees, 0, seconds, [object](float angle) { object->SetLocalAngle(angle); }).SetEase(Ease::OutElastic);
}

void GrowIn(SceneObject* object, float seconds, float size) {
  object->SetLocalScale(0);
  Tweens::Scale(object, size, seconds).SetEase(Ease::OutBack);
}

void ToggleWithBounce(SceneObject* object, bool isShown, float seconds) {
  // A bounce still running from an earlier call would go on scaling the object against the new
  // one.
  Tweens::Cancel(object);
  object->SetActive(isShown);
  if (!isShown) return;
  object->SetLocalScale(0);
  Tweens::Scale(object, 1, seconds).SetEase(Ease::OutBounce);
}
