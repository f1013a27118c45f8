#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <vector>
#include "engine/scene/event.h"
#include "engine/scene/scene_object.h"

class Json;

/// One loaded scene: its root objects in order.
class Scene {
 public:
  const std::string& Name() const { return name; }
  const std::vector<SceneObject*>& Roots() const { return roots; }
  bool IsLoaded() const { return loaded; }

 private:
  friend class Lifecycle;
  friend class SceneLoader;
  friend class SceneObject;
  std::string name;
  std::vector<SceneObject*> roots;
  bool loaded = false;
};

enum class LoadMode { Single, Additive };

/// A load under way. Once the scene is read its progress is 0.9; it then waits for `allowActivation`, and is done when the
/// scene's objects stand.
struct SceneLoad {
  std::string name;
  LoadMode mode = LoadMode::Single;
  bool allowActivation = true;
  float progress = 0;
  bool done = false;
  bool failed = false;         // no such scene, or damaged: logged, and nothing has changed
};

/// Loads and unloads content/scenes/NAME.json, always between frames. A scene with `"like": "MainRoom"` has all objects of
/// that one before its own.
class SceneLoader {
 public:
  static std::shared_ptr<SceneLoad> Load(std::string name, LoadMode mode = LoadMode::Single, bool allowActivation = true);
  static void Unload(std::string_view name);
  static Scene* Active();
  static const std::string& ActiveName();
  static Scene* Find(std::string_view name);
  static std::vector<Scene*> All();              // in the order in which they were loaded
  static std::vector<std::string> Names();       // of all that ship with the game
  static Scene* Kept();        // where objects live that survive scene changes
  static void UnloadAll();      // also the kept objects: the end

  /// After the new scene's `Enabled` steps and before its `FirstFrame` steps.
  static Event<const std::string&, LoadMode> onSceneLoaded;
  /// Its objects have ended, and it isn't among the loaded scenes any more.
  static Event<const std::string&> onSceneUnloaded;

 private:
  friend class Stage;
  static void Step();
  static void End(Scene* scene);
  static void Activate(const std::string& name, const std::string& file, const std::vector<Json>& objects, LoadMode mode);
};

/// The first match in all loaded scenes, active objects first, then in scene order. `path` as in SceneObject::FindChild,
/// starting at any object. For start-up and scripts: keep the result in a Ref.
SceneObject* FindObject(std::string_view path, bool inactiveToo = true);

/// Every living component of a class, in scene order. Not for each frame.
template <class T> std::vector<T*> FindComponents(bool inactiveToo = false) {
  std::vector<T*> result;
  for (Scene* scene : SceneLoader::All())
    for (SceneObject* root : scene->Roots()) {
      std::vector<T*> below = root->FindAllInChildren<T>(inactiveToo);
      result.insert(result.end(), below.begin(), below.end());
    }
  return result;
}
template <class T> T* FindComponent(bool inactiveToo = false) {
  for (Scene* scene : SceneLoader::All())
    for (SceneObject* root : scene->Roots())
      if (T* found = root->FindInChildren<T>(inactiveToo)) return found;
  return nullptr;
}
