/*
 * Turns touches and the wheel into calls on the handlers of scene objects. Step hands each touch
 * to Follow, which keeps one running Press per finger and leads it through Begin, Move and End.
 * Begin settles which objects take the press, the click and the drag; what follows decides between
 * click and drag. End only marks a press as over, and the next Step removes it, as callers may
 * still be using it. All fingers share lastClick, by which quick series of taps are recognised.
 */
#include "engine/ui/pointer.h"
#include "engine/base/find.h"
#include "engine/device/device.h"
#include "engine/device/touch.h"
#include "engine/scene/clock.h"
#include "engine/ui/raycaster.h"

// Each finger keeps what it went down on until it lifts. Handlers may destroy or switch off anything, so every step
// goes by references and looks again.

namespace {

struct Press {
  PointerEvent event;
  std::vector<Ref<SceneObject>> hovered;         // the hit object and its parents, inner first
  Ref<SceneObject> pressHandler, clickHandler, dragHandler;
  bool canClick = false;
  bool over = false;
};
// Held by pointer, so a Press keeps its address when another is added.
std::vector<std::unique_ptr<Press>> presses;     // handlers may add and end some

constexpr float SLIP = 0.25f;                    // inches by which a small finger slips in a tap
constexpr float SAME_PLACE = 0.75f;              // inches between the taps of one series
constexpr double SECOND_TAP_TIME = 0.5, SERIES_TIME = 1;      // seconds in which it may come, and those after it
struct {
  Ref<SceneObject> taker;
  Vec2 position;
  // Starting in the past keeps a tap at time 0 from counting as part of a series.
  double time = -SERIES_TIME, latestTap = -SERIES_TIME;
} lastClick;

bool IsAlive(const SceneObject* object) { return object && object->IsActive() && !object->IsEnding(); }

/// Calls the handlers of one kind on an object.
template <class Handler, class Call>
void Tell(const Ref<SceneObject>& object, Call call) {
  if (!IsAlive(object.Get())) return;
  // A copy, because a handler may add or remove components while the list is walked; each is
  // checked again just before its call.
  std::vector<Ref<Component>> components(object->Components().begin(), object->Components().end());
  for (const Ref<Component>& component : components) {
    if (!component || !component->IsActiveAndEnabled() || component->IsEnding()) continue;
    if (auto* handler = dynamic_cast<Handler*>(component.Get())) Guarded(component->Type().name, [&] { call(*handler); });
  }
}

/// The object, or the nearest of its parents, that handles something.
template <class Handler, class Accept>
SceneObject* Nearest(SceneObject* object, Accept accept) {
  for (; object; object = object->Parent())
    for (Component* component : object->Components())
      if (auto* handler = dynamic_cast<Handler*>(component); handler && component->IsActiveAndEnabled() && accept(*handler)) return object;
  return nullptr;
}
template <class Handler>
SceneObject* Nearest(SceneObject* object) { return Nearest<Handler>(object, [](Handler&) { return true; }); }

SceneObject* NearestClick(const PointerEvent& event) {
  return Nearest<PointerClickHandler>(event.hit.object.Get(), [&](PointerClickHandler& handler) { return handler.TakesClick(event); });
}

/// What the thing says that the finger may drag.
template <class Question>
bool DraggedSays(const Press& press, Question question) {
  SceneObject* object = press.dragHandler.Get();
  // A parent that agrees doesn't count: Nearest then returns the parent, which is not the object.
  return object && Nearest<PointerDragHandler>(object, question) == object;
}

/// A tap that has slipped off its edge still means what it began on, if that can be touched there yet.
bool IsClick(Press& press) {
  if (!press.canClick || !press.clickHandler) return false;
  PointerEvent& event = press.event;
  // This changes the event too: after a short slip the hit goes back to what lies under the press
  // position, and the click handler sees that hit.
  if (NearestClick(event) != press.clickHandler.Get() && !event.HasSlippedFar()) event.hit = Raycasters::HitAt(event.pressPosition);
  return NearestClick(event) == press.clickHandler.Get();
}

// `time` is the last real click, `latestTap` also moves with swallowed taps. After a click at
// 10.0, taps at 10.4 and 10.8 belong to its series; one at 11.1 doesn't, being 1.1 seconds behind
// the click.
bool IsSeries(double now) { return now - lastClick.latestTap <= SECOND_TAP_TIME && now - lastClick.time <= SERIES_TIME; }

/// Who taps twice or on and on means the same thing, not a button that has taken its place in between. In the world things move
/// by themselves: there the player aims anew.
bool MeansWhatWasThere(const Press& press) {
  // True means that the tap is swallowed: it follows quickly on a click that another object took,
  // and its target now lies where that click was. A target elsewhere was aimed at and may be
  // clicked.
  if (!IsSeries(Clock::UnscaledTime()) || press.clickHandler == lastClick.taker) return false;
  if (!dynamic_cast<UiRaycaster*>(press.event.hit.raycaster.Get())) return false;
  PointerEvent there;
  there.position = there.pressPosition = lastClick.position;
  there.hit = Raycasters::HitAt(there.position);
  return NearestClick(there) == press.clickHandler.Get();
}

void Hover(Press& press, SceneObject* now) {
  if (now ? !press.hovered.empty() && press.hovered.front() == now : press.hovered.empty()) return;
  std::vector<Ref<SceneObject>> before = std::move(press.hovered);
  press.hovered.clear();
  for (SceneObject* at = now; at; at = at->Parent()) press.hovered.push_back(at);
  std::vector<Ref<SceneObject>> after = press.hovered;
  // Exits come before entries, and parents common to both lists get neither: when a finger goes
  // from one button to its neighbour in a panel, the panel hears nothing.
  for (const Ref<SceneObject>& object : before)
    if (!Contains(after, object)) Tell<PointerHoverHandler>(object, [&](PointerHoverHandler& handler) { handler.OnPointerExit(press.event); });
  for (const Ref<SceneObject>& object : after)
    if (!Contains(before, object)) Tell<PointerHoverHandler>(object, [&](PointerHoverHandler& handler) { handler.OnPointerEnter(press.event); });
}

void LiftFrom(Press& press) {
  // Cleared before the call, so OnPointerUp comes once per press even if the handler leads back
  // here.
  Ref<SceneObject> handler = std::exchange(press.pressHandler, nullptr);
  Tell<PointerPressHandler>(handler, [&](PointerPressHandler& to) { to.OnPointerUp(press.event); });
}

void Begin(Press& press) {
  PointerEvent& event = press.event;
  event.pressed = event.hit.object;
  Hover(press, event.hit.object.Get());
  // Read only after Hover, whose handlers may have destroyed the object.
  SceneObject* target = event.hit.object.Get();
  press.pressHandler = Nearest<PointerPressHandler>(target);
  press.dragHandler = Nearest<PointerDragHandler>(target);
  press.clickHandler = NearestClick(event);
  press.canClick = !MeansWhatWasThere(press);
  if (!press.canClick) lastClick.latestTap = Clock::UnscaledTime();
  if (DraggedSays(press, [](PointerDragHandler& handler) { return handler.RunsFast(); })) press.canClick = false;
  Tell<PointerDragHandler>(press.dragHandler, [&](PointerDragHandler& handler) { handler.OnDragPossible(event); });
  Tell<PointerPressHandler>(press.pressHandler, [&](PointerPressHandler& handler) { handler.OnPointerDown(event); });
}

void Move(Press& press) {
  PointerEvent& event = press.event;
  Hover(press, event.hit.object.Get());
  if (!event.isDragging) {
    if (!press.dragHandler || Distance(event.position, event.pressPosition) < Pointers::DragThreshold()) return;
    // At 300 dpi a drag can begin from 24 pixels if the handler takes it; beyond 75 it begins
    // without asking. Until then the press may still become a click.
    if (!event.HasSlippedFar() && !DraggedSays(press, [&](PointerDragHandler& handler) { return handler.TakesDrag(event); })) return;
    event.isDragging = true;
    event.dragged = press.dragHandler;
    press.canClick = false;                      // for good, however short the drag is
    // An object that takes both press and drag stays pressed until the finger lifts.
    if (press.pressHandler != press.dragHandler) LiftFrom(press);
    Tell<PointerDragHandler>(press.dragHandler, [&](PointerDragHandler& handler) { handler.OnDragBegin(event); });
  }
  if (event.delta != Vec2{}) Tell<PointerDragHandler>(press.dragHandler, [&](PointerDragHandler& handler) { handler.OnDrag(event); });
}

// A canceled press still sends its up, drag end and exits, but no click and no drop.
void End(Press& press, bool canceled) {
  // Set before any handler runs, so a second End for the same press does nothing.
  if (std::exchange(press.over, true)) return;
  PointerEvent& event = press.event;
  LiftFrom(press);
  if (!canceled && IsClick(press)) {
    // Noted before the call, as the handler may destroy the object that took the click.
    lastClick = {press.clickHandler, event.pressPosition, Clock::UnscaledTime(), Clock::UnscaledTime()};
    Tell<PointerClickHandler>(press.clickHandler, [&](PointerClickHandler& handler) { if (handler.TakesClick(event)) handler.OnPointerClick(event); });
  }
  if (event.isDragging) {
    if (!canceled)
      Tell<PointerDropHandler>(Nearest<PointerDropHandler>(event.hit.object.Get()), [&](PointerDropHandler& handler) { handler.OnDrop(event); });
    Tell<PointerDragHandler>(press.dragHandler, [&](PointerDragHandler& handler) { handler.OnDragEnd(event); });
  }
  Hover(press, nullptr);
}

Press* FindPress(int finger) {
  for (auto& press : presses)
    if (press->event.finger == finger && !press->over) return press.get();
  return nullptr;
}

void Follow(const Touch& touch) {
  Press* press = FindPress(touch.finger);
  if (touch.phase == TouchPhase::Began) {
    // A finger that goes down again without having lifted cancels its old press.
    if (press) End(*press, true);
    press = presses.emplace_back(std::make_unique<Press>()).get();
    press->event.finger = touch.finger;
    press->event.pressPosition = touch.position;
  }
  if (!press) return;
  press->event.position = touch.position;
  press->event.delta = touch.delta;
  press->event.hit = Raycasters::HitAt(touch.position);
  if (touch.phase == TouchPhase::Began) return Begin(*press);
  // A lifting touch moves first, so its last stretch can still begin or continue a drag.
  if (touch.phase != TouchPhase::Canceled) Move(*press);
  if (touch.HasEnded()) End(*press, touch.phase == TouchPhase::Canceled);
}

}  // namespace

