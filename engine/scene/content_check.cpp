/*
 * Checks content by really building it and collecting the faults that get logged on the way.
 * CheckContent listens to the log, parses the .json files under scenes and resources, has
 * BuildAndEnd build and end the objects they describe, and sets plain tables aside. Once
 * readTables has run, it reports the tables that nobody read. Printing is off until then, and the
 * faults are logged together at the end.
 */
#include "engine/scene/content_check.h"
#include <vector>
#include "engine/base/find.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/data/table.h"
#include "engine/scene/authored.h"
#include "engine/scene/lifecycle.h"
#include "engine/scene/tree_builder.h"

namespace {

/// What a scene or template describes; nothing for a table.
std::vector<const Json*> ObjectsIn(const Json& content) {
  std::vector<const Json*> nodes;
  for (const Json& node : content["objects"].List()) nodes.push_back(&node);
  if (content.Has("components") || content.Has("children") || content.Has("template")) nodes.push_back(&content);
  return nodes;
}

void BuildAndEnd(const std::string& file, const std::vector<const Json*>& nodes) {
  TreeBuilder builder(file);
  std::vector<SceneObject*> roots;
  for (const Json* node : nodes)
    if (SceneObject* root = builder.Build(*node)) roots.push_back(root);
  builder.ReadValues(roots);
  Lifecycle::EndNow(roots);
  // EndNow only releases the objects; this also ends whatever their steps marked, and frees the
  // memory before the next file.
  Lifecycle::EndMarked();
}

}  // namespace

bool CheckContent(const std::function<void()>& readTables) {
  std::vector<std::string> faults;
  std::string file;                        // that is being read: it asks for what is missing
  const int listener = AddLogListener([&](const LogEntry& entry) {
    // A message that already starts with the content path keeps its text; others get the current
    // file put in front.
    const bool namesFile = file.empty() || entry.message.starts_with(Files::ContentPath(""));
    const std::string fault = namesFile ? entry.message : Text(file, ": ", entry.message);
    if (IsFault(entry.type) && !Contains(faults, fault)) faults.push_back(fault);
  });
  SetLogPrinting(LogPrinting::Nothing);
  NameCheck::isOn = true;

  std::vector<std::string> tables;
  for (const char* folder : {"scenes", "resources"})
    for (const Files::Entry& entry : Files::List(Files::ContentPath(folder), true)) {
      if (!entry.path.ends_with(".json")) continue;
      file = Files::ContentPath(Text(folder, "/", entry.path));
      std::string error;
      const Json content = Json::Parse(Files::Read(file).value_or(""), &error);
      if (!error.empty()) LogError(Text(file, ": ", error));
      References::templateAlone = !content.Has("objects");
      if (const std::vector<const Json*> nodes = ObjectsIn(content); !nodes.empty()) BuildAndEnd(file, nodes);
      else if (References::templateAlone) tables.push_back(entry.path.substr(0, entry.path.size() - 5));
    }
  // Faults from readTables must not be blamed on the last file read.
  file.clear();
  readTables();
  for (const std::string& table : tables)
    if (!TableFiles::WasRead(table)) LogError(Text(TableFiles::Of(table), ":1: nobody reads this table: neither content nor ReadTables names it"));

  NameCheck::isOn = false;
  SetLogPrinting(LogPrinting::All);
  // The listener refers to locals of this function, so it has to go before the return.
  RemoveLogListener(listener);
  for (const std::string& fault : faults) LogError(fault);
  return faults.empty();
}
