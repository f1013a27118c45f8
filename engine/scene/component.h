#pragma once
#include "engine/base/describe.h"
#include <functional>
#include <string>
#include "engine/base/math.h"
#include "engine/scene/entity.h"
#include "engine/scene/event.h"
#include "engine/scene/routine.h"

class SceneObject;
struct ComponentType;

/// Behaviour attached to one scene object. Override only the steps that are needed: a class that overrides no
/// per-frame step costs nothing per frame. Overrides are public.
class Component : public Entity {
 public:
  SceneObject* Object() const { return object; }
  const ComponentType& Type() const { return *type; }
  const std::string& Name() const;                       // the object's
  uint64_t Sequence() const { return sequence; }         // counts creations; sorts what runs in one step

  /// Switched off, it gets no frame steps; its routines, delayed calls and contacts go on.
  bool IsEnabled() const { return enabled; }
  void SetEnabled(bool value);
  /// Enabled on an object that is active in its scene.
  bool IsActiveAndEnabled() const;

  // ---- Steps, in the order in which they come ----
  virtual void Created() {}            // within the creating call; on an inactive object, at its first activation
  virtual void Enabled() {}            // at every change to active and enabled
  virtual void FirstFrame() {}         // once, before the first touch or frame step
  virtual void PhysicsStep() {}        // 0..n times a frame, every 0.02 s of game time
  virtual void RealFixedStep() {}      // the same by unscaled time, also while game time stands
  virtual void FrameStep() {}
  virtual void LateStep() {}           // after all frame steps, routines, tweens and skeletons
  virtual void Disabled() {}
  virtual void Destroyed() {}          // only if it was created
  virtual void Paused(bool) {}
  virtual void Focused(bool) {}
  virtual void Quitting() {}           // in reverse order

  // ---- Work over time ----
  RoutineHandle StartRoutine(Routine routine);
  void StopRoutines();
  /// Delayed calls run also while the object is inactive, and are cancelled as a group.
  void CallLater(float gameSeconds, std::function<void()> call);
  void CancelCalls();

  // ---- Shortcuts to the object ----
  Vec3 Position() const;
  void SetPosition(const Vec3& world);
  template <class T> T* Find() const;                     // on the same object
  template <class T> T* FindInChildren(bool inactiveToo = true) const;
  template <class T> T* FindInParents() const;            // this object first

  /// Marked: takes effect at the end of the frame. Its object stays.
  void Destroy();
  /// At once: every `Ref` is empty when this returns.
  void DestroyNow();

 protected:
  Component() = default;

  BOOST_DESCRIBE_CLASS(Component, (), (), (), ())

 private:
  friend class SceneObject;
  friend class Lifecycle;

  SceneObject* object = nullptr;
  const ComponentType* type = nullptr;
  bool enabled = true;
  bool created = false;
  bool running = false;        // Enabled was called last, not Disabled
  bool firstFrameDone = false;
  uint64_t sequence = 0;       // the order of creation
};

