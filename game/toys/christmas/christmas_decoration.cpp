/*
 * Scales all parts of a decoration together, at once or as a springy growth that reports back a
 * single time.
 */
#include "game/toys/christmas/christmas_decoration.h"
#include "engine/scene/authored.h"
#include "engine/scene/tween.h"

void ChristmasDecoration::SetScale(const Vec3& scale) {
  for (const Ref<SceneObject>& part : parts) part->SetLocalScale(scale);
}

void ChristmasDecoration::PlayPopInAnimation(std::function<void(bool)> onAnimComplete, float animDuration) {
  auto complete = std::make_shared<std::function<void(bool)>>(std::move(onAnimComplete));
  for (const Ref<SceneObject>& part : parts)
    Tweens::Scale(part.Get(), 1, animDuration).SetEase(Ease::OutBounce).OnComplete([complete] {
      // The tweens share one callback, emptied before it runs: of three parts, the second and
      // third find nothing to call. An empty callback is allowed.
      if (*complete) std::exchange(*complete, nullptr)(false);
    });
}

REGISTER_COMPONENT(ChristmasDecoration)
