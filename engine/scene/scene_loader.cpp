/*
 * Queues requests to load and unload scenes and carries them out in Step. That ends the scenes to
 * unload first, then reads each pending file and, once the load allows it, has Activate build the
 * objects and bring them to life. One list owns the loaded scenes in the order of loading; the
 * kept scene stands apart from it, so replacing scenes leaves it alone. With no scene loaded, the
 * kept one also serves as the active scene.
 */
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/data/files.h"
#include "engine/scene/lifecycle.h"
#include "engine/scene/scene.h"
#include "engine/scene/tree_builder.h"

namespace {

struct Pending {
  std::shared_ptr<SceneLoad> load;
  // Empty until Read has run, by which Step knows not to read a load again that is being held
  // back.
  std::string file;
  JsonList objects;
};

std::vector<Pending> pending;
std::vector<std::string> unloading;
std::vector<std::unique_ptr<Scene>> scenes;
std::unique_ptr<Scene> kept;
Scene* active = nullptr;

/// Those of the scene that it is like, then its own.
bool ReadObjects(const std::string& file, JsonList& objects) {
  std::string error;
  std::optional<std::string> text = Files::Read(file);
  const Json scene = text ? Json::Parse(*text, &error) : Json();
  if (text && (!error.empty() || !scene["objects"].IsList())) LogError(Text(file, ": ", error.empty() ? "no list of objects" : error));
  // The own list is tested before the other scene is read, and objects are added only after that
  // has succeeded, so a failure anywhere along the chain leaves the result untouched.
  if (!scene["objects"].IsList()) return false;
  const std::string& like = scene["like"].TextHere();
  if (!like.empty() && !ReadObjects(Files::ContentPath("scenes/" + like + ".json"), objects)) return false;
  for (const Json& object : scene["objects"].List()) objects.push_back(object);
  return true;
}

void Read(Pending& next) {
  next.file = Files::ContentPath("scenes/" + next.load->name + ".json");
  if (ReadObjects(next.file, next.objects)) next.load->progress = 0.9f;
  else next.load->failed = next.load->done = true;
}

}  // namespace

Event<const std::string&, LoadMode> SceneLoader::onSceneLoaded;
Event<const std::string&> SceneLoader::onSceneUnloaded;

std::shared_ptr<SceneLoad> SceneLoader::Load(std::string name, LoadMode mode, bool allowActivation) {
  auto load = std::make_shared<SceneLoad>();
  load->name = std::move(name);
  load->mode = mode;
  load->allowActivation = allowActivation;
  pending.push_back({load, {}, {}});
  return load;
}

void SceneLoader::Unload(std::string_view name) { unloading.emplace_back(name); }

Scene* SceneLoader::Kept() {
  if (!kept) {
    kept = std::make_unique<Scene>();
    kept->name = "Kept";
    kept->loaded = true;
  }
  return kept.get();
}

Scene* SceneLoader::Active() { return active ? active : Kept(); }
const std::string& SceneLoader::ActiveName() { return Active()->Name(); }

Scene* SceneLoader::Find(std::string_view name) {
  for (const auto& scene : scenes)
    if (scene->name == name) return scene.get();
  return nullptr;
}

std::vector<Scene*> SceneLoader::All() {
  std::vector<Scene*> all;
  for (const auto& scene : scenes) all.push_back(scene.get());
  all.push_back(Kept());
  return all;
}

std::vector<std::string> SceneLoader::Names() {
  std::vector<std::string> names;
  // Cuts the five characters of the ending: "Room.json" gives "Room".
  for (const Files::Entry& entry : Files::List(Files::ContentPath("scenes")))
    if (entry.path.ends_with(".json")) names.push_back(entry.path.substr(0, entry.path.size() - 5));
  return names;
}

void SceneLoader::End(Scene* scene) {
  // A copy, because the scene that holds the name is deleted before the event is raised.
  const std::string name = scene->name;
  // Until nothing is left: an object may enter it while others end.
  while (!scene->roots.empty()) Lifecycle::EndNow(scene->roots);
  // Not before the loop: while the active scene's objects end, Active still gives this scene, so
  // an object created meanwhile without a parent joins these roots and is ended too.
  if (active == scene) active = nullptr;
  std::erase_if(scenes, [scene](const auto& one) { return one.get() == scene; });
  if (!active && !scenes.empty()) active = scenes.front().get();
  onSceneUnloaded.Raise(name);
}

void SceneLoader::Activate(const std::string& name, const std::string& file, const JsonList& objects, LoadMode mode) {
  if (mode == LoadMode::Single)
    while (!scenes.empty()) End(scenes.back().get());

  scenes.push_back(std::make_unique<Scene>());
  Scene* scene = scenes.back().get();
  scene->name = name;
  // Null after a Single load has ended the others, or when nothing was loaded; an Additive load
  // leaves the present active scene in place.
  if (!active) active = scene;

  TreeBuilder builder(file);
  std::vector<SceneObject*> roots;
  for (const Json& node : objects)
    if (SceneObject* root = builder.Build(node)) roots.push_back(root);
  builder.ReadValues(roots);
  // Has to come before Enter, since SceneObject::UpdateActive treats a root in a scene that isn't
  // loaded as inactive.
  scene->loaded = true;
  Lifecycle::Enter(roots, scene);
  onSceneLoaded.Raise(name, mode);
}

void SceneLoader::Step() {
  for (const std::string& name : std::exchange(unloading, {})) {
    if (Scene* scene = Find(name)) End(scene);
    else LogWarning(Text("scene '", name, "' isn't loaded, so it can't be unloaded"));
  }
  // Taken after the unloading, so a Load asked for while scenes were ending is still served in
  // this pass; one asked for during Activate goes into the fresh queue and waits for the next
  // Step.
  std::vector<Pending> loads = std::exchange(pending, {});
  for (Pending& next : loads) {
    if (next.file.empty()) Read(next);
    if (next.load->failed) continue;
    // Goes back into the queue with its objects already read, and is asked again at each Step
    // until allowActivation is set.
    if (!next.load->allowActivation) {
      pending.push_back(std::move(next));
      continue;
    }
    Activate(next.load->name, next.file, next.objects, next.load->mode);
    next.load->progress = 1;
    next.load->done = true;
  }
}

void SceneLoader::UnloadAll() {
  pending.clear();
  unloading.clear();
  while (!scenes.empty()) End(scenes.back().get());
  while (!Kept()->roots.empty()) Lifecycle::EndNow(Kept()->roots);
  Lifecycle::EndMarked();
}

SceneObject* FindObject(std::string_view path, bool inactiveToo) {
  size_t slash = path.find('/');
  std::string_view first = path.substr(0, slash);
  SceneObject* inactive = nullptr;
  auto search = [&](auto& self, SceneObject* at) -> SceneObject* {
    if (at->Name() == first) {
      SceneObject* found = slash == path.npos ? at : at->FindChild(path.substr(slash + 1));
      // An active match ends the search at once, an inactive one is only remembered: with an
      // inactive Ball in the first scene and an active Ball in the second, the second is returned.
      if (found && found->IsActive()) return found;
      if (found && !inactive) inactive = found;
    }
    for (SceneObject* child : at->Children())
      if (SceneObject* found = self(self, child)) return found;
    return nullptr;
  };
  for (Scene* scene : SceneLoader::All())
    for (SceneObject* root : scene->Roots())
      if (SceneObject* found = search(search, root)) return found;
  return inactiveToo ? inactive : nullptr;
}
