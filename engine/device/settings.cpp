/*
 * Keeps one tree of settings, filled from the built-in file and then from an override. Get and Set
 * walk it by the parts of a dotted name.
 */
#include "engine/device/settings.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/data/files.h"

namespace {
Json settings;

// Objects are merged name by name; anything else is replaced whole. {"a": {"x": 1, "y": 2}} with
// {"a": {"y": 3}} gives {"a": {"x": 1, "y": 3}}, while a list replaces the old list.
void Merge(Json& into, const Json& from) {
  if (!into.IsObject() || !from.IsObject()) {
    into = from;
    return;
  }
  for (const auto& [name, value] : from.Object()) Merge(into.MakeObject()[name], value);
}

bool Take(const std::string& path) {
  std::optional<std::string> text = Files::Read(path);
  if (!text) return false;
  std::string error;
  Json read = Json::Parse(*text, &error);
  if (!read.IsObject()) {
    LogError(Text("the settings in '", path, "' can't be read: ", error.empty() ? "no object" : error));
    return false;
  }
  Merge(settings, read);
  return true;
}
}  // namespace

bool Settings::Load(const std::string& override) {
  settings = JsonObject();
  bool good = Take(Files::ContentPath("settings.json"));
  // The override is read even when the built-in file failed, but the result is still false.
  return (override.empty() || Take(override)) && good;
}

const Json& Settings::Get(std::string_view name) {
  const Json* at = &settings;
  for (const std::string& part : Split(name, '.')) at = &(*at)[part];
  return *at;
}

void Settings::Set(std::string_view name, Json value) {
  Json* at = &settings;
  for (const std::string& part : Split(name, '.')) at = &at->MakeObject()[part];
  *at = std::move(value);
}
