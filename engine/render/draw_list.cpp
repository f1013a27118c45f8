/*
 * Draws what a camera sees, sorted by order and then from far to near, and keeps the recorder's
 * masks in step. Drawables know their index in the list; NumberObjects walks the scenes when
 * something changed and stores each entry's number and nearest mask. Draw filters by layer and
 * bounds, sorts by two packed keys and calls ChangeMask between things with different masks.
 * LookAhead runs the same Draw methods on a Scout for what lies beside the view.
 */
#include "engine/render/draw_list.h"
#include <bit>
#include "engine/base/log.h"
#include "engine/render/draw_recorder.h"
#include "engine/render/scout.h"
#include "engine/render/sprite_mask.h"
#include "engine/scene/lifecycle.h"
#include "engine/scene/scene.h"

namespace {

/// A thing in view, by what it is sorted: order, depth (far first), place in the scene, age.
struct Item {
  uint64_t first, second;
  Drawable* drawable;
  const SpriteMask* mask;
  bool operator<(const Item& other) const { return first != other.first ? first < other.first : second < other.second; }
};

std::vector<SpriteMask*> masks;            // active ones
std::vector<uint32_t> numbers;             // of scene objects, by their place in the table of living things
std::vector<Item> spareItems;              // kept between frames for their memory
bool changed = true;                       // what is shown, since the objects were numbered
uint32_t numberedVersion = 0;

uint32_t SlotOf(const Entity& entity) { return uint32_t(entity.Id()); }

/// Unsigned, in the order of the floats.
uint32_t Ordered(float value) {
  // Adding 0 turns -0 into 0. Negative bits are inverted so that they rise with the value: -2
  // gives 3FFFFFFF, -1 gives 407FFFFF, 0 gives 80000000 and 1 gives BF800000.
  const uint32_t bits = std::bit_cast<uint32_t>(value + 0.0f);
  return bits & 0x80000000 ? ~bits : bits | 0x80000000;
}

void Number(const SceneObject& object, uint32_t& next) {
  if (!object.IsActive()) return;
  const uint32_t slot = SlotOf(object);
  if (slot >= numbers.size()) numbers.resize(slot * 2 + 64);
  numbers[slot] = next++;
  for (const SceneObject* child : object.Children()) Number(*child, next);
}

const SpriteMask* MaskAround(const SceneObject* object) {
  for (; object; object = object->Parent())
    for (const SpriteMask* mask : masks)
      if (mask->Object() == object) return mask;
  return nullptr;
}

// Begins at the parent, or a mask would find itself and Depth wouldn't end.
const SpriteMask* OuterMask(const SpriteMask* mask) { return MaskAround(mask->Object()->Parent()); }

int Depth(const SpriteMask* mask) {
  int depth = 0;
  for (; mask; mask = OuterMask(mask)) ++depth;
  return depth;
}

}  // namespace

std::vector<DrawList::Entry>& DrawList::Entries() {
  static std::vector<Entry>& entries = *new std::vector<Entry>;
  return entries;
}

void DrawList::Add(Drawable* drawable) {
  if (drawable->place >= 0) return;
  drawable->place = int(Entries().size());
  Entries().push_back({drawable, 0, nullptr});
  changed = true;
}

void DrawList::Remove(Drawable* drawable) {
  if (drawable->place < 0) return;
  Entry& freed = Entries()[drawable->place];
  // The last entry fills the gap. Sorting goes by the stored numbers, so the order in this list
  // doesn't matter and nothing has to be numbered anew.
  freed = Entries().back();
  freed.drawable->place = drawable->place;
  Entries().pop_back();
  // Comes last: if the entry was itself the last one, the lines above gave it its place again.
  drawable->place = -1;
}

void DrawList::Add(SpriteMask* mask) {
  masks.push_back(mask);
  changed = true;
}

void DrawList::Remove(SpriteMask* mask) {
  std::erase(masks, mask);
  changed = true;
}

void DrawList::NumberObjects() {
  if (!changed && numberedVersion == Lifecycle::orderVersion) return;
  changed = false;
  numberedVersion = Lifecycle::orderVersion;
  uint32_t next = 0;
  for (const Scene* scene : SceneLoader::All())
    for (const SceneObject* root : scene->Roots()) Number(*root, next);
  for (Entry& entry : Entries()) {
    entry.sceneOrder = numbers[SlotOf(*entry.drawable->Object())];
    entry.mask = masks.empty() ? nullptr : MaskAround(entry.drawable->Object());
  }
}

