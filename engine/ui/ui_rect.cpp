/*
 * Works out where a rectangle stands from its parent's size, its anchors, its size difference and
 * its anchored position, and writes that to the object's local position. Authored place and
 * margins are first folded into these plain values. Put remembers the anchor point and the
 * position it wrote; TakeAlong later compares the object with them and turns a direct move into a
 * new anchored position, so Put calls it before writing again. Settle puts the parents before the
 * rectangle itself, for answers in world or screen coordinates.
 */
#include "engine/ui/ui_rect.h"
#include <optional>
#include "engine/base/extent.h"
#include "engine/ui/layout_pass.h"
#include "engine/ui/ui_canvas.h"

namespace {

struct PlaceValues {
  Vec2 min, max, hook;
};

PlaceValues ValuesOf(UiPlace place) {
  auto at = [](float x, float y) { return PlaceValues{{x, y}, {x, y}, {x, y}}; };
  switch (place) {
    case UiPlace::Top: return at(0.5f, 1);
    case UiPlace::Bottom: return at(0.5f, 0);
    case UiPlace::Left: return at(0, 0.5f);
    case UiPlace::Right: return at(1, 0.5f);
    case UiPlace::TopLeft: return at(0, 1);
    case UiPlace::TopRight: return at(1, 1);
    case UiPlace::BottomLeft: return at(0, 0);
    case UiPlace::BottomRight: return at(1, 0);
    case UiPlace::Fill: return {{0, 0}, {1, 1}, {0.5f, 0.5f}};
    case UiPlace::FillTop: return {{0, 1}, {1, 1}, {0.5f, 1}};
    case UiPlace::FillBottom: return {{0, 0}, {1, 0}, {0.5f, 0}};
    case UiPlace::FillLeft: return {{0, 0}, {0, 1}, {0, 0.5f}};
    case UiPlace::FillRight: return {{1, 0}, {1, 1}, {1, 0.5f}};
    case UiPlace::FillWidth: return {{0, 0.5f}, {1, 0.5f}, {0.5f, 0.5f}};
    case UiPlace::FillHeight: return {{0.5f, 0}, {0.5f, 1}, {0.5f, 0.5f}};
    default: return at(0.5f, 0.5f);
  }
}

}  // namespace

void UiRect::FoldAuthored() {
  // Margins and place are emptied before Hook() is called below: it folds first, and with either
  // still set it would come back here without end.
  const auto [left, bottom, right, top] = std::exchange(margins, {});
  if (place != UiPlace::Free) {
    const PlaceValues values = ValuesOf(std::exchange(place, UiPlace::Free));
    anchorMin = values.min;
    anchorMax = values.max;
    hook = values.hook;
    // A start value that was left alone isn't meant where it stretches.
    if (anchorMin.x != anchorMax.x && size.x == START_SIZE.x) size.x = 0;
    if (anchorMin.y != anchorMax.y && size.y == START_SIZE.y) size.y = 0;
  }
  auto inset = [](float from, float to, float& length, float& at, float share) {
    // Left 10 and right 30 with the hook at 0.5 give a size difference of -40 and a shift of 10 -
    // 40 * 0.5 = -10.
    length = -(from + to);
    at += LerpFree(from, -to, share);
  };
  if (anchorMin.x != anchorMax.x && (left || right)) inset(left, right, size.x, anchoredPosition.x, Hook().x);
  if (anchorMin.y != anchorMax.y && (bottom || top)) inset(bottom, top, size.y, anchoredPosition.y, Hook().y);
}

// ---- Reading ----

UiRect* UiRect::ParentRect() const {
  const SceneObject* parent = Object()->Parent();
  if (!parent) return nullptr;
  if (parent != parentObject || !parentRect) {
    parentObject = parent;
    parentRect = parent->Find<UiRect>();
  }
  return parentRect.Get();
}

UiCanvas* UiRect::Canvas() const {
  UiCanvas* outermost = nullptr;
  for (const SceneObject* at = Object(); at; at = at->Parent())
    if (UiCanvas* canvas = at->Find<UiCanvas>()) outermost = canvas;
  return outermost;
}

Vec2 UiRect::Size() const {
  Fold();
  if (anchorMin == anchorMax) return size;
  UiRect* parent = ParentRect();
  // In a parent 400 wide, anchors 0 and 1 with a difference of -40 give 360. An axis whose anchors
  // coincide gets its plain size.
  return parent ? parent->Size() * (anchorMax - anchorMin) + size : size;
}

Rect UiRect::LocalArea() const {
  Vec2 now = Size();
  return {-Pivot().x * now.x, -Pivot().y * now.y, now.x, now.y};
}

Vec2 UiRect::AnchorPoint() const {
  UiRect* parent = ParentRect();
  if (!parent) return {};
  Rect area = parent->LocalArea();
  // Where the pivot lies at anchored position zero. In a parent from -200 to 200, a rectangle 100
  // wide with hook 0 and pivot 0.5, anchored at 0, gets -200 + 100 * 0.5 = -150.
  return area.Min() + area.Size() * (anchorMin + (anchorMax - anchorMin) * Hook()) + Size() * (pivot - Hook());
}

Vec2 UiRect::AnchoredPosition() const {
  Fold();
  const_cast<UiRect*>(this)->TakeAlong();
  return anchoredPosition;
}

