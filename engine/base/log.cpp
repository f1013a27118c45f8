#include "engine/base/log.h"
#include <cxxabi.h>
#include <dlfcn.h>
#include <execinfo.h>
#include <unistd.h>
#include <algorithm>
#include <atomic>
#include <cstdlib>
#include <memory>
#include <exception>
#include <mutex>
#include <set>
#include <stdexcept>
#include <unordered_map>
#include <vector>
#include "engine/base/text.h"
#include "engine/base/wall_clock.h"

namespace {
constexpr int TRACES_PER_SECOND = 10;
constexpr int TRACE_DEPTH = 24;

using Listener = std::function<void(const LogEntry&)>;
struct Listeners {
  std::mutex lock;
  std::vector<std::pair<int, std::shared_ptr<Listener>>> all;
  int lastId = 0;
};
// Never destroyed: threads may log until the very end.
Listeners& GetListeners() {
  static auto* listeners = new Listeners;
  return *listeners;
}
std::atomic<LogPrinting> printing = LogPrinting::All;

/// The function that holds the address. Finding it takes a while, so each is kept.
const std::string& NameOf(void* address) {
  thread_local std::unordered_map<void*, std::string> names;
  auto [found, isNew] = names.try_emplace(address);
  if (!isNew) return found->second;
  Dl_info info{};
  dladdr(address, &info);
  if (info.dli_sname) {
    char* readable = abi::__cxa_demangle(info.dli_sname, nullptr, nullptr, nullptr);
    found->second = readable ? readable : info.dli_sname;
    std::free(readable);
  } else {
    char place[32];
    snprintf(place, sizeof place, "+0x%zx", size_t(address) - size_t(info.dli_fbase));
    found->second = Text(info.dli_fname ? info.dli_fname : "?", place);
  }
  return found->second;
}

/// The calls that led to `caller`, a place inside the function that logged.
std::string StackTrace(void* caller) {
  static std::atomic<int> second = -1, count = 0;
  int now = int(RealSeconds());
  if (second.exchange(now) != now) count = 0;
  if (count++ >= TRACES_PER_SECOND) return "";
  void* frames[TRACE_DEPTH];
  int depth = backtrace(frames, TRACE_DEPTH);
  void** start = std::find(frames, frames + depth, caller);         // before it stands the log itself
  if (start == frames + depth) start = frames;
  std::string trace;
  // A frame holds the place to return to; one byte earlier is still within the call.
  for (void** frame = start; frame < frames + depth; ++frame) trace += Text(NameOf(static_cast<char*>(*frame) - 1), '\n');
  return trace;
}

void Print(LogType type, std::string_view message) {
  constexpr const char* NAMES[] = {"error: ", "", "warning: ", "info: ", "exception: "};
  std::string line = Text(NAMES[int(type)], message, '\n');
  // In one piece, so that the lines of two threads don't mix.
  if (write(STDERR_FILENO, line.data(), line.size()) < 0) return;
}

void Log(LogType type, std::string_view message, void* caller) {
  if (printing == LogPrinting::All || (printing == LogPrinting::Faults && IsFault(type))) Print(type, message);
  thread_local int depth = 0;
  if (depth > 1) return;                  // a listener that logs, called for its own line
  std::vector<std::pair<int, std::shared_ptr<Listener>>> listeners;
  {
    std::lock_guard hold(GetListeners().lock);
    listeners = GetListeners().all;
  }
  if (listeners.empty()) return;
  LogEntry entry{std::string(message), IsFault(type) ? StackTrace(caller) : "", type};
  ++depth;
  for (auto& [id, listener] : listeners) (*listener)(entry);
  --depth;
}
}  // namespace

void LogInfo(std::string_view message) { Log(LogType::Info, message, nullptr); }
void LogWarning(std::string_view message) { Log(LogType::Warning, message, nullptr); }
void LogError(std::string_view message) { Log(LogType::Error, message, __builtin_return_address(0)); }
void LogException(std::string_view where, std::string_view what) {
  Log(LogType::Exception, Text(where, ": ", what), __builtin_return_address(0));
}

void LogFailure(std::string_view where) {
  std::string what = "unknown failure";
  try {
    throw;
  } catch (const std::exception& failure) {
    what = failure.what();
  } catch (...) {
  }
  static std::mutex lock;
  static std::set<std::string> told;
  std::unique_lock hold(lock);
  const bool isNew = told.insert(Text(where, ": ", what)).second;
  hold.unlock();                          // a listener may fail too
  if (isNew) LogException(where, what);
}

void FailEmpty(const char* operation) {
  const std::string_view text = operation;                  // "T& Ref<T>::operator*() const [with T = UiImage]"
  const size_t start = text.find("T = ") + 4;
  throw std::logic_error(Text("there is no ", text.substr(start, text.find_first_of(";]", start) - start), " where one is used"));
}

int AddLogListener(std::function<void(const LogEntry&)> listener) {
  Listeners& listeners = GetListeners();
  std::lock_guard hold(listeners.lock);
  listeners.all.emplace_back(++listeners.lastId, std::make_shared<Listener>(std::move(listener)));
  return listeners.lastId;
}

void RemoveLogListener(int id) {
  Listeners& listeners = GetListeners();
  std::lock_guard hold(listeners.lock);
  std::erase_if(listeners.all, [id](const auto& entry) { return entry.first == id; });
}

void SetLogPrinting(LogPrinting what) { printing = what; }
