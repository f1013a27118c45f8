#include "engine/scene/content_check.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/data/files.h"
#include "engine/scene/authored.h"
#include "engine/scene/lifecycle.h"
#include "engine/scene/tree_builder.h"

namespace {

bool CheckFile(const std::string& path) {
  std::string file = Files::ContentPath(path), error;
  std::optional<std::string> text = Files::Read(file);
  if (!text) return false;
  Json content = Json::Parse(*text, &error);
  if (!error.empty()) {
    LogError(Text(file, ": ", error));
    return false;
  }
  // Scenes hold a list of objects; a template is one object. Other tables under resources/ are no business of ours.
  std::vector<const Json*> nodes;
  References::templateAlone = !content.Has("objects");
  for (const Json& node : content["objects"].List()) nodes.push_back(&node);
  if (content.Has("components") || content.Has("children") || content.Has("template")) nodes.push_back(&content);

  TreeBuilder builder(file);
  std::vector<SceneObject*> roots;
  for (const Json* node : nodes)
    if (SceneObject* root = builder.Build(*node)) roots.push_back(root);
  builder.ReadValues(roots);
  Lifecycle::EndNow(roots);
  Lifecycle::EndMarked();
  return builder.Faults() == 0;
}

}  // namespace

bool CheckContent() {
  int checked = 0, faulty = 0;
  for (const char* folder : {"scenes", "resources"})
    for (const Files::Entry& entry : Files::List(Files::ContentPath(folder), true)) {
      if (!entry.path.ends_with(".json")) continue;
      ++checked;
      faulty += !CheckFile(Text(folder, "/", entry.path));
    }
  if (faulty) LogError(Text(faulty, " of ", checked, " content files have faults"));
  return faulty == 0;
}
