/*
 * Keeps the enabled raycasters in one list and asks them in turn, front-most first, until one
 * reports an object. Enabling and disabling only edit that list; its order is restored when
 * somebody asks for it. A canvas answers from its draw list.
 */
#include "engine/ui/raycaster.h"
#include "engine/ui/draw_list.h"

namespace {

std::vector<Raycaster*> active;

// All calls share one buffer, so a Cast must not ask for hits through here itself: the inner call
// would clear what the outer one collects.
PointerHit FirstOf(Raycaster& raycaster, Vec2 pixels) {
  static std::vector<PointerHit> hits;
  hits.clear();
  raycaster.Cast(pixels, hits);
  return hits.empty() ? PointerHit{} : hits.front();
}

}  // namespace

Raycaster::~Raycaster() { std::erase(active, this); }
void Raycaster::Enabled() { active.push_back(this); }
void Raycaster::Disabled() { std::erase(active, this); }

const std::vector<Raycaster*>& Raycasters::All() {
  // What came later lies on top.
  auto isAbove = [](const Raycaster* a, const Raycaster* b) {
    return a->Priority() != b->Priority() ? a->Priority() > b->Priority() : a->Sequence() > b->Sequence();
  };
  // A canvas's `order` may change at any time, so the order is checked at each call and sorted
  // only when broken.
  if (!std::is_sorted(active.begin(), active.end(), isAbove)) std::sort(active.begin(), active.end(), isAbove);
  return active;
}

PointerHit Raycasters::HitAt(Vec2 pixels) {
  for (Raycaster* raycaster : All())
    if (PointerHit hit = FirstOf(*raycaster, pixels); hit.object) return hit;
  return {};
}

PointerHit Raycasters::HitAt(Vec2 pixels, std::span<const Ref<Raycaster>> list) {
  for (const Ref<Raycaster>& raycaster : list) {
    if (!raycaster || !raycaster->IsActiveAndEnabled()) continue;
    if (PointerHit hit = FirstOf(*raycaster, pixels); hit.object) return hit;
  }
  return {};
}

int UiRaycaster::Priority() const {
  UiCanvas* canvas = Object()->Find<UiCanvas>();
  if (!canvas) return 0;
  // With an order of 3, an overlay gets 1048579 and any other canvas 3, so overlays are asked
  // first.
  return canvas->order + (canvas->mode == UiCanvasMode::Overlay ? 1 << 20 : 0);
}

void UiRaycaster::Cast(Vec2 pixels, std::vector<PointerHit>& hits) {
  UiCanvas* canvas = Object()->Find<UiCanvas>();
  if (!canvas) return;
  Camera* camera = canvas->ViewCamera();
  Vec3 point = camera ? camera->ToWorld(pixels, Object()->Position().z) : Vec3(pixels);
  static std::vector<SceneObject*> found;
  found.clear();
  canvas->Content().FindAt(point.XY(), found);
  for (SceneObject* object : found) hits.push_back({object, this, point});
}
