/*
 * Measures the children of a layout and places them in a row, a column or a grid, and fits single
 * rectangles to their content or to a ratio. Measuring and placing share the same helpers, so the
 * size a layout asks for matches what it later hands out. Widths are settled before heights
 * throughout, because the height of a wrapping text depends on its width.
 */
#include "engine/ui/ui_layout.h"
#include "engine/ui/layout_pass.h"

// Sizes are asked from below (what does a child need?) and given from above (what does it get?). Asking changes nothing.

namespace {

Vec2 NaturalSizeOf(const UiRect* rect, float width) {
  const SceneObject* object = rect->Object();
  Vec2 natural;
  if (auto* layout = object->Find<UiLayout>()) natural = layout->NaturalSize(width);
  else
    for (UiGraphic* graphic : object->FindAll<UiGraphic>()) {
      Vec2 one = graphic->NaturalSize(width);
      natural = {std::max(natural.x, one.x), std::max(natural.y, one.y)};
    }
  // The item's own size replaces the measured one per axis, and the smallest size comes last, so
  // it wins over both. Shown 40 x 10, natural {0, 20} and smallest {50, 30} give 50 x 30.
  if (auto* item = object->Find<UiLayoutItem>()) {
    if (item->natural.x > 0) natural.x = item->natural.x;
    if (item->natural.y > 0) natural.y = item->natural.y;
    natural = {std::max(natural.x, item->smallest.x), std::max(natural.y, item->smallest.y)};
  }
  return natural;
}

/// What a child will measure once it has fitted itself.
Vec2 FittedSize(const UiRect* rect) {
  Vec2 size = rect->Size();
  auto* layout = rect->Object()->Find<UiLayout>();
  auto* fit = rect->Object()->Find<UiFit>();
  if ((layout && layout->IsEnabled() && layout->fitWidth) || (fit && fit->IsEnabled() && fit->width)) size.x = NaturalSizeOf(rect, 0).x;
  // Asks with the width found just above, which the rectangle itself may not have yet.
  if ((layout && layout->IsEnabled() && layout->fitHeight) || (fit && fit->IsEnabled() && fit->height)) size.y = NaturalSizeOf(rect, size.x).y;
  return size;
}

std::vector<UiRect*> ChildrenOf(const SceneObject* object, bool reversed) {
  std::vector<UiRect*> children;
  for (SceneObject* child : object->Children()) {
    UiRect* rect = child->IsActiveSelf() ? child->Find<UiRect>() : nullptr;
    auto* item = rect ? child->Find<UiLayoutItem>() : nullptr;
    if (rect && !(item && item->ignored)) children.push_back(rect);
  }
  if (reversed) std::reverse(children.begin(), children.end());
  return children;
}

/// Places a child by the distance of its upper left corner from that of its parent.
void Place(UiRect* child, Vec2 corner, Vec2 size) {
  child->SetAnchors({0, 1}, {0, 1});
  // Offsets go up while `corner` counts down: corner {10, 20} and size {100, 30} give offsets from
  // {10, -50} to {110, -20}.
  child->SetOffsets({corner.x, -corner.y - size.y}, {corner.x + size.x, -corner.y});
}

float& Along(Vec2& v, bool horizontal) { return horizontal ? v.x : v.y; }
float Along(const Vec2& v, bool horizontal) { return horizontal ? v.x : v.y; }

}  // namespace

struct UiLayout::Slot {
  UiRect* child;
  Vec2 size;
};

std::vector<UiLayout::Slot> UiLayout::Slots(float width) const {
  std::vector<Slot> slots;
  for (UiRect* child : ChildrenOf(Object(), reversed)) {
    Vec2 size = FittedSize(child);
    if (sizesWidth) size.x = NaturalSizeOf(child, 0).x;
    // Must come before the height is asked, so that it is the height at the stretched width. A
    // width of 0 means it isn't known yet.
    if (stretchWidth && flow == UiFlow::Vertical && width > 0) size.x = width;
    if (sizesHeight) size.y = NaturalSizeOf(child, size.x).y;
    slots.push_back({child, size});
  }
  return slots;
}

int UiLayout::Columns(float width, int count) const {
  if (columns > 0) return columns;
  // Rounds up: 7 children in 3 rows need 3 columns. At least one column is returned in each case,
  // since callers divide by it.
  if (rows > 0) return std::max(1, (count + rows - 1) / rows);
  // The last column needs no spacing after it, so one is added to the width: 320 with cells of 100
  // and spacing 10 gives 330 / 110 = 3. The small extra keeps rounding errors from losing a
  // column.
  return std::max(1, int((width + spacing.x + 0.01f) / (cell.x + spacing.x)));
}

