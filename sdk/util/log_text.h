#pragma once
#include <string>
#include "engine/base/wall_clock.h"

// How the kit writes things into the log.

inline const char* YesNo(bool value) { return value ? "True" : "False"; }

/// Enough of a token or an id to tell two of them apart. Logs are saved and passed on as plain text.
inline std::string Masked(const std::string& secret) { return secret.empty() ? "" : secret.substr(0, 4) + "..."; }

/// 2026-12-24 10:00:00.000, or without the milliseconds.
inline std::string ClockText(const DateTime& time, bool withMilliseconds = true) {
  std::string text = time.ToText().substr(0, withMilliseconds ? 23 : 19);
  text[10] = ' ';
  return text;
}
