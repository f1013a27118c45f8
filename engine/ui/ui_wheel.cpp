/*
 * Keeps a wheel of items turning and gives cells only to those in view. A drag moves the shared
 * position, counted in items; its end, a scroll or ScrollTo starts a timed turn to a whole one.
 * LateStep runs that turn, measures the speed and has FillView place the cells. The source is
 * asked only while its owner lives.
 */
#include "engine/ui/ui_wheel.h"
#include "engine/scene/clock.h"

namespace {

constexpr float CARRY_TIME = 0.25f;              // seconds by which a thrown wheel runs on
constexpr float LONGEST_REST = 0.9f, SHORTEST_REST = 0.2f;

}  // namespace

// The position stays; if the new list is shorter, LateStep turns back to its last item.
void UiWheel::Build(UiListSource* newSource) {
  source = newSource;
  owner = dynamic_cast<Entity*>(newSource);
  Refresh();
}

void UiWheel::Refresh() {
  for (UiList::Cell& cell : cells)
    if (cell.object && cell.index < Count()) source->SetCell(cell.object.Get(), cell.index);
  FillView();
}

int UiWheel::Nearest() const { return std::clamp(int(std::lround(position)), 0, std::max(0, Count() - 1)); }

void UiWheel::JumpTo(float newPosition) {
  position = newPosition;
  velocity = length = 0;
  FillView();
}

void UiWheel::ScrollTo(int index, float seconds) {
  to = float(std::clamp(index, 0, std::max(0, Count() - 1)));
  from = position;
  // Kept above 0, as a length of 0 means that no turn is under way.
  length = std::max(seconds, 1e-3f);
  time = 0;
  selects = false;
}

void UiWheel::OnDragPossible(const PointerEvent&) { if (finger < 0) velocity = length = 0; }

void UiWheel::OnDragBegin(const PointerEvent& event) {
  if (finger >= 0) return;
  finger = event.finger;
  grabbedAt = Box()->FromScreen(event.position).y;
  grabbedPosition = position;
  length = 0;
}

void UiWheel::OnDrag(const PointerEvent& event) {
  if (event.finger != finger) return;
  float pulled = grabbedPosition + (Box()->FromScreen(event.position).y - grabbedAt) / spacing;
  float inside = std::clamp(pulled, 0.0f, float(std::max(0, Count() - 1)));
  // With five items, a pull to 4.9 gives 4 + 0.9 / 3 = 4.3.
  position = inside + (pulled - inside) / 3;     // the ends give way only a little
}

void UiWheel::OnDragEnd(const PointerEvent& event) {
  if (event.finger != finger) return;
  finger = -1;
  // From 3.2 at 6 items per second: 3.2 + 1.5 = 4.7, so item 5, reached in 1.8 * 0.15 = 0.27
  // seconds.
  int target = int(std::lround(position + velocity * CARRY_TIME));
  ScrollTo(target, std::clamp(std::abs(float(target) - position) * 0.15f, SHORTEST_REST, LONGEST_REST));
  selects = true;
}

void UiWheel::OnScroll(const PointerEvent& event) {
  ScrollTo(int(std::lround(position - Sign(event.scroll.y))), SHORTEST_REST);
  selects = true;
}

void UiWheel::Disabled() {
  UiPart::Disabled();
  // If the end of a drag isn't reported after this, the old finger would block later drags.
  finger = -1;
}

void UiWheel::LateStep() {
  float frame = std::min(Clock::UnscaledDeltaTime(), 0.1f), before = shown;
  if (length > 0) {
    time += frame;
    bool isThere = time >= length;
    position = isThere ? to : LerpFree(from, to, Eased(Ease::OutCubic, time / length));
    if (isThere) {
      // All is at rest before the event, so a handler may start another turn; the return then
      // leaves that alone.
      length = velocity = 0;
      FillView();
      if (std::exchange(selects, false)) onSelected.Raise(int(to));
      return;
    }
  } else if (finger < 0 && position != float(Nearest())) {
    ScrollTo(Nearest(), SHORTEST_REST);          // held still and let go between two items
  }
  // Until the first fill `shown` is -1e9, which would give a senseless speed.
  if (frame > 0 && before > -1e8f && (finger >= 0 || length > 0)) velocity = Lerp(velocity, (position - before) / frame, frame * 20);
  if (position != shown) FillView();
}

void UiWheel::FillView() {
  shown = position;
  float half = Box()->Height() / 2;
  // On a round wheel the items crowd together towards the edges.
  float radius = bend > 0 ? half / std::sin(bend * DEG_TO_RAD) : 0;
  // With half 300, bend 70 and spacing 120 the radius is about 319 and the reach 390, or 3.25
  // items: at position 5 that means items 2 to 8, against 3 to 7 on a flat wheel.
  float reach = bend > 0 ? radius * bend * DEG_TO_RAD : half;
  int first = std::max(0, int(std::ceil(position - reach / spacing))), last = std::min(Count() - 1, int(std::floor(position + reach / spacing)));

  std::erase_if(cells, [&](const UiList::Cell& cell) {
    if (cell.object && cell.index >= first && cell.index <= last) return false;
    if (cell.object) spare.push_back(cell.object);
    return true;
  });
  for (int i = first; i <= last; ++i) {
    if (std::ranges::any_of(cells, [i](const UiList::Cell& cell) { return cell.index == i; })) continue;
    SceneObject* object = spare.empty() ? nullptr : spare.back().Get();
    if (!spare.empty()) spare.pop_back();
    if (!object) object = cellTemplate.Instantiate(Object());
    if (!object) return;
    object->SetActive(true);
    cells.push_back({i, object});
    source->SetCell(object, i);
  }
  // Only now, so that a cell reused in this call isn't switched off and on again.
  for (const Ref<SceneObject>& object : spare)
    if (object) object->SetActive(false);
  std::sort(cells.begin(), cells.end(), [](const UiList::Cell& a, const UiList::Cell& b) { return a.index < b.index; });

  for (const UiList::Cell& cell : cells) {
    UiRect* rect = cell.object ? cell.object->Find<UiRect>() : nullptr;
    if (!rect) continue;
    float along = (cell.index - position) * spacing;
    float angle = bend > 0 ? along / radius : 0;
    rect->SetAnchoredPosition({rect->AnchoredPosition().x, bend > 0 ? -radius * std::sin(angle) : -along});
    // At 70 degrees the cosine is 0.34: a third of the height, but still 0.74 of the width.
    cell.object->SetLocalScale({0.6f + 0.4f * std::cos(angle), std::cos(angle), 1});
  }
}
