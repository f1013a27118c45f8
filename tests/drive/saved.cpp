#include "tests/drive/saved.h"
#include "engine/data/preferences.h"
#include "tests/drive/words.h"

// The store mirrors every change in the preferences at once, and falls back to them for what its file lacks.

std::string SavedValue(const std::string& key) { return Preferences::Get(key); }

void PutSavedValues(const std::vector<std::string>& lines) {
  for (const std::string& line : lines) {
    Words words(line);
    std::string key = words.Next();
    Preferences::Set(key, words.Rest());
  }
}
