/*
 * Makes a copy of a template in three stages that must keep their order: TreeBuilder builds the
 * objects, then reads their values, and then Lifecycle::Enter puts the finished tree into the
 * parent's scene, or the active one without a parent.
 */
#include "engine/scene/template.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/scene/lifecycle.h"
#include "engine/scene/scene.h"
#include "engine/scene/tree_builder.h"

bool Template::Exists() const {
  Asset<TemplateFile> source(path);
  return source && (source->root.Has("components") || source->root.Has("children") || source->root.Has("template"));
}

SceneObject* Template::Instantiate(SceneObject* parent) const { return Instantiate(parent, nullptr); }

SceneObject* Template::Instantiate(SceneObject* parent, const Vec3& worldPosition) const { return Instantiate(parent, &worldPosition); }

SceneObject* Template::Instantiate(SceneObject* parent, const Vec3* worldPosition) const {
  Asset<TemplateFile> source(path);
  if (!source) {
    LogError(Text("template '", path, "' is missing"));
    return nullptr;
  }
  TreeBuilder builder(source->file);
  SceneObject* object = builder.Build(source->root);
  Scene* scene = parent ? parent->GetScene() : SceneLoader::Active();
  // The list may be a temporary, since ReadValues drops its pointer to it before returning.
  builder.ReadValues(scene ? scene->Roots() : std::vector<SceneObject*>{});
  Lifecycle::Enter(object, parent, scene, worldPosition);
  return object;
}
