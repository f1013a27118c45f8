/*
 * Finds, reads and lists the JSON tables under the content folder's "resources", by paths without
 * the ".json", and remembers which paths were asked for.
 */
#include "engine/data/table.h"
#include <set>

static std::set<std::string>& AllRead() {
  static std::set<std::string> paths;
  return paths;
}

std::string TableFiles::Of(const std::string& path) { return Files::ContentPath("resources/" + path + ".json"); }

Json TableFiles::Read(const std::string& path) {
  // Noted before the read, so a missing or broken file counts as read too.
  AllRead().insert(path);
  const std::string file = Of(path);
  std::string error;
  const std::optional<std::string> text = Files::Read(file);
  // A missing file gives null without a log line here; a broken one gives null and logs the place.
  Json json = text ? Json::Parse(*text, &error) : Json();
  if (!error.empty()) LogError(Text(file, ": ", error));
  return json;
}

bool TableFiles::WasRead(const std::string& path) { return AllRead().contains(path); }

std::vector<std::string> TableFiles::List(const std::string& folder) {
  std::vector<std::string> paths;
  const std::string full = Files::ContentPath("resources/" + folder);
  if (!Files::Exists(full)) return paths;
  for (const Files::Entry& file : Files::List(full))
    if (file.path.ends_with(".json")) paths.push_back(folder + "/" + file.path.substr(0, file.path.size() - 5));
  return paths;
}
