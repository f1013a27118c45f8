/*
 * Scrolls a content rectangle by changing its anchored position. Drag events place the content
 * from where it was grabbed, while LateStep measures its speed; once the finger is gone, LateStep
 * lets that speed run out or brings the content back to an allowed place. Missing is the shared
 * measure of how far it is from there, used by dragging, wheel, ScrollTo and gliding. A tween on
 * the content's object has precedence over gliding, and a new drag cancels it. The bars are
 * refreshed at the end of each step that isn't skipped, and report back through their events.
 */
#include "engine/ui/ui_scroll_view.h"
#include "engine/scene/clock.h"

namespace {

constexpr float REST_SPEED = 8;                  // units per second, below which it stands still
constexpr float FAST = 600;                      // units per second: half a shop's item before a finger is down

/// How far a pulled edge gives way: less and less, at most a view's length.
float Give(float pull, float view) {
  if (view <= 0) return 0;
  // With a view of 400, a pull of 100 gives about 48 and one of 400 about 142.
  return (1 - 1 / (std::abs(pull) * 0.55f / view + 1)) * view * Sign(pull);
}

}  // namespace

// ---- Where the content is ----

Rect UiScrollView::ContentArea() const {
  Vec3 scale = content->Object()->LocalScale();
  Rect area = content->LocalArea();
  // Corner 0 is the lower left one. Only the content's own scale is applied to the size below,
  // which fits a content that hangs unrotated and directly in this object.
  Vec2 origin = Object()->ToLocal(content->WorldCorners()[0]).XY();
  return {origin.x, origin.y, area.width * scale.x, area.height * scale.y};
}

Vec2 UiScrollView::Missing(const Rect& area) const {
  Rect view = Box()->LocalArea();
  auto missing = [](float min, float max, float viewMin, float viewMax, float hook) {
    float room = (viewMax - viewMin) - (max - min);
    // A content of 300 in a view from 0 to 400 rests at 0 with hook 0 and at 100 with hook 1.
    if (room > 0) return viewMin + room * hook - min;      // smaller than the view: it rests where it hangs
    // A content from 50 to 650 in that view gives -50. It is at least as long as the view here, so
    // it can't leave a gap at both ends.
    return min > viewMin ? viewMin - min : max < viewMax ? viewMax - max : 0.0f;
  };
  Vec2 hook = content->Hook();
  return {horizontal ? missing(area.x, area.Right(), view.x, view.Right(), hook.x) : 0,
          vertical ? missing(area.y, area.Top(), view.y, view.Top(), hook.y) : 0};
}

void UiScrollView::MoveContent(Vec2 by) {
  if (by == Vec2{}) return;
  content->SetAnchoredPosition(content->AnchoredPosition() + by);
}

Vec2 UiScrollView::NormalizedPosition() const {
  if (!content) return {0, 1};
  Rect area = ContentArea(), view = Box()->LocalArea();
  Vec2 hidden = area.Size() - view.Size();
  // With 1000 of content in a view of 400, 600 are hidden; starting 150 left of the view it is at
  // 0.25. A pulled edge gives values beyond 0..1.
  return {hidden.x > 0.01f ? (view.x - area.x) / hidden.x : 0, hidden.y > 0.01f ? (view.y - area.y) / hidden.y : 1};
}

void UiScrollView::SetNormalizedPosition(Vec2 value) {
  if (!content) return;
  Rect area = ContentArea(), view = Box()->LocalArea();
  Vec2 hidden = area.Size() - view.Size();
  velocity = {};
  MoveContent({hidden.x > 0.01f ? view.x - value.x * hidden.x - area.x : 0, hidden.y > 0.01f ? view.y - value.y * hidden.y - area.y : 0});
}

void UiScrollView::ScrollTo(const UiRect* part, float seconds) {
  if (!content || !part) return;
  auto corners = part->WorldCorners();
  Vec2 low = Object()->ToLocal(corners[0]).XY(), high = Object()->ToLocal(corners[2]).XY();
  Rect view = Box()->LocalArea(), area = ContentArea();
  // The shortest way into view: a part from 450 to 550 in a view from 0 to 400 moves by -150. One
  // that sticks out at both ends is aligned at its lower one.
  auto by = [](float min, float max, float viewMin, float viewMax) { return min < viewMin ? viewMin - min : max > viewMax ? viewMax - max : 0.0f; };
  Vec2 move{horizontal ? by(low.x, high.x, view.x, view.Right()) : 0, vertical ? by(low.y, high.y, view.y, view.Top()) : 0};
  move += Missing({area.x + move.x, area.y + move.y, area.width, area.height});
  // LateStep leaves the speed alone during a tween, so an old one would go on after it.
  velocity = {};
  if (seconds <= 0) return MoveContent(move);
  content->MoveTo(content->AnchoredPosition() + move, seconds).SetEase(Ease::OutQuad).SetUnscaled();
}

// ---- Under the finger ----

void UiScrollView::OnDragPossible(const PointerEvent&) { velocity = {}; }

bool UiScrollView::RunsFast() const { return velocity.Length() > FAST; }

bool UiScrollView::TakesDrag(const PointerEvent& event) const {
  if (!CanBeMoved()) return false;
  const Vec2 way = event.position - event.pressPosition, hidden = ContentArea().Size() - Box()->LocalArea().Size();
  // Only ways with something to scroll count: in a purely vertical list, 30 units across and 4
  // down count as 4.
  auto goes = [this](bool isOpen, float length) { return isOpen && (length > 0.01f || edges == UiEdges::Free); };
  return Vec2(goes(horizontal, hidden.x) ? way.x : 0, goes(vertical, hidden.y) ? way.y : 0).Length() >= float(Pointers::DragThreshold());
}

