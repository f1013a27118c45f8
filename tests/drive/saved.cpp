#include "tests/drive/saved.h"
#include "engine/data/preferences.h"
#include "sdk/save/saved_data.h"
#include "tests/drive/words.h"

// The store mirrors every change in the preferences at once, and reads them where they are newer than its file.

static constexpr int NEWER_THAN_ANY = 10;        // saves; the file may be one ahead of the preferences

std::string SavedValue(const std::string& key) { return Preferences::Get(key); }

void PutSavedValues(const std::vector<std::string>& lines) {
  for (const std::string& line : lines) {
    Words words(line);
    std::string key = words.Next();
    Preferences::Set(key, words.Rest());
  }
  if (Preferences::Has(SavedData::SAVE_NUMBER_KEY))
    Preferences::SetInt(SavedData::SAVE_NUMBER_KEY, Preferences::GetInt(SavedData::SAVE_NUMBER_KEY) + NEWER_THAN_ANY);
}
