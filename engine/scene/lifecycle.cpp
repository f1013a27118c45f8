/*
 * Brings components to life, keeps the lists of those that take part in each step, and ends
 * objects and components in stages. On activation, Enter and ChangeActive gather the components
 * concerned for Start, which calls Created and then Enable. Enable and Disable move a component in
 * and out of the step lists and the waiting list for FirstFrame. Ending begins with a mark, goes
 * on in EndNow, which runs the last steps and empties the refs, and finishes in FreeEnded, which
 * frees the memory.
 */
#include "engine/scene/lifecycle.h"
#include "engine/scene/routines.h"
#include "engine/scene/scene.h"
#include "engine/scene/tween.h"

namespace {

std::vector<Ref<SceneObject>> endingObjects;
std::vector<Ref<Component>> endingComponents;
std::vector<SceneObject*> endedObjects;
std::vector<Component*> endedComponents;

// A lower order comes first, so -100 runs before 0; equal orders fall back to the sequence of
// creation.
bool ComesBefore(const Component* a, const Component* b) {
  if (a->Type().order != b->Type().order) return a->Type().order < b->Type().order;
  return a->Sequence() < b->Sequence();
}

// Sorted as plain pointers, returned as refs: a step that ends a later component leaves an empty
// ref, which the loops skip.
std::vector<Ref<Component>> InOrder(std::vector<Component*> components) {
  std::sort(components.begin(), components.end(), ComesBefore);
  return {components.begin(), components.end()};
}

using Step = Lifecycle::Step;
constexpr Step STEPS[] = {Step::PHYSICS, Step::REAL_FIXED, Step::FRAME, Step::LATE, Step::PAUSE, Step::FOCUS, Step::QUIT};

}  // namespace

// ---- Step lists ----

Lifecycle::StepList& Lifecycle::List(Step step) {
  static StepList lists[std::size(STEPS)];
  // Each step is a single bit, whose position is the index: FRAME is 4, so it has list 2.
  return lists[__builtin_ctz(step)];
}

void Lifecycle::Enlist(Component* component) {
  for (Step step : STEPS)
    if (component->Type().steps & step) List(step).arriving.push_back(component);
}

// A component is either still arriving, and simply erased, or already settled, where a null keeps
// the others in place until Settle.
void Lifecycle::Leave(Component* component) {
  for (Step step : STEPS) {
    if (!(component->Type().steps & step)) continue;
    StepList& list = List(step);
    if (std::erase(list.arriving, component)) continue;
    auto found = std::find(list.components.begin(), list.components.end(), component);
    if (found == list.components.end()) continue;
    *found = nullptr;
    ++list.holes;
  }
}

void Lifecycle::Settle(StepList& list) {
  if (list.holes) {
    std::erase(list.components, nullptr);
    list.holes = 0;
  }
  if (list.arriving.empty()) return;
  std::sort(list.arriving.begin(), list.arriving.end(), ComesBefore);
  size_t middle = list.components.size();
  list.components.insert(list.components.end(), list.arriving.begin(), list.arriving.end());
  // Both halves are sorted, so a merge is enough: orders -100 and 0 with an arriving -5 give -100,
  // -5, 0.
  std::inplace_merge(list.components.begin(), list.components.begin() + middle, list.components.end(), ComesBefore);
  list.arriving.clear();
}

void Lifecycle::RunFirstFrames() {
  // Every component waits here once, also those without a step of their own: a frame step needs to know it is over.
  std::vector<Ref<Component>> waiting = InOrder(std::move(Waiting()));
  // A component enabled during the calls below joins the emptied list and gets its FirstFrame at
  // the next run.
  Waiting().clear();
  for (const Ref<Component>& component : waiting) {
    if (!component || component->firstFrameDone || !component->running || component->IsEnding()) continue;
    component->firstFrameDone = true;
    Guarded(component->Type().name, [&] { component->FirstFrame(); });
  }
}

std::vector<Component*>& Lifecycle::Waiting() {
  static std::vector<Component*> waiting;
  return waiting;
}

// ---- Coming alive ----

void Lifecycle::Collect(SceneObject* object, std::vector<Component*>& into) {
  into.insert(into.end(), object->components.begin(), object->components.end());
  for (SceneObject* child : object->children) Collect(child, into);
}

void Lifecycle::Enter(const std::vector<SceneObject*>& roots, Scene* scene) {
  for (SceneObject* root : roots) {
    root->SetSceneBelow(scene);
    scene->roots.push_back(root);
  }
  ++orderVersion;
  ChangeActive(roots, true);
}

void Lifecycle::Enter(SceneObject* object, SceneObject* parent, Scene* scene, const Vec3* worldPosition) {
  if (parent) object->AttachTo(parent);
  if (worldPosition) object->SetPosition(*worldPosition);
  if (parent) object->UpdateActive();
  else Enter({object}, scene);
}

void Lifecycle::ChangeActive(const std::vector<SceneObject*>& roots, bool active) {
  std::vector<Component*> changed;
  auto change = [&](auto& self, SceneObject* object) -> void {
    bool now = active && object->activeSelf;
    // An unchanged object ends the descent: its children already have the state that follows from
    // it.
    if (object->activeInScene == now) return;
    object->activeInScene = now;
    changed.insert(changed.end(), object->components.begin(), object->components.end());
    for (SceneObject* child : object->children) self(self, child);
  };
  for (SceneObject* root : roots) change(change, root);
  if (active) return Start(std::move(changed));

  for (const Ref<Component>& component : InOrder(std::move(changed))) {
    if (!component) continue;
    Routines::Stop(component.Get());
    // Tested again because a Disabled step earlier in this loop may have switched the object back
    // on.
    if (component->running && !component->object->activeInScene) Disable(component.Get());
  }
}

