/*
 * Turns the contact points of one physics step into calls that tell handlers what began, goes on
 * or ended. The points are sorted and cut down to one for each pair of colliders, then compared
 * with the pairs kept from the step before. Pairs that are gone are told first, then the present
 * ones, each to both sides. Handlers may destroy colliders, so the lists are finished before the
 * first call, and references are checked again on the way.
 */
#include <algorithm>
#include <unordered_map>
#include "engine/physics/world.h"
#include "engine/scene/class_registry.h"

namespace {

/// A pair that touched after the last step.
struct Known {
  // Kept as numbers, so that pairs can still be ordered when a collider is gone.
  uint64_t first, second;                             // sequences of the colliders, the older one first
  Ref<Collider> a, b;
  bool isTrigger;
  bool operator<(const Known& other) const { return first != other.first ? first < other.first : second < other.second; }
};
// `known` stays sorted from step to step; the binary search and the set difference rely on it.
std::vector<Known> known, fresh, gone;

bool Answers(const Ref<Collider>& collider) { return collider && collider->IsActiveAndEnabled() && !collider->IsEnding(); }

/// Null for the many components that hear nothing; asked once for each class.
ContactHandler* AsHandler(Component* component) {
  static std::unordered_map<const ComponentType*, bool> hears;
  auto [found, isNew] = hears.try_emplace(&component->Type());
  if (isNew) found->second = dynamic_cast<ContactHandler*>(component);
  // The cache only says whether the cast succeeds for this class; the pointer has to be found for
  // each object.
  return found->second ? dynamic_cast<ContactHandler*>(component) : nullptr;
}

/// Calls every handler on the collider's object, and on its body's.
template <class Call>
void Tell(Collider* own, Call call) {
  auto tell = [&](SceneObject* object) {
    // Handlers may add or remove components.
    static thread_local std::vector<Ref<Component>> spare;
    // Taking the buffer away leaves an empty one for a nested call, which would otherwise
    // overwrite this list.
    std::vector<Ref<Component>> listeners = std::move(spare);
    listeners.assign(object->Components().begin(), object->Components().end());
    for (const Ref<Component>& component : listeners)
      if (component && !component->IsEnding())
        if (ContactHandler* handler = AsHandler(component.Get())) Guarded(component->Type().name, [&] { call(*handler); });
    listeners.clear();
    spare = std::move(listeners);
  };
  // Found and held before the first call, as a handler on the own object may destroy the collider
  // or its body.
  Ref<SceneObject> bodyObject;
  if (Body* body = own->GetBody(); body && body->Object() != own->Object()) bodyObject = body->Object();
  tell(own->Object());
  if (bodyObject) tell(bodyObject.Get());
}

}  // namespace

void ReportTouches(std::vector<PhysicsWorld::Touch>& touches) {
  using Touch = PhysicsWorld::Touch;
  std::sort(touches.begin(), touches.end(), [](const Touch& x, const Touch& y) {
    if (x.a != y.a) return x.a->Sequence() < y.a->Sequence();
    if (x.b != y.b) return x.b->Sequence() < y.b->Sequence();
    // Close points come first, so that `unique` keeps a close one if the pair has any.
    return x.isClose > y.isClose;
  });
  touches.erase(std::unique(touches.begin(), touches.end(), [](const Touch& x, const Touch& y) { return x.a == y.a && x.b == y.b; }),
                touches.end());

  // The colliders live at this point; the handlers may end them.
  struct Call {
    Known pair;
    Touch touch;
    bool isNew;
  };
  static std::vector<Call> calls;
  std::vector<Call> now = std::move(calls);
  now.clear();
  fresh.clear();
  for (const Touch& touch : touches) {
    Known pair{touch.a->Sequence(), touch.b->Sequence(), touch.a, touch.b, touch.isTrigger};
    auto before = std::lower_bound(known.begin(), known.end(), pair);
    bool isNew = before == known.end() || pair < *before || before->isTrigger != pair.isTrigger;
    // A pair begins only within 0.01 units, but then lasts while the library reports any point for
    // it. At a gap of 0.015 a new pair is skipped and a known one stays, which keeps small jitter
    // from ending and restarting a contact.
    if (isNew && !touch.isClose) continue;
    fresh.push_back(pair);
    now.push_back({pair, touch, isNew});
  }
  gone.clear();
  std::set_difference(known.begin(), known.end(), fresh.begin(), fresh.end(), std::back_inserter(gone));
  std::swap(known, fresh);

  for (const Known& pair : gone) {
    auto end = [&](const Ref<Collider>& own, const Ref<Collider>& other) {
      if (!Answers(own) || !Answers(other)) return;
      Tell(own.Get(), [&](ContactHandler& handler) {
        // An earlier handler in the same round may have destroyed the other collider.
        if (other) pair.isTrigger ? handler.TriggerExited(other.Get()) : handler.ContactEnded(other.Get());
      });
    };
    end(pair.a, pair.b);
    end(pair.b, pair.a);
  }
  for (const Call& call : now) {
    // The stored normal points from b to a, and the velocity is that of b relative to a; `side`
    // turns both round for b. If a rests and b moves by (0, -3, 0), a hears (0, -3, 0) and b hears
    // (0, 3, 0).
    auto touch = [&](const Ref<Collider>& own, const Ref<Collider>& other, float side) {
      if (!Answers(own) || !Answers(other)) return;
      Contact contact{own.Get(), other.Get(), call.touch.point, call.touch.normal * side, call.touch.relativeVelocity * side};
      Tell(own.Get(), [&](ContactHandler& handler) {
        // `contact` holds plain pointers, so it may be passed on only while both colliders live.
        if (!own || !other) return;
        if (call.pair.isTrigger) call.isNew ? handler.TriggerEntered(other.Get()) : handler.TriggerStays(other.Get());
        else call.isNew ? handler.ContactBegan(contact) : handler.ContactStays(contact);
      });
    };
    touch(call.pair.a, call.pair.b, 1);
    touch(call.pair.b, call.pair.a, -1);
  }
  calls = std::move(now);
}
