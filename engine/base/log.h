#pragma once
#include <functional>
#include <string>
#include <string_view>

/// The system's log: one line for each thing that went wrong or is worth knowing, to standard error.
/// Safe from any thread. Name the thing and the cause: "picture 'toys/ball' is missing: using the stand-in".
/// The numbers are those by which developer tools tell entries apart; 1 belongs to failed assertions.
enum class LogType { Error = 0, Warning = 2, Info = 3, Exception = 4 };
inline bool IsFault(LogType type) { return type == LogType::Error || type == LogType::Exception; }

void LogInfo(std::string_view message);
void LogWarning(std::string_view message);
void LogError(std::string_view message);
/// For a caught failure: its text with the place that caught it.
void LogException(std::string_view where, std::string_view what);

/// Within a catch block: logs what was thrown. The same failure at the same place is told once, as it may come with every frame.
void LogFailure(std::string_view where);
/// Runs a piece of the game, such as one component's step. What it throws is logged and ends only that piece: the frame goes on.
template <class Call>
void Guarded(std::string_view where, Call&& call) {
  try {
    call();
  } catch (...) {
    LogFailure(where);
  }
}

/// For references that turn out to be empty: throws. `operation` is the caller's __PRETTY_FUNCTION__, whose T is missing.
[[noreturn, gnu::cold]] void FailEmpty(const char* operation);

struct LogEntry {
  std::string message;
  std::string stackTrace;   // filled for errors and exceptions only
  LogType type = LogType::Info;
};

/// Calls `listener` for every entry, on the thread that logs. Returns an id for `RemoveLogListener`.
int AddLogListener(std::function<void(const LogEntry&)> listener);
void RemoveLogListener(int id);
/// What goes to standard error. Listeners get every entry.
enum class LogPrinting { Nothing, Faults, All };
void SetLogPrinting(LogPrinting what);