Vec2 UiLayout::NaturalSize(float width) const {
  Vec2 inner, edges{padding[0] + padding[2], padding[1] + padding[3]};
  if (flow == UiFlow::Grid) {
    int count = int(ChildrenOf(Object(), false).size());
    if (!count) return edges;
    int across = std::min(count, Columns((width > 0 ? width : Box()->Width()) - edges.x, count)), down = (count + across - 1) / across;
    return edges + Vec2{across * (cell.x + spacing.x), down * (cell.y + spacing.y)} - spacing;
  }
  bool horizontal = flow == UiFlow::Horizontal;
  std::vector<Slot> slots = Slots(width > 0 ? width - edges.x : 0);
  for (const Slot& slot : slots) {
    Along(inner, horizontal) += Along(slot.size, horizontal);
    Along(inner, !horizontal) = std::max(Along(inner, !horizontal), Along(slot.size, !horizontal));
  }
  // The check matters: with no slots the unsigned `size() - 1` would wrap to a huge number.
  if (!slots.empty()) Along(inner, horizontal) += Along(spacing, horizontal) * (slots.size() - 1);
  return inner + edges;
}

void UiLayout::Arrange() {
  Vec2 own = Box()->Size();
  Vec2 free = own - Vec2{padding[0] + padding[2], padding[1] + padding[3]};
  // Flipped in y, because places are counted down from the top here.
  Vec2 share{AlignShare(align).x, 1 - AlignShare(align).y};           // of the free space to the left and above
  Vec2 corner{padding[0], padding[3]};

  if (flow == UiFlow::Grid) {
    std::vector<UiRect*> children = ChildrenOf(Object(), reversed);
    // `own - free` is the padding, which the natural size includes and `free` doesn't.
    Vec2 used = NaturalSize(own.x) - (own - free);
    corner += (free - used) * share;
    const int count = int(children.size()), across = Columns(free.x, count);
    for (int i = 0; i < count; ++i) {
      // Cells lacking in the last row: 8 children in 3 columns lack 1, so a centred row moves by
      // half a step. A single row gets no shift, because `used` is already as narrow as its
      // children and the whole block was aligned above.
      const int missing = i / across > 0 ? std::max(0, (i / across + 1) * across - count) : 0;
      const float shift = alignsLastRow ? float(missing) * share.x : 0;
      Place(children[size_t(i)], corner + Vec2{float(i % across) + shift, float(i / across)} * (cell + spacing), cell);
    }
    return;
  }

  bool horizontal = flow == UiFlow::Horizontal;
  bool stretches = horizontal ? stretchWidth : stretchHeight, stretchesAcross = horizontal ? stretchHeight : stretchWidth;
  std::vector<Slot> slots = Slots(free.x);
  // Starts with one spacing too many, as the loop takes one off for each child: 300 wide with
  // three children of 80 and spacing 10 leaves 310 - 270 = 40.
  float left = Along(free, horizontal) + Along(spacing, horizontal), shares = 0;
  auto shareOf = [&](const Slot& slot) {
    auto* item = slot.child->Object()->Find<UiLayoutItem>();
    return item ? Along(item->stretch, horizontal) : 1.0f;
  };
  for (const Slot& slot : slots) {
    left -= Along(slot.size, horizontal) + Along(spacing, horizontal);
    shares += shareOf(slot);
  }
  if (stretches && shares > 0) {
    // `left` is negative when the children are too long; they then shrink by their shares, but not
    // below 0. With 40 left, shares of 1, 1 and 2 add 10, 10 and 20.
    for (Slot& slot : slots) Along(slot.size, horizontal) = std::max(0.0f, Along(slot.size, horizontal) + left * shareOf(slot) / shares);
    left = 0;
  }
  Along(corner, horizontal) += left * Along(share, horizontal);
  for (Slot& slot : slots) {
    if (stretchesAcross) Along(slot.size, !horizontal) = Along(free, !horizontal);
    Vec2 at = corner;
    Along(at, !horizontal) += (Along(free, !horizontal) - Along(slot.size, !horizontal)) * Along(share, !horizontal);
    Place(slot.child, at, slot.size);
    Along(corner, horizontal) += Along(slot.size, horizontal) + Along(spacing, horizontal);
  }
}

void UiFit::Apply() {
  UiRect* rect = Box();
  if (width) rect->SetWidth(NaturalSizeOf(rect, 0).x);
  if (height) rect->SetHeight(NaturalSizeOf(rect, rect->Width()).y);
  if (aspect == UiAspect::None || ratio <= 0) return;
  if (aspect == UiAspect::WidthLeads) return rect->SetHeight(rect->Width() / ratio);
  if (aspect == UiAspect::HeightLeads) return rect->SetWidth(rect->Height() * ratio);
  UiRect* parent = rect->ParentRect();
  if (!parent) return;
  Vec2 room = parent->Size();
  // For a ratio of 1 in a room of 400 x 200, Inside goes by the height and gives 200 x 200, Cover
  // goes by the width and gives 400 x 400.
  bool byHeight = (room.x / std::max(room.y, 1e-3f) > ratio) == (aspect == UiAspect::Inside);
  rect->SetSize(byHeight ? Vec2{room.y * ratio, room.y} : Vec2{room.x, room.x / ratio});
}
