/*
 * Keeps the tree of scene objects with its transforms and active states, and leaves to Lifecycle
 * what brings objects to life or ends them. SetParent and EnterScene put the tree in order first
 * and call UpdateActive last, since that can set off the steps of components. World transforms are
 * computed on demand: a change only marks an object and those below it as old, and World works the
 * matrix out again from the parents down.
 */
#include "engine/scene/scene_object.h"
#include "engine/scene/lifecycle.h"
#include "engine/scene/scene.h"

SceneObject* SceneObject::Create(std::string name, SceneObject* parent) {
  SceneObject* object = new SceneObject(std::move(name));
  if (parent) object->SetParent(parent, false);
  else object->EnterScene(SceneLoader::Active());
  return object;
}

SceneObject::~SceneObject() {
  for (Component* component : components) delete component;
}

std::string SceneObject::Path() const { return parent ? parent->Path() + "/" + name : name; }

// ---- Active state ----

void SceneObject::SetActive(bool value) {
  if (activeSelf == value) return;
  activeSelf = value;
  UpdateActive();
}

void SceneObject::UpdateActive() {
  // A root is active only in a loaded scene, so a tree still being built stays inactive. Under an
  // inactive parent SetActive(true) changes activeSelf, but the result here stays false and
  // Lifecycle isn't called.
  bool active = activeSelf && (parent ? parent->activeInScene : scene && scene->IsLoaded());
  if (active != activeInScene) Lifecycle::ChangeActive({this}, active);
}

// ---- Tree ----

void SceneObject::SetSceneBelow(Scene* target) {
  scene = target;
  for (SceneObject* child : children) child->SetSceneBelow(target);
}

void SceneObject::EnterScene(Scene* target) {
  // Looks only among the roots, so an object with a parent has to be detached first, as
  // KeepAcrossScenes does.
  if (scene) std::erase(scene->roots, this);
  SetSceneBelow(target);
  if (target) target->roots.push_back(this);
  ++Lifecycle::orderVersion;
  UpdateActive();
}

void SceneObject::AttachTo(SceneObject* newParent) {
  if (parent) std::erase(parent->children, this);
  else if (scene) std::erase(scene->roots, this);
  parent = newParent;
  if (parent) parent->children.push_back(this);
  else if (scene) scene->roots.push_back(this);
  // An object that loses its parent stays in its scene as a root; a new parent in another scene
  // takes the whole subtree over there.
  if (parent && parent->scene != scene) SetSceneBelow(parent->scene);
  ++Lifecycle::orderVersion;
  TransformChanged();
}

void SceneObject::SetParent(SceneObject* newParent, bool keepWorldPose) {
  if (newParent == parent || (newParent && newParent->IsChildOf(this))) return;
  // Read before AttachTo, after which the same calls would reckon with the new parent.
  Vec3 position = Position(), scale = Scale();
  Quat rotation = Rotation();
  AttachTo(newParent);
  if (keepWorldPose) {
    SetPosition(position);
    SetRotation(rotation);
    Vec3 outer = parent ? parent->Scale() : Vec3(1, 1, 1);
    // A world scale of 6 under a parent of 2 gives a local 3; under a parent of 0 nothing can be
    // divided, so the world scale is taken as it is.
    auto share = [](float whole, float part) { return part == 0 ? whole : whole / part; };
    SetLocalScale({share(scale.x, outer.x), share(scale.y, outer.y), share(scale.z, outer.z)});
  }
  UpdateActive();
}

int SceneObject::SiblingIndex() const {
  if (!parent && !scene) return 0;
  const auto& siblings = parent ? parent->children : scene->roots;
  return int(std::find(siblings.begin(), siblings.end(), this) - siblings.begin());
}

void SceneObject::SetSiblingIndex(int index) {
  if (!parent && !scene) return;
  auto& siblings = parent ? parent->children : scene->roots;
  std::erase(siblings, this);
  // Clamped to the size without the object: moving A to index 2 in A, B, C first leaves B, C, then
  // gives B, C, A. SetAsLastSibling relies on the clamp with its huge index.
  siblings.insert(siblings.begin() + std::clamp(index, 0, int(siblings.size())), this);
  ++Lifecycle::orderVersion;
}

bool SceneObject::IsChildOf(const SceneObject* other) const {
  for (const SceneObject* at = this; at; at = at->parent)
    if (at == other) return true;
  return false;
}

SceneObject* SceneObject::FindChild(std::string_view path) const {
  size_t slash = path.find('/');
  std::string_view first = path.substr(0, slash);
  for (SceneObject* child : children) {
    if (child->name != first) continue;
    if (slash == path.npos) return child;
    // Siblings may share a name: for "Body/Hat", a first Body without a Hat is passed over and the
    // next Body is tried.
    if (SceneObject* found = child->FindChild(path.substr(slash + 1))) return found;
  }
  return nullptr;
}

SceneObject* SceneObject::FindBelow(std::string_view wanted) const {
  for (SceneObject* child : children) {
    if (child->name == wanted) return child;
    if (SceneObject* found = child->FindBelow(wanted)) return found;
  }
  return nullptr;
}

void SceneObject::KeepAcrossScenes() {
  if (parent) SetParent(nullptr);
  if (scene != SceneLoader::Kept()) EnterScene(SceneLoader::Kept());
}

// ---- Transform ----

void SceneObject::TransformChanged() {
  // World brings the parents up to date first, so nothing current stands below something old, and
  // stopping here misses nothing. Several moves without a World call between them raise the
  // version once. The version test lets a new object, old from the start, through the first time.
  if (worldIsOld && transformVersion) return;   // so is everything below
  worldIsOld = true;
  ++transformVersion;
  for (SceneObject* child : children) child->TransformChanged();
}

const Mat34& SceneObject::World() const {
  if (worldIsOld) {
    Mat34 local = Mat34::From(localPosition, localRotation, localScale);
    world = parent ? parent->World() * local : local;
    worldIsOld = false;
  }
  return world;
}

void SceneObject::SetLocalPosition(const Vec3& value) {
  if (localPosition == value) return;
  localPosition = value;
  TransformChanged();
}

void SceneObject::SetLocalRotation(const Quat& value) {
  if (localRotation == value) return;
  localRotation = value;
  TransformChanged();
}

void SceneObject::SetLocalScale(const Vec3& value) {
  if (localScale == value) return;
  localScale = value;
  TransformChanged();
}

void SceneObject::SetPosition(const Vec3& position) { SetLocalPosition(parent ? parent->ToLocal(position) : position); }

Quat SceneObject::Rotation() const { return parent ? parent->Rotation() * localRotation : localRotation; }

void SceneObject::SetRotation(const Quat& rotation) {
  SetLocalRotation(parent ? parent->Rotation().Inverse() * rotation : rotation);
}

Vec3 SceneObject::Scale() const { return parent ? parent->Scale() * localScale : localScale; }

// ---- Components and end ----

Component* SceneObject::Add(const ComponentType& type) {
  Component* component = type.create();
  component->object = this;
  component->type = &type;
  component->sequence = ++Lifecycle::lastSequence;
  components.push_back(component);
  // Comes last, because the steps may already use the fields set above and look the component up
  // on its object.
  if (activeInScene) Lifecycle::Start({component});
  return component;
}

void SceneObject::Destroy() { Lifecycle::MarkToEnd(this); }

void SceneObject::Destroy(float afterGameSeconds) { Lifecycle::EndLater(this, afterGameSeconds); }

void SceneObject::DestroyNow() { Lifecycle::EndNow({this}); }
