#pragma once
#include <string>

/// The English name of the language that the system prefers; "Unknown" when it can't be named.
std::string SystemLanguage();
/// By a code such as "de" or "zh" with a country such as "TW".
std::string LanguageName(const std::string& code, const std::string& country);