// Created runs for the whole batch before the first Enable, so an Enabled step finds its
// neighbours set up. The conditions are tested anew for each component, as a step may switch off
// or end others.
void Lifecycle::Start(std::vector<Component*> components) {
  std::vector<Ref<Component>> inOrder = InOrder(std::move(components));
  for (const Ref<Component>& component : inOrder) {
    if (!component || component->created || !component->object->activeInScene || component->IsEnding()) continue;
    component->created = true;
    Guarded(component->Type().name, [&] { component->Created(); });
  }
  for (const Ref<Component>& component : inOrder)
    if (component && component->enabled && component->object->activeInScene && !component->running) Enable(component.Get());
}

void Lifecycle::Enable(Component* component) {
  if (component->IsEnding()) return;           // it would take part in steps after its memory is freed
  // While this is true the component may stand in the step lists and in Waiting. Both hold plain
  // pointers, so Disable has to take it out before it is freed.
  component->running = true;
  Enlist(component);
  if (!component->firstFrameDone) Waiting().push_back(component);
  Guarded(component->Type().name, [&] { component->Enabled(); });
}

void Lifecycle::Disable(Component* component) {
  component->running = false;
  Leave(component);
  std::erase(Waiting(), component);
  Guarded(component->Type().name, [&] { component->Disabled(); });
}

void Lifecycle::ChangeEnabled(Component* component, bool enabled) {
  component->enabled = enabled;
  // Before Created, or on an inactive object, only the flag changes; Start reads it when the
  // object comes alive.
  if (!component->created || !component->object->activeInScene || enabled == component->running) return;
  enabled ? Enable(component) : Disable(component);
}

// ---- Ending ----

void Lifecycle::StopWork(const Entity* owner) {
  Routines::Stop(owner);
  Routines::CancelCalls(owner);
}

void Lifecycle::MarkToEnd(SceneObject* object) {
  if (object->IsEnding()) return;
  // The whole subtree is marked at once, but only its top is queued.
  endingObjects.push_back(object);
  auto mark = [](auto& self, SceneObject* at) -> void {
    at->MarkEnding();
    StopWork(at);
    Tweens::Cancel(at);
    for (Component* component : at->components) {
      component->MarkEnding();
      StopWork(component);
    }
    for (SceneObject* child : at->children) self(self, child);
  };
  mark(mark, object);
}

void Lifecycle::MarkToEnd(Component* component) {
  if (component->IsEnding()) return;
  component->MarkEnding();
  StopWork(component);
  endingComponents.push_back(component);
}

void Lifecycle::EndLater(SceneObject* object, float gameSeconds) {
  Routines::CallLater(object, gameSeconds, [object] { object->Destroy(); });
}

void Lifecycle::EndNow(Component* component) {
  // Marking first stops its routines and calls and keeps Enable from taking it back during the
  // last steps. The queued ref turns empty with Release below, so EndMarked skips it.
  MarkToEnd(component);
  std::erase(component->object->components, component);
  if (component->running) Disable(component);
  if (component->created) Guarded(component->Type().name, [&] { component->Destroyed(); });
  component->Release();
  endedComponents.push_back(component);
}

void Lifecycle::EndNow(std::vector<SceneObject*> roots) {
  std::vector<Component*> components;
  std::vector<Ref<SceneObject>> objects;       // a step below may end one of them by itself
  auto collect = [&](auto& self, SceneObject* object) -> void {
    objects.push_back(object);
    for (SceneObject* child : object->children) self(self, child);
  };
  for (SceneObject* root : roots) {
    MarkToEnd(root);
    Collect(root, components);
    collect(collect, root);
  }
  std::vector<Ref<Component>> inOrder = InOrder(std::move(components));
  for (const Ref<Component>& component : inOrder)
    if (component && component->running) Disable(component.Get());
  // Destroyed starts only when the whole set has been disabled; clearing the flag first keeps a
  // nested end from calling it twice.
  for (const Ref<Component>& component : inOrder)
    if (component && component->created) {
      component->created = false;
      Guarded(component->Type().name, [&] { component->Destroyed(); });
    }

  for (SceneObject* root : roots) {
    if (root->parent) std::erase(root->parent->children, root);
    else if (root->scene) std::erase(root->scene->roots, root);
  }
  for (const Ref<SceneObject>& one : objects) {
    SceneObject* object = one.Get();
    if (!object) continue;
    object->activeInScene = false;
    object->Release();
    for (Component* component : object->components) component->Release();
    endedObjects.push_back(object);
  }
  ++orderVersion;
}

void Lifecycle::EndMarked() {
  // Ending one may mark others.
  while (!endingObjects.empty() || !endingComponents.empty()) {
    // Taken out of the list first, so that marks made by the last steps gather for another round.
    std::vector<Ref<Component>> components = std::exchange(endingComponents, {});
    for (const Ref<Component>& component : components)
      if (component) EndNow(component.Get());
    std::vector<SceneObject*> objects;
    // With a parent and its child both marked, only the parent is passed on, and the child ends as
    // part of its tree.
    for (const Ref<SceneObject>& object : std::exchange(endingObjects, {}))
      if (object && !(object->parent && object->parent->IsEnding())) objects.push_back(object.Get());
    if (!objects.empty()) EndNow(objects);
  }
  FreeEnded();
}

// Deleting waits for this point because the loops above may still hold plain pointers to what a
// step has ended.
void Lifecycle::FreeEnded() {
  for (Component* component : std::exchange(endedComponents, {})) delete component;
  for (SceneObject* object : std::exchange(endedObjects, {})) delete object;
}
