/*
 * Flattens a canvas's object tree into a list of items, which is drawn forward and searched
 * backward for touches. Refresh rebuilds the list when the tree's version has changed; Collect
 * walks the objects and records graphics, mask pushes and pops, and places where the look changes.
 * Items refer to looks and masks by index, so while collecting both vectors may only grow.
 * Positions and looks aren't stored for good but read anew when drawing.
 */
#include "engine/ui/draw_list.h"
#include "engine/base/log.h"
#include "engine/render/bounds.h"
#include "engine/render/renderer.h"
#include "engine/ui/layout_pass.h"
#include "engine/ui/veiled_painter.h"

void UiCanvas::DrawList::Refresh(const SceneObject* root) {
  if (tree == UiLayoutPass::Tree()) return;
  tree = UiLayoutPass::Tree();
  items.clear();
  looks.clear();
  looks.emplace_back();
  raised.clear();
  Collect(root, 0, -1, root);
  while (!raised.empty()) {                      // from low to high; they may hold further ones
    auto next = std::min_element(raised.begin(), raised.end(), [](const Raised& a, const Raised& b) { return a.order < b.order; });
    // Copied and erased first, since Collect may add to `raised` and move its elements. Among
    // equal orders the one found first is drawn first. It keeps the look around it, but mask -1
    // frees it from the masks there.
    Raised one = *next;
    raised.erase(next);
    Collect(one.object, one.look, -1, one.object);
  }
}

void UiCanvas::DrawList::Collect(const SceneObject* object, int look, int mask, const SceneObject* top) {
  if (!object->IsActive()) return;
  // Without this test a raised canvas would raise itself again when its own turn comes, and never
  // be drawn.
  if (object != top)
    if (UiCanvas* inner = object->Find<UiCanvas>(); inner && inner->order > 0) {
      raised.push_back({object, look, inner->order});
      return;
    }
  UiMask* ownMask = nullptr;
  // Looks are gathered before graphics, so a changer acts on its object's graphics whatever the
  // order of the components. Several on one object form a chain.
  for (Component* component : object->Components()) {
    if (!component->IsActiveAndEnabled()) continue;
    if (auto* changer = dynamic_cast<UiLookChanger*>(component)) {
      looks.push_back({look, component, changer, dynamic_cast<UiGroup*>(component), {}});
      look = int(looks.size()) - 1;
    }
    if (auto* found = dynamic_cast<UiMask*>(component)) ownMask = found;
  }
  for (Component* component : object->Components())
    if (auto* graphic = dynamic_cast<UiGraphic*>(component); graphic && graphic->IsActiveAndEnabled())
      items.push_back({Kind::Graphic, look, mask, graphic, {}});

  // The object's own graphics were added before the push, so its mask clips only what lies below
  // it in the tree.
  if (ownMask) {
    items.push_back({Kind::PushMask, look, mask, {}, ownMask});
    mask = int(items.size()) - 1;
  }
  for (const SceneObject* child : object->Children()) Collect(child, look, mask, top);
  if (ownMask) items.push_back({Kind::PopMask, look, mask, {}, {}});
}

// ---- Drawing ----

namespace {

/// Where a picture has to be drawn around its pivot to cover an area.
Mat34 Cover(const Picture& picture, const Rect& area, const Mat34& world) {
  // A picture of 200 by 100 pixels at 100 per unit is 2 by 1 units; an area of 4 by 3 then scales
  // it by 2 and 3.
  Vec2 units = picture.size / picture.pixelsPerUnit;
  Vec2 centre = area.Min() + picture.pivot * area.Size();
  return world * Mat34::From(centre, {}, {area.width / units.x, area.height / units.y, 1});
}

Rect MaskArea(const UiMask& mask) {
  Rect area = mask.Box()->LocalArea();
  return {area.x - mask.padding, area.y - mask.padding, area.width + 2 * mask.padding, area.height + 2 * mask.padding};
}

}  // namespace

void UiCanvas::DrawList::Draw(Painter& painter) {
  for (Look& look : looks) {
    // An outer look has a lower index, so its result is ready by now. The owner is tested because
    // `changer` points into it and dies with it.
    look.now = look.outer >= 0 ? looks[look.outer].now : UiLook{};
    if (look.owner) look.changer->Change(look.now);
  }

  std::vector<Rect>& views = visible;            // what the masks leave free, from outside in
  views.clear();
  for (const Item& item : items) {
    if (item.kind == Kind::PopMask) {
      painter.Pop();
      views.pop_back();
      continue;
    }
    const UiLook& look = looks[item.look].now;
    UiPart* part = item.graphic ? static_cast<UiPart*>(item.graphic.Get()) : item.mask.Get();
    Mat34 world = part ? part->Object()->World() : Mat34();
    if (look.isSquashed) world = look.squash * world;

    if (item.kind == Kind::PushMask) {
      UiMask* mask = item.mask.Get();
      // A mask that is gone still pushes an empty clip, because its pop item follows in any case.
      Rect area = mask ? MaskArea(*mask) : Rect{};
      if (mask && mask->picture) painter.PushMask(*mask->picture, Cover(*mask->picture, area, world));
      else painter.PushClip(area, world);
      views.push_back(BoundsOf(area, world));
      continue;
    }
    if (!part || look.tint.a * item.graphic->color.a <= 0) continue;
    if (!views.empty()) {
      // Texts and shadows may stand out a little.
      Rect area = item.graphic->Box()->LocalArea();
      // An area of 200 by 50 grows to 300 by 150, one height on each side.
      Rect around{area.x - area.height, area.y - area.height, area.width + 2 * area.height, area.height * 3};
      if (!BoundsOf(around, world).Overlaps(views.back())) continue;
    }
    Renderer::SetOwner(*item.graphic->Object());
    Guarded(item.graphic->Type().name, [&] {     // the rest shows all the same
      if (look.veil.a <= 0) return item.graphic->Draw(painter, world, look.tint);
      VeiledPainter veiled(painter, look.veil);
      item.graphic->Draw(veiled, world, look.tint);
    });
  }
}

// ---- Touching ----

void UiCanvas::DrawList::FindAt(Vec2 point, std::vector<SceneObject*>& found) const {
  auto local = [&](const SceneObject* object) { return object->ToLocal(Vec3(point, object->Position().z)).XY(); };
  auto inside = [&](const UiPart* part, const Rect& area) { return part->Box()->HasExtent() && area.Contains(local(part->Object())); };
  // Later items are drawn over earlier ones, so walking backward meets the front-most first.
  for (size_t i = items.size(); i-- > 0;) {
    UiGraphic* graphic = items[i].graphic.Get();
    if (!graphic || !graphic->raycastTarget) continue;
    if (!inside(graphic, graphic->Box()->LocalArea()) || !graphic->Catches(local(graphic->Object()))) continue;

    bool blocked = false;
    for (int at = items[i].look; at >= 0 && !blocked; at = looks[at].outer) blocked = looks[at].group && !looks[at].group->blocksRaycasts;
    // The point must lie within all masks around the graphic, not just the innermost.
    for (int at = items[i].outerMask; at >= 0 && !blocked; at = items[at].outerMask) {
      UiMask* mask = items[at].mask.Get();
      blocked = mask && !inside(mask, MaskArea(*mask));
    }
    if (!blocked) found.push_back(graphic->Object());
  }
}
