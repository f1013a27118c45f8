/*
 * Turns JSON descriptions into trees of objects. Build goes down through children and nested
 * templates, creates objects and components at once, and notes component values as assignments,
 * which ReadValues applies when the whole tree exists. Assignments point into the JSON, so the
 * node given to Build must live until ReadValues is done. `file` follows the text being read, so
 * that a fault inside a template names the template's own file.
 */
#include "engine/scene/tree_builder.h"
#include <set>
#include "engine/base/find.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/data/files.h"
#include "engine/scene/authored.h"

namespace {
constexpr int DEEPEST_TEMPLATE = 16;     // deeper means that a template holds itself
}

std::shared_ptr<const TemplateFile> TemplateFile::LoadAsset(const std::string& path) {
  auto result = std::make_shared<TemplateFile>();
  result->file = Files::ContentPath("resources/" + path + ".json");
  if (!Files::Exists(result->file)) return nullptr;           // whoever names it says so
  std::string error;
  result->root = Json::Parse(Files::Read(result->file).value_or(""), &error);
  if (!error.empty()) LogError(Text(result->file, ": ", error));
  if (!result->root.IsObject()) result->root = JsonObject();
  return result;
}

void TreeBuilder::Fault(const std::string& where, const Json& at, const std::string& what) {
  ++faults;
  LogError(Text(where, ":", at.Line(), ": ", what));
}

SceneObject* TreeBuilder::Build(const Json& node, SceneObject* parent) {
  if (!node.IsObject()) {
    Fault(file, node, "expected an object");
    return nullptr;
  }

  SceneObject* object = nullptr;
  if (const Json* path = node.Object().Find("template")) {
    Asset<TemplateFile> source(path->Text());
    if (!source) Fault(file, *path, "there is no template '" + path->Text() + "'");
    else if (depth == DEEPEST_TEMPLATE) Fault(file, *path, "template '" + path->Text() + "' holds itself");
    else {
      // Held beyond this call because the assignments made below keep pointers and string views
      // into this text.
      templates.push_back(source);
      std::string outer = std::exchange(file, source->file);
      ++depth;
      object = Build(source->root, parent);
      --depth;
      file = std::move(outer);
    }
  }
  // A missing or too deeply nested template leaves an empty object in its place. The node's other
  // keys are still read onto it, but "set" is then reported as unknown.
  bool isTemplate = object != nullptr;
  if (!object) {
    object = new SceneObject("");
    object->parent = parent;
    if (parent) parent->children.push_back(object);
  }
  // For a template this comes after the template's own keys, so a name or position given here
  // replaces the template's, while components and children are added to those it has.
  ReadSelf(node, object, isTemplate);
  return object;
}

void TreeBuilder::ReadSelf(const Json& node, SceneObject* object, bool isTemplate) {
  // Keys that begin with "//" are remarks and are passed over, here and in components.
  for (const auto& [key, value] : node.Object()) {
    if (key == "name") object->name = value.Text();
    else if (key == "tag") object->tag = value.Text();
    else if ((key == "components" || key == "children") && !value.IsList()) Fault(file, value, "'" + key + "' should be a list");
    else if (key == "components") {
      for (const Json& component : value.List()) AddComponent(component, object);
    } else if (key == "children") {
      for (const Json& child : value.List()) Build(child, object);
    } else if (key == "set" && isTemplate) {
      // Targets are looked up at once, which works because the template's objects and components
      // have been built by now.
      for (const auto& [target, changed] : value.Object()) Override(object, target, changed);
    } else if (key != "template" && !key.starts_with("//") && !SetPlain(object, key, value)) {
      Fault(file, value, "an object has no '" + key + "'");
    }
  }
}

void TreeBuilder::AddComponent(const Json& node, SceneObject* object) {
  std::string name = node["class"].Text();
  const ComponentType* type = ClassRegistry::Find(name);
  if (!type) return Fault(file, node, "there is no class '" + name + "'");
  Component* component = object->Add(*type);
  // Apart from "enabled", values wait as assignments, since they may refer to objects that are not
  // built yet. The stored field name is a view of the key in the JSON.
  for (const auto& [key, value] : node.Object()) {
    if (key == "class" || key.starts_with("//")) continue;
    if (key == "enabled") component->SetEnabled(value.Bool(true));
    else assignments.push_back({component, key, &value, file, object});
  }
}

