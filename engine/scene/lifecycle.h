#pragma once
#include <vector>
#include "engine/scene/class_registry.h"
#include "engine/scene/scene_object.h"

/// Brings objects and components to life and ends them, each step in its order. Used by the engine only:
/// the game calls SetActive, SetEnabled, Destroy and the scene loader.
///
/// What ends is emptied from every `Ref` at once, but its memory is kept until the frame's end, so that an operation
/// that destroys its own object can run on.
class Lifecycle {
 public:
  /// Puts built trees into a loaded scene, which brings them to life.
  static void Enter(const std::vector<SceneObject*>& roots, Scene* scene);
  static void Enter(SceneObject* object, SceneObject* parent, Scene* scene, const Vec3* worldPosition);
  /// Changes whole trees; all `Created` steps come before any `Enabled`.
  static void ChangeActive(const std::vector<SceneObject*>& roots, bool active);
  /// Creates and enables components on active objects.
  static void Start(std::vector<Component*> components);
  static void ChangeEnabled(Component* component, bool enabled);

  static void MarkToEnd(SceneObject* object);
  static void MarkToEnd(Component* component);
  static void EndLater(SceneObject* object, float gameSeconds);
  static void EndNow(std::vector<SceneObject*> roots);      // by value: the scene's own list changes meanwhile
  static void EndNow(Component* component);
  static void EndMarked();                         // at the frame's end
  static void FreeEnded();

  // ---- The components that take part in a step, in order ----
  using Step = ComponentType::StepFlag;
  template <class Call> static void ForEach(Step step, bool evenBeforeFirstFrame, Call call);
  template <class Call> static void ForEachInReverse(Step step, Call call);
  static void RunFirstFrames();

  static inline uint64_t lastSequence = 0;
  static inline uint32_t orderVersion = 0;         // grows when the order of objects in the scenes changes

 private:
  struct StepList {
    std::vector<Component*> components;            // sorted; null where one left
    std::vector<Component*> arriving;
    int holes = 0;
    int running = 0;                               // loops under way: no sorting meanwhile
  };
  static StepList& List(Step step);
  static std::vector<Component*>& Waiting();       // for their first frame
  static void Enlist(Component* component);
  static void Leave(Component* component);
  static void Settle(StepList& list);
  static void Enable(Component* component);
  static void Disable(Component* component);
  static void StopWork(const Entity* owner);
  static void Collect(SceneObject* object, std::vector<Component*>& into);
};

template <class Call>
void Lifecycle::ForEach(Step step, bool evenBeforeFirstFrame, Call call) {
  StepList& list = List(step);
  if (!list.running) Settle(list);
  ++list.running;
  for (size_t i = 0; i < list.components.size(); ++i) {
    Component* component = list.components[i];
    if (component && (evenBeforeFirstFrame || component->firstFrameDone) && !component->IsEnding()) call(*component);
  }
  --list.running;
}

template <class Call>
void Lifecycle::ForEachInReverse(Step step, Call call) {
  StepList& list = List(step);
  if (!list.running) Settle(list);
  ++list.running;
  for (size_t i = list.components.size(); i-- > 0;)
    if (Component* component = list.components[i]) call(*component);
  --list.running;
}
