#include "game/frame/ui/idle_hint.h"
#include "engine/device/touch.h"
#include "engine/render/camera.h"
#include "engine/scene/authored.h"
#include "engine/scene/clock.h"
#include "engine/scene/tween.h"
#include "engine/ui/raycaster.h"
#include "engine/ui/ui_button.h"
#include "engine/ui/ui_canvas.h"
#include "game/frame/motion/squash.h"
#include "game/frame/ui/item_button.h"

namespace {

constexpr float DRAG_TIME = 1.6f, APPEAR_TIME = 0.35f;       // seconds
constexpr float OWN_ANGLE = -75;               // degrees, from the fingertip to the wrist
constexpr float NEAR_MIDDLE = 0.12f;           // of the screen's height: there it comes from below
constexpr float TIP = 0.8f;                    // where the fingertip is, from the target's middle to its edge
constexpr float REACH = 140;                   // canvas units from there to the middle of the hand
constexpr float HALF_WIDTH = 0.3f;             // of its fist, as a share of that

Rect WholeScreen() { return {0, 0, float(Screen::Width()), float(Screen::Height())}; }

Vec2 MiddleOf(const SceneObject& target) { return ScreenArea(*target.Find<UiRect>()).Center(); }

bool IsInView(const SceneObject& target) {
  return target.IsActive() && WholeScreen().Contains(MiddleOf(target));
}

/// By a popup.
bool IsCovered(const SceneObject& target) {
  const SceneObject* front = Raycasters::HitAt(MiddleOf(target)).object.Get();
  const UiRect* rect = front ? front->Find<UiRect>() : nullptr;
  return rect && rect->Canvas() != target.Find<UiRect>()->Canvas();
}

bool CanBeChosen(const SceneObject& thing) {
  const UiControl* control = thing.Find<UiControl>();
  const ItemButton* item = thing.Find<ItemButton>();
  return (!control || control->IsInteractable()) && !(item && (item->isChosen || item->IsLocked()));
}

/// Something there can be tapped; `isSeen`: and not only beside it.
bool IsTaken(Vec2 at, bool isSeen) {
  const SceneObject* front = Raycasters::HitAt(at).object.Get();
  if (!front || !front->FindInParents<PointerClickHandler>()) return false;
  const UiControl* control = front->FindInParents<UiControl>();
  return !control || (control->IsInteractable() && (!isSeen || ScreenArea(*control->Box()).Contains(at)));
}

/// Where the fingertip touches the target when the hand lies on that side.
Vec2 EdgeOf(const Rect& target, Vec2 side) {
  return target.Center() + side * (TIP / Vec2(side.x / target.width * 2, side.y / target.height * 2).Length());
}

/// Towards the middle of the screen, unless something else that can be tapped lies there.
Vec2 FreeSide(const Rect& target, float reach) {
  const Vec2 inwards = WholeScreen().Center() - target.Center(), below(0, -1);
  const Vec2 first = inwards.Length() < NEAR_MIDDLE * float(Screen::Height()) ? below : inwards.Normalized();
  for (const Vec2 side : {first, below, Vec2(0, 1), Vec2(-1, 0), Vec2(1, 0)}) {
    const Vec2 hand = EdgeOf(target, side) + side * reach;
    const Vec2 across = Vec2(-side.y, side.x) * (reach * HALF_WIDTH);
    if (WholeScreen().Contains(hand) && !IsTaken(hand, false) && !IsTaken(hand + across, true) && !IsTaken(hand - across, true)) return side;
  }
  return first;
}

}  // namespace

SceneObject* IdleHint::FindTarget() const {
  if (hasMade && done && IsInView(*done)) return idleTime > doneAfter ? done.Get() : nullptr;
  for (const Ref<SceneObject>& one : targets) {
    if (!one) continue;
    if (one->Find<UiGraphic>()) {
      if (IsInView(*one)) return one.Get();
      continue;
    }
    const auto& things = one->Children();
    for (size_t i = size_t(firstThing); i < things.size(); ++i)
      if (CanBeChosen(*things[i]) && IsInView(*things[i])) return things[i];
  }
  return nullptr;
}

void IdleHint::FrameStep() {
  idleTime = Touches::All().empty() ? idleTime + Clock::DeltaTime() : 0;
  if (shown && idleTime > 0 && IsInView(*shown)) return;
  Hide();
  shown = idleTime > after ? FindTarget() : nullptr;
  if (shown && IsCovered(*shown)) {
    idleTime = 0;
    shown = nullptr;
  }
  if (!shown) return;
  if (shown == done) doneAfter = 2 * std::max(doneAfter, after);
  Show(*shown);
}

void IdleHint::Show(const SceneObject& target) {
  const Rect area = ScreenArea(*target.Find<UiRect>());
  const bool isDrag = towards && shown != done;
  const Vec2 side = isDrag ? Vec2(0, -1) : FreeSide(area, REACH * hand->Find<UiRect>()->Canvas()->ScaleFactor());
  hand->SetPosition(Vec3(isDrag ? area.Center() : EdgeOf(area, side), hand->Position().z));
  hand->SetLocalAngle(isDrag ? 0 : std::atan2(side.y, side.x) * RAD_TO_DEG - OWN_ANGLE);
  hand->SetActive(true);
  GrowIn(hand.Get(), APPEAR_TIME);
  if (isDrag) Tweens::Move(hand.Get(), Vec3(MiddleOf(*towards), hand->Position().z), DRAG_TIME).SetEase(Ease::InOutSine).SetRepeat(-1);
}

void IdleHint::Hide() {
  if (!hand || !hand->IsActiveSelf()) return;
  Tweens::Cancel(hand.Get());
  hand->SetActive(false);
}

REGISTER_COMPONENT(IdleHint)
