/*
 * Turns language codes into English names, and asks SDL for the code the system prefers.
 * SystemLanguage passes the first choice to LanguageName, which looks it up in a fixed table.
 */
#include "engine/device/language.h"
#include <SDL_locale.h>
#include <SDL_stdinc.h>

namespace {
struct Language { const char *code, *name; };
// Several codes may share a name, such as "he" and "iw" for Hebrew. Codes must match exactly, in
// lower case.
constexpr Language LANGUAGES[] = {
    {"af", "Afrikaans"}, {"ar", "Arabic"}, {"eu", "Basque"}, {"be", "Belarusian"}, {"bg", "Bulgarian"},
    {"ca", "Catalan"}, {"cs", "Czech"}, {"da", "Danish"}, {"nl", "Dutch"}, {"en", "English"}, {"et", "Estonian"},
    {"fo", "Faroese"}, {"fi", "Finnish"}, {"fr", "French"}, {"de", "German"}, {"el", "Greek"}, {"he", "Hebrew"},
    {"iw", "Hebrew"}, {"hu", "Hungarian"}, {"is", "Icelandic"}, {"id", "Indonesian"}, {"in", "Indonesian"},
    {"it", "Italian"}, {"ja", "Japanese"}, {"ko", "Korean"}, {"lv", "Latvian"}, {"lt", "Lithuanian"},
    {"no", "Norwegian"}, {"nb", "Norwegian"}, {"nn", "Norwegian"}, {"pl", "Polish"}, {"pt", "Portuguese"},
    {"ro", "Romanian"}, {"ru", "Russian"}, {"sr", "Serbo-Croatian"}, {"hr", "Serbo-Croatian"},
    {"bs", "Serbo-Croatian"}, {"sh", "Serbo-Croatian"}, {"sk", "Slovak"}, {"sl", "Slovenian"}, {"es", "Spanish"},
    {"sv", "Swedish"}, {"th", "Thai"}, {"tr", "Turkish"}, {"uk", "Ukrainian"}, {"vi", "Vietnamese"}};
}  // namespace

std::string LanguageName(const std::string& code, const std::string& country) {
  // Not in the table, because the country decides: "zh" with "HK" gives ChineseTraditional, with
  // "SG" ChineseSimplified.
  if (code == "zh") {
    if (country.empty()) return "Chinese";
    return country == "TW" || country == "HK" || country == "MO" ? "ChineseTraditional" : "ChineseSimplified";
  }
  for (const Language& language : LANGUAGES) {
    if (code == language.code) return language.name;
  }
  return "Unknown";
}

std::string SystemLanguage() {
  SDL_Locale* preferred = SDL_GetPreferredLocales();
  std::string name = "Unknown";
  // SDL lists the locales by preference, so this is the first choice; its country may be null.
  if (preferred && preferred->language) name = LanguageName(preferred->language, preferred->country ? preferred->country : "");
  // The list is one block, and the name was copied from it before.
  SDL_free(preferred);
  return name;
}
