#include "game/frame/ui/idle_hint.h"
#include "engine/device/touch.h"
#include "engine/render/camera.h"
#include "engine/scene/authored.h"
#include "engine/scene/clock.h"
#include "engine/scene/tween.h"
#include "engine/ui/ui_part.h"

namespace {

constexpr float DRAG_TIME = 1.6f;              // seconds

Vec2 MiddleOf(const SceneObject& target) {
  const auto corners = target.Find<UiRect>()->WorldCorners();
  return ((corners[0] + corners[2]) / 2).XY();
}

bool IsInView(const SceneObject& target) {
  return target.IsActive() && Rect{0, 0, float(Screen::Width()), float(Screen::Height())}.Contains(MiddleOf(target));
}

}  // namespace

SceneObject* IdleHint::FindTarget() const {
  for (const Ref<SceneObject>& one : targets) {
    if (!one) continue;
    SceneObject* target = one->Find<UiGraphic>() ? one.Get() : one->Children().empty() ? nullptr : one->Children().front();
    if (target && IsInView(*target)) return target;
  }
  return nullptr;
}

void IdleHint::FrameStep() {
  idleTime = Touches::All().empty() ? idleTime + Clock::DeltaTime() : 0;
  if (shown && idleTime > 0 && IsInView(*shown)) return;
  if (hand->IsActiveSelf()) {
    Tweens::Cancel(hand.Get());
    hand->SetActive(false);
  }
  shown = idleTime > after ? FindTarget() : nullptr;
  if (!shown) return;
  const Vec2 from = MiddleOf(*shown);
  hand->SetPosition({from.x, from.y, hand->Position().z});
  hand->SetActive(true);
  if (towards) Tweens::Move(hand.Get(), {MiddleOf(*towards).x, MiddleOf(*towards).y, hand->Position().z}, DRAG_TIME).SetEase(Ease::InOutSine).SetRepeat(-1);
}

REGISTER_COMPONENT(IdleHint)
