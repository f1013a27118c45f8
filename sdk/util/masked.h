#pragma once
#include <string>

/// For the log: enough of a token or an id to tell two of them apart. Logs are saved and passed on as plain text.
inline std::string Masked(const std::string& secret) { return secret.empty() ? "" : secret.substr(0, 4) + "..."; }
