/*
 * Turns the settings text into a list of folder rules and answers which scale and atlas a
 * drawing's path gets. Read stops with a fault at the first bad line; For lets the longest folder
 * prefix win, and the later line among equals.
 */
#include "bake/settings.h"
#include <sstream>
#include "bake/picture.h"

BakeSettings BakeSettings::Read(const std::string& text) {
  BakeSettings settings;
  std::istringstream lines(text);
  std::string line;
  for (int number = 1; std::getline(lines, line); ++number) {
    std::istringstream words(line.substr(0, line.find('#')));
    std::string path, sharing, extra;
    Folder folder;
    if (!(words >> path)) continue;
    bool sound = bool(words >> folder.scale >> sharing) && folder.scale > 0 && !(words >> extra);
    if (sharing == "one") folder.sharing = Sharing::One;
    else if (sharing == "folders") folder.sharing = Sharing::Folders;
    else if (sharing == "each") folder.sharing = Sharing::Each;
    else sound = false;
    if (!sound) throw ContentFault(":" + std::to_string(number) + ": expected a folder, a scale, and one, folders or each");
    if (path != ".") folder.path = path + "/";
    settings.folders.push_back(folder);
  }
  return settings;
}

BakeSettings::Rule BakeSettings::For(const std::string& path) const {
  const Folder* best = &folders.front();
  // The default entry at the front has an empty path, so a match is certain, and `>=` lets a "."
  // line replace it.
  for (const Folder& folder : folders)
    if (path.starts_with(folder.path) && folder.path.size() >= best->path.size()) best = &folder;

  Rule rule{best->scale, path};
  if (best->sharing == Sharing::Each) return rule;
  size_t end = best->sharing == Sharing::Folders ? path.find('/', best->path.size()) : std::string::npos;
  // No further slash, or one atlas for all: "toys/" ends at 4 and gives "toys", the root gives 0
  // and so "art".
  if (end == std::string::npos) end = best->path.empty() ? 0 : best->path.size() - 1;
  rule.atlas = end ? path.substr(0, end) : "art";
  return rule;
}