Vec2 UiRect::OffsetMin() const { return AnchoredPosition() - size * Hook(); }
Vec2 UiRect::OffsetMax() const { return AnchoredPosition() + size * (Vec2{1, 1} - Hook()); }

std::array<Vec3, 4> UiRect::WorldCorners() const {
  Settle();
  Rect area = LocalArea();
  const Mat34& world = Object()->World();
  return {world.Point(area.Min()), world.Point({area.x, area.Top()}), world.Point(area.Max()), world.Point({area.Right(), area.y})};
}

Rect UiRect::WorldBounds() const {
  Extent extent;
  for (const Vec3& corner : WorldCorners()) extent.Add(corner.XY());
  return extent.Area();
}

Vec2 UiRect::FromScreen(Vec2 pixels) const {
  Settle();
  UiCanvas* canvas = Canvas();
  Camera* camera = canvas ? canvas->ViewCamera() : nullptr;
  Vec3 world = camera ? camera->ToWorld(pixels, Object()->Position().z) : Vec3(pixels, Object()->Position().z);
  return Object()->ToLocal(world).XY();
}

bool UiRect::HasExtent() const {
  const Mat34& world = Object()->World();
  return world.x.Dot(world.y.Cross(world.z)) != 0;         // else every point is its middle, see `Mat34::Inverse`
}

bool UiRect::ContainsScreenPoint(Vec2 pixels) const { return HasExtent() && LocalArea().Contains(FromScreen(pixels)); }

// ---- Changing ----

void UiRect::SetAnchors(Vec2 min, Vec2 max) {
  // Before the anchors change, since after a change of parent TakeAlong measures a direct move
  // from the current ones.
  TakeAlong();
  Fold();
  if (anchorMin == min && anchorMax == max) return;
  anchorMin = min;
  anchorMax = max;
  UiLayoutPass::MarkSize();
  Put();
}

void UiRect::SetPivot(Vec2 value) {
  TakeAlong();
  Fold();
  // A place may have set a hook apart from the pivot, so an equal pivot alone doesn't mean that
  // nothing changes.
  if (pivot == value && Hook() == value) return;
  pivot = value;
  hook.reset();
  UiLayoutPass::MarkSize();
  Put();
}

void UiRect::SetAnchoredPosition(Vec2 value) {
  Fold();
  TakeAlong();
  // Before the first Put an equal value still goes through: isPut then tells Created not to derive
  // the position from the object's.
  if (anchoredPosition == value && isPut) return;
  anchoredPosition = value;
  Put();
}

void UiRect::SetSizeDelta(Vec2 value) {
  Fold();
  if (size == value) return;
  size = value;
  UiLayoutPass::MarkSize();
  // The anchor point depends on the size where hook and pivot differ. Before the first Put this is
  // left to Created, which may still need the object's own position.
  if (isPut) Put();
}

void UiRect::SetOffsets(Vec2 min, Vec2 max) {
  SetSizeDelta(max - min);
  SetAnchoredPosition(min + (max - min) * Hook());
}

// With a parent of 400, a difference of -40 and a size of 360, asking for 300 gives -40 + 300 -
// 360 = -100.
void UiRect::SetSize(Vec2 value) { SetSizeDelta(SizeDelta() + value - Size()); }

// ---- Standing where the layout wants it ----

void UiRect::TakeAlong() {
  if (!isPut) return;
  Vec2 now = Object()->LocalPosition().XY();
  if (now == putAt) return;                      // a new parent keeps the anchored position then
  // Under the same parent the remembered anchor counts, not today's: put at 60 from anchor 50 and
  // moved to 75, the rectangle gets 25 even if the parent was resized meanwhile.
  anchoredPosition = now - (putParent == Object()->Parent() ? putAnchor : AnchorPoint());
  putAt = now;
}

void UiRect::Put() {
  Fold();
  TakeAlong();
  putAnchor = AnchorPoint();
  putParent = Object()->Parent();
  putAt = putAnchor + anchoredPosition;
  isPut = true;
  Object()->SetLocalPosition({putAt, Object()->LocalPosition().z});
}

void UiRect::Settle() const {
  if (UiRect* parent = ParentRect()) parent->Settle();
  const_cast<UiRect*>(this)->Put();
}

void UiRect::LayoutNow() {
  Settle();
  UiLayoutPass::Arrange(this);
}

void UiRect::Created() {
  // Made at a point of the world, or moved while it was hidden: it stays there.
  if (const Vec2 now = Object()->LocalPosition().XY(); !isPut && now != Vec2{}) {
    Fold();
    anchoredPosition = now - AnchorPoint();
  }
  Put();
}

void UiRect::Enabled() { UiLayoutPass::MarkTree(); }
void UiRect::Disabled() { UiLayoutPass::MarkTree(); }

// ---- Over time ----

Tween UiRect::MoveTo(Vec2 target, float seconds) {
  return Tweens::Value(Object(), 0, 1, seconds, [self = Ref<UiRect>(this), target, start = std::optional<Vec2>()](float share) mutable {
    if (!self) return;
    // Read at the first step, not when the tween is made, so it starts from where the rectangle is
    // by then.
    if (!start) start = self->AnchoredPosition();
    self->SetAnchoredPosition(*start + (target - *start) * share);
  });
}

