#include "engine/scene/content_check.h"
#include <set>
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

/// Whatever is missing, a picture or a sound, says so itself once, but not who asked for it.
bool NamesWhatIsMissing(const std::string& path, const std::set<std::string>& missing) {
  const std::string file = Files::ContentPath(path), text = Files::Read(file).value_or("");
  int found = 0;
  for (const std::string& asset : missing)
    for (size_t at = 0; (at = text.find('"' + asset + '"', at)) != text.npos; ++at, ++found)
      LogError(Text(file, ": line ", 1 + std::count(text.begin(), text.begin() + long(at), '\n'), ": there is no '", asset, "'"));
  return found > 0;
}

}  // namespace

bool CheckContent() {
  std::set<std::string> missing;
  const int listener = AddLogListener([&](const LogEntry& entry) {
    const std::vector<std::string> parts = Split(entry.message, '\'');
    if (entry.type == LogType::Error && parts.size() > 2 && parts[2].starts_with(" is missing")) missing.insert(parts[1]);
  });
  std::vector<std::string> paths;
  for (const char* folder : {"scenes", "resources"})
    for (const Files::Entry& entry : Files::List(Files::ContentPath(folder), true))
      if (entry.path.ends_with(".json")) paths.push_back(Text(folder, "/", entry.path));
  size_t faulty = std::ranges::count_if(paths, [](const std::string& path) { return !CheckFile(path); });
  RemoveLogListener(listener);
  faulty += std::ranges::count_if(paths, [&](const std::string& path) { return NamesWhatIsMissing(path, missing); });
  if (faulty) LogError(Text(faulty, " of ", paths.size(), " content files have faults"));
  return faulty == 0;
}