bool DrawList::Sees(const Camera& camera, const Drawable& drawable) {
  const SceneObject& object = *drawable.Object();
  return camera.layers >> object.layer & 1 && camera.View(object.World().origin.z).Overlaps(drawable.Bounds());
}

int DrawList::Draw(const Camera& camera, DrawRecorder& recorder) {
  NumberObjects();
  std::vector<Item> items = std::move(spareItems);           // a thing that is drawn may draw another camera's view
  items.clear();
  const Rect flatView = camera.View();
  for (const Entry& entry : Entries()) {
    const SceneObject& object = *entry.drawable->Object();
    if (!(camera.layers >> object.layer & 1)) continue;
    const float z = object.World().origin.z;
    const Rect view = camera.fieldOfView > 0 ? camera.View(z) : flatView;
    if (!view.Overlaps(entry.drawable->Bounds())) continue;
    // Moves signed orders into the unsigned range: -1 becomes 7FFFFFFF and 0 becomes 80000000, so
    // -1 is drawn first.
    const uint32_t order = uint32_t(entry.drawable->sortingOrder) + 0x80000000;
    // The inverted depth puts z 2 (3FFFFFFF) before z 1 (407FFFFF).
    items.push_back({uint64_t(order) << 32 | uint32_t(~Ordered(z)), uint64_t(entry.sceneOrder) << 32 | uint32_t(entry.drawable->Sequence()),
                     entry.drawable, entry.mask});
  }
  std::sort(items.begin(), items.end());

  const SpriteMask* mask = nullptr;
  for (const Item& item : items) {
    if (item.mask != mask) ChangeMask(mask, item.mask, recorder);
    mask = item.mask;
    if (camera.fieldOfView > 0) {
      const float z = item.drawable->Object()->World().origin.z;
      // With perspective the view and its scale depend on the thing's depth, so they are set for
      // each one; 1e-6 keeps a height of 0 out of the division.
      const Rect view = camera.View(z);
      recorder.SetView(view, float(Screen::Height()) / std::max(view.height, 1e-6f));
    }
    recorder.SetOwner(*item.drawable->Object());
    Guarded(item.drawable->Type().name, [&] { item.drawable->Draw(recorder); });     // the rest shows all the same
  }
  // Pops the masks that the last thing lay in, so that none stays entered after this view.
  ChangeMask(mask, nullptr, recorder);
  const int count = int(items.size());
  spareItems = std::move(items);
  return count;
}

void DrawList::LookAhead(const Camera& camera, Vec2 margin, Scout& scout) {
  for (size_t i = 0; i < Entries().size(); ++i) {
    Drawable& drawable = *Entries()[i].drawable;
    const SceneObject& object = *drawable.Object();
    if (!(camera.layers >> object.layer & 1)) continue;
    const Rect view = camera.View(object.World().origin.z), bounds = drawable.Bounds();
    // margin.x widens the left side and margin.y the right. With a view from 0 to 10 and margins 0
    // and 4, a thing from 9 to 12 is drawn for the scout; one from 2 to 5 isn't, as its whole
    // width is in view.
    const Rect near{view.x - margin.x, view.y, view.width + margin.x + margin.y, view.height};
    if ((bounds.x >= view.x && bounds.Right() <= view.Right()) || !near.Overlaps(bounds)) continue;
    scout.SetView(near, float(Screen::Height()) / std::max(view.height, 1e-6f));
    Guarded(drawable.Type().name, [&] { drawable.Draw(scout); });
  }
}

/// Leaves the masks that `to` doesn't lie in, and enters those that it does.
void DrawList::ChangeMask(const SpriteMask* from, const SpriteMask* to, DrawRecorder& recorder) {
  int fromDepth = Depth(from), toDepth = Depth(to);
  static std::vector<const SpriteMask*> entered;         // its memory is used again
  entered.clear();
  // Both climb until they meet at the innermost common mask, or at none. From B to C, both
  // directly inside A: B is popped, C is noted, and both are at A, which stays.
  while (from != to) {
    if (fromDepth >= toDepth) {
      recorder.Pop();
      from = OuterMask(from);
      --fromDepth;
    } else {
      entered.push_back(to);
      to = OuterMask(to);
      --toDepth;
    }
  }
  // They were noted from the inside out, so the outermost is entered first.
  for (size_t i = entered.size(); i-- > 0;) entered[i]->Push(recorder);
}
