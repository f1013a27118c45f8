#pragma once
#include <string>
#include <vector>
#include "engine/data/asset.h"
#include "engine/data/json.h"
#include "engine/scene/scene_object.h"

/// The text of one template, read once. Null when there is none; a damaged one is logged, and an empty object stands in.
struct TemplateFile {
  static std::shared_ptr<const TemplateFile> LoadAsset(const std::string& path);
  std::string file;
  Json root;
};

/// Builds objects from their description in two passes: first all objects with their components, then the authored
/// values, so that a reference may point to anything in the tree. Nothing runs until the tree enters a scene.
/// Each fault is logged with file and line, and the rest is built.
class TreeBuilder {
 public:
  explicit TreeBuilder(std::string file) : file(std::move(file)) {}

  /// Detached from any scene. Null only when the description is no object at all.
  SceneObject* Build(const Json& node, SceneObject* parent = nullptr);
  /// `roots` answer references that begin with a slash.
  void ReadValues(const std::vector<SceneObject*>& roots);
  int Faults() const { return faults; }

 private:
  struct Assignment {
    Component* component;
    std::string_view field;
    const Json* value;
    std::string file;
    const SceneObject* from;         // where references start
  };

  void ReadSelf(const Json& node, SceneObject* object, bool isTemplate);
  void AddComponent(const Json& node, SceneObject* object);
  void Override(SceneObject* object, std::string_view target, const Json& value);
  bool SetPlain(SceneObject* object, std::string_view name, const Json& value);
  void CheckNames();
  void Fault(const std::string& where, const Json& at, const std::string& what);

  std::string file;
  std::vector<Assignment> assignments;
  std::vector<Asset<TemplateFile>> templates;     // keeps their texts until the values are read
  int faults = 0;
  int depth = 0;
};
