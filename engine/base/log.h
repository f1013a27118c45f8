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
