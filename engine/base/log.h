#pragma once
#include <functional>
#include <string>
#include <string_view>

/// The system's log: one line for each thing that went wrong or is worth knowing, to standard error.
/// Safe from any thread. Name the thing and the cause: "picture 'toys/ball' is missing: using the stand-in".
enum class LogType { Info, Warning, Error, Exception };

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
/// Entries below this type are not printed (listeners still get them).
void SetLogPrinting(LogType least);
