#pragma once
#include <string>
#include <string_view>
#include "engine/data/json.h"

/// How this build is set up: identity, addresses, keys. They come from content/settings.json; a second file given at
/// start (--settings FILE) replaces single values: whatever is secret or real stands there, never in the repository.
/// Names may reach into objects: "aes.password".
class Settings {
 public:
  /// Reads the built-in file, then `override` if there is one. False when one of them can't be read.
  static bool Load(const std::string& override = "");
  static const Json& Get(std::string_view name);
  static std::string Text(std::string_view name, std::string_view otherwise = {}) { return Get(name).Text(otherwise); }
  static void Set(std::string_view name, Json value);
};