/// "Beam:SpriteRenderer.color", "ToySeesaw.maxTilt", "Beam:position" or "Beam:active".
void TreeBuilder::Override(SceneObject* object, std::string_view target, const Json& value) {
  // Keeps the template's top object, because references in the new value start there even when the
  // target lies further down.
  const SceneObject* from = object;
  std::string_view rest = target;
  if (size_t colon = target.find(':'); colon != target.npos) {
    std::string error;
    object = References::Find(object, target.substr(0, colon), error);
    if (!object) return Fault(file, value, error);
    rest = target.substr(colon + 1);
  }
  // "Beam:SpriteRenderer.color" has become "SpriteRenderer.color" here, and the point parts
  // component from field. "Beam:position" has no point left and is set directly.
  size_t point = rest.find('.');
  if (point == rest.npos) {
    if (!SetPlain(object, rest, value)) Fault(file, value, Text("'", target, "' names neither a value nor a place"));
    return;
  }
  for (Component* component : object->components)
    if (component->Type().name == rest.substr(0, point)) {
      // Stands behind the template's own assignment to the same field, so it is applied later and
      // wins. Only the first component of that class is changed.
      assignments.push_back({component, rest.substr(point + 1), &value, file, from});
      return;
    }
  Fault(file, value, Text("'", object->Path(), "' has no component '", rest.substr(0, point), "'"));
}

// False means that the name is unknown. A known name with an unreadable value is logged here and
// still gives true, so the caller does not report it a second time.
bool TreeBuilder::SetPlain(SceneObject* object, std::string_view name, const Json& value) {
  std::string error;
  // A plain number scales all axes: 2 gives (2, 2, 2). For other forms z is set to 1 before
  // reading, so that no z from a template remains.
  if (name == "position") FromJson(value, object->localPosition, &error);
  else if (name == "scale" && value.IsNumber()) object->localScale = Vec3(1, 1, 1) * value.Float();
  else if (name == "scale") { object->localScale.z = 1; FromJson(value, object->localScale, &error); }
  else if (name == "active") FromJson(value, object->activeSelf, &error);
  else if (name == "layer") FromJson(value, object->layer, &error);
  else if (name == "angle") {
    float degrees = 0;
    FromJson(value, degrees, &error);
    object->localRotation = Quat::FromAngle(degrees);
  } else if (name == "rotation") {
    Vec3 degrees;
    FromJson(value, degrees, &error);
    object->localRotation = Quat::FromEuler(degrees);
  } else return false;
  if (!error.empty()) Fault(file, value, error);
  return true;
}

void TreeBuilder::ReadValues(const std::vector<SceneObject*>& roots) {
  // References keeps roots and reader as shared state for the field readers. Both are cleared at
  // the end, so no pointer to the caller's list is left behind.
  References::roots = &roots;
  for (const Assignment& assignment : assignments) {
    const ComponentType& type = assignment.component->Type();
    const auto* field = FindBy(type.fields, &ComponentType::Field::name, assignment.field);
    if (!field) {
      Fault(assignment.file, *assignment.value, Text("'", type.name, "' has no value '", assignment.field, "'"));
      continue;
    }
    // Changes with each value: one from a component's own description starts at its object, one
    // from "set" at the template's top object.
    References::reader = assignment.from;
    std::string error;
    if (!field->read(*assignment.component, *assignment.value, error)) {
      ++faults;
      LogError(Text(assignment.file, ": ", type.name, " of '", assignment.component->Name(), "': ", error));
    }
  }
  // Must come after the values are in and before the assignments are cleared, as CheckNames
  // searches them for the place to blame.
  if (NameCheck::isOn) CheckNames();
  References::reader = nullptr;
  References::roots = nullptr;
  assignments.clear();
}

void TreeBuilder::CheckNames() {
  std::set<Component*> checked;
  for (const Assignment& any : assignments) {
    Component& component = *any.component;
    // A component has one assignment for each authored value; the set lets it be checked once.
    if (!component.Type().checkNames || !checked.insert(&component).second) continue;
    component.Type().checkNames(component, [&](std::string_view value, const std::string& why) {
      // The last one who set it is to blame: a scene may change what its template says.
      const auto sets = [&](const Assignment& one) { return one.component == &component && one.field == value; };
      // Searched from the back to find the last one. If the value was not authored at all, the
      // component's first assignment lends its file and line.
      const auto last = std::find_if(assignments.rbegin(), assignments.rend(), sets);
      const Assignment& blamed = last == assignments.rend() ? any : *last;
      Fault(blamed.file, *blamed.value, Text(component.Type().name, " of '", component.Name(), "': ", why));
    });
  }
}
