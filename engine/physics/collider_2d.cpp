/*
 * Answers which 2D colliders lie at a point or under a shape, and reports what enters, stays in
 * and leaves the reporting ones. `Collider2D::Place` turns the authored values into a form in the
 * world: points, joined by edges, with a reach around them. `Entries` keeps one such form for each
 * enabled collider and refreshes it on access, so every search has to go through it. `Find`
 * filters that list and sorts the hits with the topmost first, and `ReportTriggers` compares its
 * result with that of the time before.
 */
#include "engine/physics/collider_2d.h"
#include "engine/base/extent.h"
#include "engine/base/find.h"
#include "engine/scene/clock.h"
#include "engine/scene/scene.h"

// A question looks through one flat list of boxes in the world; only where the box is hit it looks at the form itself.
// Boxes are brought up to date when their object has moved.

struct Physics2D::Entry {
  Rect bounds;
  SceneObject* object;
  uint32_t version = 0;                    // of the object's transform, when the form was placed
  Collider2D* collider;
  Collider2D::Form form;

  // The authored values at that time.
  Collider2D::Kind kind;
  Vec2 center, size;
  float radius;
  std::vector<Vec2> points;
  bool IsAsAuthored() const {
    return kind == collider->kind && center == collider->center && size == collider->size && radius == collider->radius &&
           points == collider->points;
  }
};

namespace {

// The nearest spot is held between the two ends. For a form of a single point both ends are the
// same; the check of `length` then avoids a division by zero.
float ToLineSquared(Vec2 point, Vec2 from, Vec2 to) {
  const Vec2 way = to - from;
  const float length = way.LengthSquared();
  return (point - from - way * (length > 0 ? Clamp01((point - from).Dot(way) / length) : 0)).LengthSquared();
}

// True only for a real crossing, with the ends of each line on opposite sides of the other. Mere
// touching gives a 0 and false; `Touches` finds that by distance.
bool Cross(Vec2 a, Vec2 b, Vec2 c, Vec2 d) {
  auto side = [](Vec2 from, Vec2 to, Vec2 p) { return (to.x - from.x) * (p.y - from.y) - (to.y - from.y) * (p.x - from.x); };
  return side(a, b, c) * side(a, b, d) < 0 && side(c, d, a) * side(c, d, b) < 0;
}

// Counts the edges to the right of the point: an odd number means inside. An edge counts only if
// its ends lie on different sides of the point's height, so level edges never reach the division,
// and a corner passed at its own height isn't counted twice.
bool IsInside(const std::vector<Vec2>& outline, Vec2 point) {
  bool inside = false;
  for (size_t i = 0, last = outline.size() - 1; i < outline.size(); last = i++) {
    const Vec2 a = outline[i], b = outline[last];
    if ((a.y > point.y) != (b.y > point.y) && point.x < (b.x - a.x) * (point.y - a.y) / (b.y - a.y) + a.x) inside = !inside;
  }
  return inside;
}

/// Drawn later: on top of the other one at the same depth.
bool IsLater(const SceneObject* a, const SceneObject* b) {
  // Both paths are walked from the root down to where they part; the objects there decide by their
  // order among siblings, or by the order of their scenes if these differ.
  std::vector<const SceneObject*> pathA, pathB;
  for (; a; a = a->Parent()) pathA.push_back(a);
  for (; b; b = b->Parent()) pathB.push_back(b);
  auto atA = pathA.rbegin(), atB = pathB.rbegin();
  while (atA != pathA.rend() && atB != pathB.rend() && *atA == *atB) ++atA, ++atB;
  if (atA == pathA.rend() || atB == pathB.rend()) return atA != pathA.rend();      // a child lies over its parent
  if ((*atA)->GetScene() == (*atB)->GetScene()) return (*atA)->SiblingIndex() > (*atB)->SiblingIndex();
  for (const Scene* scene : SceneLoader::All()) {
    if (scene == (*atA)->GetScene()) return false;
    if (scene == (*atB)->GetScene()) return true;
  }
  return false;
}

// The smaller z comes first, then what is drawn later. Colliders on one object go by their
// sequence, so that the order is the same each time.
bool ComesFirst(const Collider2D* a, const Collider2D* b) {
  const float depthA = a->Position().z, depthB = b->Position().z;
  if (depthA != depthB) return depthA < depthB;
  if (a->Object() != b->Object()) return IsLater(a->Object(), b->Object());
  return a->Sequence() < b->Sequence();
}

}  // namespace

// ---- Forms ----

