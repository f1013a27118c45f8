#pragma once
#include "engine/ui/ui_text.h"
#include "sdk/debug/console_list.h"
#include "sdk/debug/expandable_row.h"
#include "sdk/debug/integration_test.h"

/// What one self-test found.
class IntegrationTestEntry : public ExpandableRow {
 public:
  IntegrationTestEntry() : ExpandableRow(8, std::string::npos) {}

  BOOST_DESCRIBE_CLASS(IntegrationTestEntry, (ExpandableRow), (), (), ())
};

/// The console tab with a row for each self-test.
class ContentIntegrationTest : public ConsoleList {
 public:
  void UpdateTimer(float seconds);               // until the next run; -1: all have passed
  /// The first result names the test, whose row is written anew.
  void UpdateTestResult(const IntegrationTestResults& results);

  Ref<UiText> status;

  BOOST_DESCRIBE_CLASS(ContentIntegrationTest, (ConsoleList), (status), (), ())

 private:
  std::vector<Ref<IntegrationTestEntry>> integration_test_entries;
};