void UiScrollView::OnDragBegin(const PointerEvent& event) {
  if (!CanBeMoved() || finger >= 0) return;
  finger = event.finger;
  Tweens::Cancel(content->Object());
  grabbedAt = Box()->FromScreen(event.position - event.delta);         // on a slow phone a flick has only this one frame
  contentStart = lastPosition = content->AnchoredPosition();
}

void UiScrollView::OnDrag(const PointerEvent& event) {
  if (event.finger != finger || !content) return;
  Vec2 moved = Box()->FromScreen(event.position) - grabbedAt;
  // Always from the start of the drag, so that the give at an edge follows from the whole pull and
  // doesn't add up from event to event.
  Vec2 target = contentStart + Vec2{horizontal ? moved.x : 0, vertical ? moved.y : 0};
  Vec2 now = content->AnchoredPosition();
  Rect area = ContentArea(), view = Box()->LocalArea();
  Vec2 missing = edges == UiEdges::Free ? Vec2{} : Missing({area.x + target.x - now.x, area.y + target.y - now.y, area.width, area.height});
  target += missing;
  // Pulled 100 past an edge in a view of 400, the content was just set back to the edge and now
  // stands about 48 beyond it.
  if (edges == UiEdges::Elastic) target -= Vec2{Give(missing.x, view.width), Give(missing.y, view.height)};
  content->SetAnchoredPosition(target);
}

void UiScrollView::OnDragEnd(const PointerEvent& event) {
  if (event.finger == finger) finger = -1;
}

void UiScrollView::OnScroll(const PointerEvent& event) {
  if (!CanBeMoved()) return;
  Vec2 by = event.scroll * -wheelStep;
  // With the default step, a scroll of -1 in y moves the content by -60 in x.
  if (!vertical) by = {by.x - by.y, 0};          // a plain wheel moves it too
  if (!horizontal) by.x = 0;
  MoveContent(by);
  MoveContent(Missing(ContentArea()));
}

void UiScrollView::Disabled() {
  UiPart::Disabled();
  // A finger left here would make OnDragBegin turn others away.
  finger = -1;
  velocity = {};
}

// ---- Gliding on and springing back ----

void UiScrollView::LateStep() {
  if (!content || isOpening) return;
  float time = std::min(Clock::UnscaledDeltaTime(), 0.1f);
  if (time <= 0) return;
  Vec2 now = content->AnchoredPosition();
  if (finger >= 0) {
    // Blended over frames, so one uneven frame doesn't decide the speed: at 60 frames per second
    // each new measurement counts a quarter.
    velocity = inertia ? Lerp(velocity, (now - lastPosition) / time, time * 15) : Vec2{};
  } else if (!Tweens::IsRunning(content->Object())) {
    Vec2 missing = edges == UiEdges::Free ? Vec2{} : Missing(ContentArea());
    if (velocity != Vec2{} || missing != Vec2{}) {
      Vec2 next = now;
      Glide(next.x, velocity.x, missing.x, time);
      Glide(next.y, velocity.y, missing.y, time);
      content->SetAnchoredPosition(next);
      if (edges == UiEdges::Clamped) MoveContent(Missing(ContentArea()));
    }
  }
  lastPosition = content->AnchoredPosition();
  ShowBars();
}

void UiScrollView::Glide(float& at, float& speed, float missing, float time) const {
  if (missing != 0 && edges == UiEdges::Elastic) {
    float target = at + missing;
    at = SmoothDamp(at, target, speed, elasticity, time);
    // The damping only creeps towards its target, so the last bit is skipped to bring the speed to
    // exactly zero.
    if (std::abs(target - at) < 0.5f && std::abs(speed) < REST_SPEED) {
      at = target;
      speed = 0;
    }
    return;
  }
  if (missing != 0) {
    at += missing;
    speed = 0;
    return;
  }
  // The power makes the slowing independent of the frame rate: at 0.135, a speed of 1000 is 367
  // after half a second and 135 after a whole one.
  speed *= inertia ? std::pow(glide, time) : 0;
  if (std::abs(speed) < REST_SPEED) speed = 0;
  at += speed * time;
}

void UiScrollView::ShowBars() {
  if (!horizontalBar && !verticalBar) return;
  // Subscribes once, at the first step that finds a bar; a bar assigned after that gets no
  // subscription.
  if (!std::exchange(hasBars, true)) {
    if (horizontalBar) horizontalBar->onChanged.Add(this, [this](float value) { SetHorizontalPosition(value); });
    if (verticalBar) verticalBar->onChanged.Add(this, [this](float value) { SetVerticalPosition(value); });
  }
  Vec2 position = NormalizedPosition(), view = Box()->Size(), whole = ContentArea().Size();
  auto show = [&](UiScrollbar* bar, float value, float seen, float all) {
    if (!bar) return;
    // Set raises no event. SetValue would come back through SetNormalizedPosition, which ends the
    // glide. A view of 400 on 1000 gives a handle of 0.4.
    bar->Set(value, all > seen ? seen / all : 1);
    if (hidesBars) bar->Object()->SetActive(all > seen + 0.5f);
  };
  show(horizontalBar.Get(), position.x, view.x, whole.x);
  show(verticalBar.Get(), position.y, view.y, whole.y);
}