void Collider2D::Form::FindBounds() {
  Extent extent;
  for (Vec2 point : points) extent.Add(point);
  bounds = extent.Area(reach);
}

bool Collider2D::Form::Touches(const Form& other) const {
  // Squared like the distances it is compared with: reaches of 1 and 0.5 touch up to a distance of
  // 1.5, so up to 2.25 here.
  const float near = (reach + other.reach) * (reach + other.reach);
  const size_t count = points.size(), otherCount = other.points.size();
  // One point is enough: if it lies outside and yet the forms meet, some edges cross or come near,
  // which the loops below find. Both ways are tried, since either form may hold the other. Needs
  // at least one point in each form.
  if (count > 2 && IsInside(points, other.points[0])) return true;
  if (otherCount > 2 && IsInside(other.points, points[0])) return true;
  for (size_t i = 0; i < count; ++i) {
    // The last point joins the first. A single point becomes an edge without length, and two
    // points give the same line twice, which does no harm.
    const Vec2 a = points[i], b = points[(i + 1) % count];
    for (size_t j = 0; j < otherCount; ++j) {
      const Vec2 c = other.points[j], d = other.points[(j + 1) % otherCount];
      if (Cross(a, b, c, d) || ToLineSquared(a, c, d) <= near || ToLineSquared(c, a, b) <= near) return true;
    }
  }
  return false;
}

void Collider2D::Place(Form& form) const {
  form.points.clear();
  form.reach = 0;
  const Mat34& world = Object()->World();
  auto add = [&](Vec2 local) { form.points.push_back(world.Point(center + local).XY()); };
  const float wide = world.x.XY().Length(), high = world.y.XY().Length();
  const Vec2 half = size * 0.5f;
  if (kind == Kind::Box) {
    for (Vec2 corner : {Vec2{-1, -1}, Vec2{1, -1}, Vec2{1, 1}, Vec2{-1, 1}}) add(half * corner);
  } else if (kind == Kind::Circle) {
    add({});
    // A circle stays round under an uneven scale and takes the larger one.
    form.reach = radius * std::max(wide, high);
  } else if (kind == Kind::Capsule) {
    const bool upright = half.y * high > half.x * wide;
    form.reach = upright ? half.x * wide : half.y * high;
    // The ends are local but the reach is in world units, so it is divided by the scale first.
    // Size (1, 3) with a height scale of 2: reach 0.5, end at 1.5 - 0.25 = 1.25, in the world 2.5,
    // and with the reach 3, half of the scaled height. The lower limit keeps a flattened axis from
    // dividing by zero.
    const Vec2 end = upright ? Vec2{0, half.y - form.reach / std::max(high, 1e-6f)} : Vec2{half.x - form.reach / std::max(wide, 1e-6f), 0};
    add(-end);
    add(end);
  } else {
    for (Vec2 point : points) add(point);
  }
  // `Touches` reads the first point without asking, so an outline without points becomes a dot at
  // the center.
  if (form.points.empty()) add({});
  form.FindBounds();
}

// ---- The list ----

std::vector<Physics2D::Entry>& Physics2D::Entries() {
  // Never destroyed, so that colliders which go at the very end of the program still find the
  // list.
  static std::vector<Entry>& entries = *new std::vector<Entry>;
  static uint64_t checkedFrame = 0;        // values that code may change are compared once a frame
  const bool isNewFrame = std::exchange(checkedFrame, Clock::Frame()) != Clock::Frame();
  for (Entry& entry : entries) {
    // A moved object is noticed on every call. A changed size or outline is noticed on the first
    // call of a frame; if set after that, it waits for the next frame, unless the object moves as
    // well.
    if (entry.object->TransformVersion() == entry.version && (!isNewFrame || entry.IsAsAuthored())) continue;
    const Collider2D& collider = *entry.collider;
    collider.Place(entry.form);
    entry.bounds = entry.form.bounds;
    entry.version = entry.object->TransformVersion();
    entry.kind = collider.kind;
    entry.center = collider.center;
    entry.size = collider.size;
    entry.radius = collider.radius;
    entry.points = collider.points;
  }
  return entries;
}

void Collider2D::Enabled() {
  Physics2D::Entry entry{};
  entry.object = Object();
  // One off from the real version, so that the next call of `Entries` places the form.
  entry.version = Object()->TransformVersion() - 1;
  entry.collider = this;
  Physics2D::Entries().push_back(std::move(entry));
}

void Collider2D::Disabled() {
  std::erase_if(Physics2D::Entries(), [this](const Physics2D::Entry& entry) { return entry.collider == this; });
  // Once enabled again, it reports whatever it touches as entered.
  touched.clear();
}

