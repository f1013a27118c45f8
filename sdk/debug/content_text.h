#pragma once
#include <optional>
#include <vector>
#include "engine/base/log.h"
#include "sdk/analytics/sdk_debug.h"
#include "sdk/debug/console_list.h"
#include "sdk/debug/expandable_row.h"

namespace Tools {

/// A row of the lists below, with a button that copies it.
class LogEntry : public ExpandableRow {
 public:
  static constexpr size_t LONGEST_LINE = 100;

  LogEntry() : ExpandableRow(10, LONGEST_LINE) {}
  void CopyToClipboard();
  void FrameStep() override;

  /// Those of all lists, in the order in which they came.
  static const std::vector<Ref<LogEntry>>& All();
  /// Notes the row among them. One with a service shows only while that one's switch is on.
  void Register(std::optional<SDKDebug::ServiceName> service);

  Ref<UiText> copyLabel;
  std::optional<SDKDebug::ServiceName> service;

  BOOST_DESCRIBE_CLASS(LogEntry, (ExpandableRow), (CopyToClipboard, copyLabel), (), ())

 private:
  static inline std::vector<Ref<LogEntry>> instances;
  float coppy_button_timer = -1;                 // seconds
};

}  // namespace Tools

/// A console tab with a list of texts: versions, log lines, or what the kit's services report. Only the newest are kept.
class ContentText : public ConsoleList {
 public:
  void AddLog(std::string text, int color = int(LogType::Info), std::optional<SDKDebug::ServiceName> service = {});
  void ChangePauseState();                       // of noting the game's log
  void CopyLogs();
  void SaveLogs();

  void Enabled() override;
  void FrameStep() override;

  Ref<UiText> pauseLabel;                        // may be none
  std::vector<Color> log_colors;                 // by the numbers of the log's types
  int rows_limit = 50;
  bool isSDKLogs = false;                        // lists, copies and saves the services' reports

  BOOST_DESCRIBE_CLASS(ContentText, (ConsoleList), (ChangePauseState, CopyLogs, SaveLogs, pauseLabel, log_colors, rows_limit, isSDKLogs), (), ())

 private:
  void TakeReports();
  std::string GetLogsText() const;
};
