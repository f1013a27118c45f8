#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <vector>
#include "engine/base/math.h"
#include "engine/scene/class_registry.h"
#include "engine/scene/component.h"

class Scene;

/// A thing in a scene: a name, a transform within its parent, and the components that make it what it is.
/// Lives until destroyed or its scene is unloaded. Keep it in a `Ref`.
class SceneObject final : public Entity {
 public:
  /// A new active object: in the parent's scene, else in the active one.
  static SceneObject* Create(std::string name, SceneObject* parent = nullptr);

  const std::string& Name() const { return name; }
  void SetName(std::string value) { name = std::move(value); }
  std::string Path() const;                    // "Room/Toys/Ball", for messages
  std::string tag;                             // what it counts as for others: "Animal", "Bottom"
  int layer = 0;                               // 0..31, for physics and camera masks

  // ---- Active state ----
  bool IsActiveSelf() const { return activeSelf; }
  bool IsActive() const { return activeInScene; }        // it and all its parents
  void SetActive(bool value);

  // ---- Tree ----
  SceneObject* Parent() const { return parent; }
  void SetParent(SceneObject* newParent, bool keepWorldPose = true);
  const std::vector<SceneObject*>& Children() const { return children; }
  int SiblingIndex() const;
  void SetSiblingIndex(int index);
  void SetAsLastSibling() { SetSiblingIndex(1 << 30); }
  void SetAsFirstSibling() { SetSiblingIndex(0); }
  bool IsChildOf(const SceneObject* other) const;        // or the same object
  SceneObject* FindChild(std::string_view path) const;   // direct children, or "Body/Hat"; null when absent
  SceneObject* FindBelow(std::string_view name) const;   // at any depth, first in tree order
  Scene* GetScene() const { return scene; }
  /// Lives on when its scene is replaced. For root objects.
  void KeepAcrossScenes();

  // ---- Transform ----
  const Vec3& LocalPosition() const { return localPosition; }
  const Quat& LocalRotation() const { return localRotation; }
  const Vec3& LocalScale() const { return localScale; }
  float LocalAngle() const { return localRotation.Angle(); }
  void SetLocalPosition(const Vec3& value);
  void SetLocalRotation(const Quat& value);
  void SetLocalAngle(float degrees) { SetLocalRotation(Quat::FromAngle(degrees)); }
  void SetLocalScale(const Vec3& value);
  void SetLocalScale(float value) { SetLocalScale(Vec3(value, value, value)); }
  Vec3 Position() const { return World().origin; }
  void SetPosition(const Vec3& world);
  Quat Rotation() const;
  void SetRotation(const Quat& world);
  float Angle() const { return Rotation().Angle(); }
  void SetAngle(float degrees) { SetRotation(Quat::FromAngle(degrees)); }
  Vec3 Scale() const;                                    // in the world, exact unless parents turn and stretch
  const Mat34& World() const;                            // from local to world
  Vec3 ToWorld(const Vec3& local) const { return World().Point(local); }
  Vec3 ToLocal(const Vec3& world) const { return World().Inverse().Point(world); }
  /// Grows with every change of the world transform; physics and caches compare it.
  uint32_t TransformVersion() const { return transformVersion; }

  // ---- Components ----
  template <class T> T* Add() { return static_cast<T*>(Add(ComponentType::Of<T>())); }
  Component* Add(const ComponentType& type);
  template <class T> T* Find() const;
  template <class T> std::vector<T*> FindAll() const;
  template <class T> T* FindInChildren(bool inactiveToo = true) const;   // this object first, then depth first
  template <class T> std::vector<T*> FindAllInChildren(bool inactiveToo = true) const;
  template <class T> T* FindInParents() const;                           // this object first
  const std::vector<Component*>& Components() const { return components; }

  // ---- End ----
  /// Marked: ends with this frame, with all its children. Until then it can be found and read, but its routines,
  /// delayed calls, tweens and subscriptions have ended.
  void Destroy();
  void Destroy(float afterGameSeconds);
  /// At once: every `Ref` to it and below is empty when this returns.
  void DestroyNow();

 private:
  friend class Lifecycle;
  friend class SceneLoader;
  friend class TreeBuilder;

  explicit SceneObject(std::string name) : name(std::move(name)) {}
  ~SceneObject() override;
  void TransformChanged();
  void UpdateActive();                       // after a change of its own or a parent's active state
  void EnterScene(Scene* target);            // as a root object
  void SetSceneBelow(Scene* target);
  void AttachTo(SceneObject* newParent);     // no step runs yet

  std::string name;
  Scene* scene = nullptr;
  SceneObject* parent = nullptr;
  std::vector<SceneObject*> children;
  std::vector<Component*> components;
  Vec3 localPosition;
  Quat localRotation;
  Vec3 localScale{1, 1, 1};
  mutable Mat34 world;
  mutable bool worldIsOld = true;
  uint32_t transformVersion = 0;
  bool activeSelf = true;
  bool activeInScene = false;
};

template <class T>
T* SceneObject::Find() const {
  for (Component* component : components)
    if (T* found = dynamic_cast<T*>(component)) return found;
  return nullptr;
}

template <class T>
std::vector<T*> SceneObject::FindAll() const {
  std::vector<T*> result;
  for (Component* component : components)
    if (T* found = dynamic_cast<T*>(component)) result.push_back(found);
  return result;
}

template <class T>
T* SceneObject::FindInChildren(bool inactiveToo) const {
  if (!inactiveToo && !activeInScene) return nullptr;
  if (T* found = Find<T>()) return found;
  for (SceneObject* child : children)
    if (T* found = child->FindInChildren<T>(inactiveToo)) return found;
  return nullptr;
}

template <class T>
std::vector<T*> SceneObject::FindAllInChildren(bool inactiveToo) const {
  if (!inactiveToo && !activeInScene) return {};
  std::vector<T*> result = FindAll<T>();
  for (SceneObject* child : children) {
    std::vector<T*> below = child->FindAllInChildren<T>(inactiveToo);
    result.insert(result.end(), below.begin(), below.end());
  }
  return result;
}

template <class T>
T* SceneObject::FindInParents() const {
  for (const SceneObject* at = this; at; at = at->parent)
    if (T* found = at->Find<T>()) return found;
  return nullptr;
}

template <class T> T* Component::Find() const { return object->Find<T>(); }
template <class T> T* Component::FindInChildren(bool inactiveToo) const { return object->FindInChildren<T>(inactiveToo); }
template <class T> T* Component::FindInParents() const { return object->FindInParents<T>(); }
