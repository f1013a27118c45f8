#pragma once
#include <memory>
#include <string>
#include <string_view>
#include "engine/scene/scene_object.h"

class Json;

/// A ready-made object with children, read from content/resources/PATH.json and copied as often as needed.
/// As an authored value it is the path: "template": "toys/ball".
class Template {
 public:
  Template() = default;
  explicit Template(std::string path) : path(std::move(path)) {}

  /// A new copy. Its `Created` and `Enabled` steps run inside this call, its `FirstFrame` before its first frame.
  /// Null, with a line in the log, when there is no such template.
  SceneObject* Instantiate(SceneObject* parent = nullptr) const;
  SceneObject* Instantiate(SceneObject* parent, const Vec3& worldPosition) const;
  /// The component that the copy carries, on it or below.
  template <class T> T* Instantiate(SceneObject* parent = nullptr) const {
    SceneObject* object = Instantiate(parent);
    return object ? object->FindInChildren<T>() : nullptr;
  }
  template <class T> T* Instantiate(SceneObject* parent, const Vec3& worldPosition) const {
    SceneObject* object = Instantiate(parent, worldPosition);
    return object ? object->FindInChildren<T>() : nullptr;
  }

  /// For those who can do without it: there is such a template, and it is no other kind of file.
  bool Exists() const;
  const std::string& Path() const { return path; }
  explicit operator bool() const { return !path.empty(); }
  bool operator==(const Template&) const = default;

 private:
  SceneObject* Instantiate(SceneObject* parent, const Vec3* worldPosition) const;

  std::string path;
};