std::vector<Collider2D*> Physics2D::Find(const Collider2D::Form& form, uint32_t layers) {
  std::vector<Collider2D*> found;
  const Rect& area = form.bounds;
  for (const Entry& entry : Entries()) {
    const Rect& box = entry.bounds;
    if (box.x > area.Right() || box.y > area.Top() || box.Right() < area.x || box.Top() < area.y) continue;
    // `layers` has one bit for each layer: layer 3 is asked for with 8.
    if (1u << entry.object->layer & layers && entry.form.Touches(form)) found.push_back(entry.collider);
  }
  if (found.size() > 1) std::sort(found.begin(), found.end(), ComesFirst);
  return found;
}

static Collider2D::Form MakeForm(std::vector<Vec2> points, float reach = 0) {
  Collider2D::Form form{std::move(points), reach, {}};
  form.FindBounds();
  return form;
}

std::vector<Collider2D*> Physics2D::FindAllAt(Vec2 world, uint32_t layers) {
  static Collider2D::Form point;             // kept: a finger asks each frame
  point.points.assign(1, world);
  point.FindBounds();
  return Find(point, layers);
}

Collider2D* Physics2D::FindAt(Vec2 world, uint32_t layers) {
  std::vector<Collider2D*> found = FindAllAt(world, layers);
  return found.empty() ? nullptr : found[0];
}

std::vector<Collider2D*> Physics2D::FindInBox(Vec2 center, Vec2 size, uint32_t layers) {
  const Vec2 half = size * 0.5f;
  // The corners go around the box; in another order the edges would cross and enclose something
  // else.
  return Find(MakeForm({center - half, center + Vec2{half.x, -half.y}, center + half, center + Vec2{-half.x, half.y}}), layers);
}

std::vector<Collider2D*> Physics2D::FindInCircle(Vec2 center, float radius, uint32_t layers) {
  return Find(MakeForm({center}, radius), layers);
}

// ---- One collider ----

bool Collider2D::Contains(Vec2 world) const {
  // Placed anew instead of taken from the list, so it holds for a disabled collider and for values
  // set just now.
  Form form;
  Place(form);
  return form.Touches(MakeForm({world}));
}

bool Collider2D::Overlaps(const Collider2D& other) const {
  Form form, otherForm;
  Place(form);
  other.Place(otherForm);
  return form.Touches(otherForm);
}

Rect Collider2D::Bounds() const {
  Form form;
  Place(form);
  return form.bounds;
}

// ---- What moved colliders touch ----

void Physics2D::ReportTriggers() {
  // Handlers may disable or destroy colliders, which changes the list, so the reporting ones are
  // gathered first and each is checked again when its turn comes.
  std::vector<Ref<Collider2D>> reporting;
  for (const Entry& entry : Entries())
    if (entry.collider->reportsTriggers) reporting.push_back(entry.collider);

  for (const Ref<Collider2D>& own : reporting) {
    if (!own || !own->IsActiveAndEnabled()) continue;
    Collider2D::Form form;
    own->Place(form);
    std::vector<Ref<Collider2D>> now, before = own->touched;
    for (Collider2D* other : Find(form, ALL_LAYERS))
      if (other != own.Get()) now.push_back(other);
    // Stored before any handler runs: if one disables this collider, `Disabled` empties the list
    // and it stays empty.
    own->touched = now;

    auto tell = [&](const Ref<Collider2D>& other, void (ContactHandler2D::*call)(Collider2D*)) {
      if (!own) return;
      const std::vector<Component*> components = own->Object()->Components();
      // A copy of references, since a handler may remove components, even its own, while the loop
      // goes on.
      for (const Ref<Component>& component : std::vector<Ref<Component>>(components.begin(), components.end()))
        if (auto* handler = component ? dynamic_cast<ContactHandler2D*>(component.Get()) : nullptr; handler && other)
          Guarded(component->Type().name, [&] { (handler->*call)(other.Get()); });
    };
    // Touched A and B before, B and C now: A has exited, B stays, C has entered. What was
    // destroyed or disabled meanwhile drops out without an exit call.
    for (const Ref<Collider2D>& other : before)
      if (other && other->IsActiveAndEnabled() && !Contains(now, other)) tell(other, &ContactHandler2D::TriggerExited2D);
    for (const Ref<Collider2D>& other : now)
      tell(other, Contains(before, other) ? &ContactHandler2D::TriggerStays2D : &ContactHandler2D::TriggerEntered2D);
  }
}