bool PointerEvent::HasSlippedFar() const { return Distance(position, pressPosition) > SLIP * Device::Dpi(); }

int Pointers::DragThreshold() { return std::max(1, int(std::lround(8 * Device::Dpi() / 100))); }

const PointerEvent* Pointers::Find(int finger) {
  Press* press = FindPress(finger);
  return press ? &press->event : nullptr;
}

// Ends the drag quietly, without OnDragEnd. With dragHandler cleared, Move can't start another for
// this press, and it won't become a click either, as canClick went when the drag began.
void Pointers::EndDrags(const SceneObject* dragged) {
  for (const std::unique_ptr<Press>& press : presses)
    if (press->event.isDragging && press->event.dragged.Get() == dragged) {
      press->event.isDragging = false;
      press->dragHandler = nullptr;
    }
}

// True for a tap that continues a series near the last click when the object that took that click
// is gone or inactive. It also keeps the series going.
bool Pointers::GoesOnTapping(Vec2 at) {
  const double now = Clock::UnscaledTime();
  if (!IsSeries(now) || IsAlive(lastClick.taker.Get()) || Distance(at, lastClick.position) > SAME_PLACE * Device::Dpi()) return false;
  lastClick.latestTap = now;
  return true;
}

void Pointers::Step() {
  std::erase_if(presses, [](const std::unique_ptr<Press>& press) { return press->over; });
  static std::vector<Touch> touches;             // whoever is told may change them
  touches = Touches::All();
  for (const Touch& touch : touches) Follow(touch);

  if (Touches::Wheel() == Vec2{}) return;
  PointerEvent event;
  event.position = event.pressPosition = Touches::WheelPosition();
  event.scroll = Touches::Wheel();
  event.hit = Raycasters::HitAt(event.position);
  Tell<PointerScrollHandler>(Nearest<PointerScrollHandler>(event.hit.object.Get()), [&](PointerScrollHandler& handler) { handler.OnScroll(event); });
}

// Handlers aren't told: running presses vanish without an up, a drag end or an exit.
void Pointers::Reset() {
  presses.clear();
  lastClick = {};
}
