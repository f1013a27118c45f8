/*
 * Turns authored paths and texts into objects and calls. References::Find follows a path step by
 * step, and OnlyOne insists that a name fits exactly one object. Reading an action resolves its
 * texts into targets and operations, which Run then uses directly. CallByName looks the operation
 * up only when it is called, and SendByName leads there for pairs of object and operation that
 * were accepted beforehand.
 */
#include "engine/scene/authored.h"
#include <set>
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/data/files.h"
#include "engine/data/task_queue.h"
#include "engine/scene/messages.h"
#include "engine/scene/scene.h"

namespace {

SceneObject* OnlyOne(const std::vector<SceneObject*>& among, std::string_view name, std::string_view path, std::string& error) {
  SceneObject* found = nullptr;
  for (SceneObject* object : among) {
    if (object->Name() != name) continue;
    if (found) {
      error = Text("'", path, "' is ambiguous: '", name, "' stands there twice");
      return nullptr;
    }
    found = object;
  }
  if (!found) error = Text("'", path, "' leads nowhere: there is no '", name, "'");
  return found;
}

}  // namespace

// `error` must come in empty: callers take null with an empty error as a path that can't be judged
// yet, not as a failure.
SceneObject* References::Find(const SceneObject* from, std::string_view path, std::string& error) {
  if (path.empty()) return error = "an empty path", nullptr;
  SceneObject* at = const_cast<SceneObject*>(from);
  std::string_view rest = path;
  if (rest.front() == '/') {
    if (templateAlone) return nullptr;
    rest.remove_prefix(1);
    size_t slash = rest.find('/');
    // For "/Room/Door", Room is sought here among the roots, and Door among its children in the
    // loop below.
    const std::vector<SceneObject*>& top = roots ? *roots : from->GetScene()->Roots();
    at = OnlyOne(top, rest.substr(0, slash), path, error);
    rest = slash == rest.npos ? "" : rest.substr(slash + 1);
  }
  while (at && !rest.empty()) {
    size_t slash = rest.find('/');
    std::string_view step = rest.substr(0, slash);
    rest = slash == rest.npos ? "" : rest.substr(slash + 1);
    if (step == ".") continue;
    if (step == "..") {
      at = at->Parent();
      if (!at && !templateAlone) error = Text("'", path, "' leads above the root");
    } else {
      at = OnlyOne(at->Children(), step, path, error);
    }
  }
  return at;
}

bool JsonForm<Template>::Read(const Json& json, Template& value, JsonReader& reader) {
  if (!json.IsText()) return reader.Expected(json, "a path");
  value = Template(json.TextHere());
  if (!value || Files::Exists(Files::ContentPath("resources/" + value.Path() + ".json"))) return true;
  return reader.Fail(json, "there is no template '" + value.Path() + "'");
}

Json JsonForm<Action>::Write(const Action& value) { return ToJson(value.text); }

/// "/Menu:StartMenuManager.OpenSettings(argument)", one or a list.
bool JsonForm<Action>::Read(const Json& json, Action& action, JsonReader& reader) {
  // `text` keeps the authored form for Write. `calls` can be shorter, since a text that points out
  // of a template read alone is passed over.
  action = {};
  if (json.IsText()) action.text = {json.TextHere()};
  else if (!FromJson(json, action.text)) return reader.Expected(json, "calls as texts");

  for (const std::string& text : action.text) {
    std::string_view call = text, path = ".";
    // Taken off first, so that a colon or point within the argument isn't taken for a separator.
    // "Lamp:SpriteRenderer.Show(red)" then splits into Lamp, SpriteRenderer and Show.
    const std::string_view argument = TakeArgument(call);
    if (size_t colon = call.find(':'); colon != call.npos) {
      path = call.substr(0, colon);
      call = call.substr(colon + 1);
    }
    size_t point = call.find('.');
    if (point == call.npos) return reader.Fail(json, "'" + text + "' names no operation");
    std::string error;
    SceneObject* object = References::Find(References::reader, path, error);
    if (!object && error.empty()) continue;
    if (!object) return reader.Fail(json, error);

    Action::Call found;
    found.argument = argument;
    // The search doesn't stop at a match, so among several components of the class the last one
    // becomes the target.
    for (Component* component : object->Components()) {
      if (component->Type().name != call.substr(0, point)) continue;
      for (const ComponentType::Operation& operation : component->Type().operations)
        if (operation.name == call.substr(point + 1)) {
          if (NameCheck::isOn && !operation.takes(found.argument)) return reader.Fail(json, Text("'", operation.name, "' can't take '", found.argument, "'"));
          found.target = component;
          found.operation = operation.call;
        }
    }
    if (!found.operation) return reader.Fail(json, Text("'", object->Name(), "' has no operation '", call, "'"));
    action.calls.push_back(std::move(found));
  }
  return true;
}

void Action::Run() const {
  // Works on a copy, since a call may change or destroy this action. Each target is tested just
  // before its call, as an earlier call may have ended it.
  for (const Call& call : std::vector<Call>(calls))
    if (call.target) Guarded(call.target->Type().name, [&] { call.operation(*call.target, call.argument); });
}

// `object` must not be null. The first match ends the search, and true says only that the
// operation was found.
bool CallByName(SceneObject* object, std::string_view name, const std::string& argument) {
  ClassRegistry::Find(name);                     // has those described that nobody asked for yet
  for (Component* component : object->Components())
    for (const ComponentType::Operation& operation : component->Type().operations)
      if (operation.name == name) {
        Guarded(component->Type().name, [&] { operation.call(*component, argument); });
        return true;
      }
  return false;
}

namespace {
std::set<std::pair<std::string, std::string>> accepted;
}

// `accepted` has no lock and is read on the main thread, so this has to be called there too.
void AcceptMessages(const std::string& object, const std::string& operation) { accepted.emplace(object, operation); }

void SendByName(std::string object, std::string operation, std::string argument) {
  // The texts are captured by value, as the caller's are gone when the task runs. A pair that
  // wasn't accepted ends in the same warning as an object that isn't there.
  TaskQueue::OnMainThread([=] {
    SceneObject* receiver = accepted.contains({object, operation}) ? FindObject(object) : nullptr;
    if (!receiver || !CallByName(receiver, operation, argument)) LogWarning(Text("nobody takes '", operation, "' for '", object, "'"));
  });
}
