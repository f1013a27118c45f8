#pragma once
#include <string>

// How the kit writes things into the log.

inline const char* YesNo(bool value) { return value ? "True" : "False"; }

/// Enough of a token or an id to tell two of them apart. Logs are saved and passed on as plain text.
inline std::string Masked(const std::string& secret) { return secret.empty() ? "" : secret.substr(0, 4) + "..."; }
