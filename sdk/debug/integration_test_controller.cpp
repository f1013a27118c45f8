/*
 * Builds the list of tests from those that are built in and those that the data table enables,
 * then runs the whole list whenever a countdown ends. A run without a failure ends the countdown
 * for good; otherwise the next wait is twice as long. Results go to the console's test tab, one
 * group of rows for each test and a last one for the build symbols.
 */
#include "sdk/debug/integration_test_controller.h"
#include <boost/core/demangle.hpp>
#include "engine/base/text.h"
#include "engine/data/table.h"
#include "engine/scene/authored.h"
#include "sdk/debug/content_integration_test.h"
#include "sdk/debug/debug_console.h"
#include "sdk/util/time_utils.h"

REGISTER_COMPONENT(IntegrationTestController)

void IntegrationTestController::FirstFrame() {
  const auto data = FindTable<IntegrationTestDataRoot>("Pelmora/integration_tests");
  if (!data) return LogInfo("No test integration data file found!");
  integration_data = *data;
  integration_tests = IntegrationTest::BuiltIn();
  for (const IntegrationTestData& entry : integration_data.data) {
    if (!entry.enabled || entry.test_class.empty()) continue;
    std::unique_ptr<IntegrationTest> test = IntegrationTest::Make(entry.test_class);
    const bool isMissing = !test;
    if (isMissing) test = std::make_unique<IntegrationTest>(entry.test_class);
    test->class_not_found = isMissing;
    integration_tests.push_back(std::move(test));
  }
  // The tests keep a pointer into this component, so the data has to outlive them and be in place
  // before the first run.
  for (const auto& test : integration_tests) test->integration_data = &integration_data;
}

void IntegrationTestController::FrameStep() {
  if (all_tests_passed) return;
  timer -= TimeUtils::capped_unscaled_delta_time();
  if (SDKDebug::console_active) DebugConsole::instance->console->content_integration_tests->UpdateTimer(timer);
  if (timer < 0) RunTests();
}

void IntegrationTestController::RunTests() {
  using enum IntegrationTestResult::Result;
  ContentIntegrationTest& tab = *DebugConsole::instance->console->content_integration_tests;
  all_tests_passed = true;
  // The waits are 5, 10, 20, 40 seconds: the first run sets timer to 10 and next_timer to 20, the
  // second sets them to 20 and 40.
  timer = std::exchange(next_timer, next_timer * 2);
  IntegrationTestResults symbols = {{"Scripting Define Symbols", Succeeded}};
  for (const auto& test : integration_tests) {
    try {
      const IntegrationTestResults results = test->TestIntegration();
      // Warnings don't count as failures here. A test must return at least one row.
      if (results.front().result == Failed) all_tests_passed = false;
      tab.UpdateTestResult(results);
      for (const IntegrationTestResult& symbol : test->GetScriptingSymbolsResults()) {
        if (symbol.result == Failed) symbols.front().result = Failed;
        symbols.push_back(symbol);
      }
    } catch (const std::exception& failure) {
      // A test that throws becomes a failed one, and those after it still run. Its symbols are
      // then missing from the summary.
      all_tests_passed = false;
      tab.UpdateTestResult({{test->name, Failed}, {Text(boost::core::demangle(typeid(failure).name()), ": ", failure.what()), Failed}});
    }
  }
  tab.UpdateTestResult(symbols);
  if (all_tests_passed) tab.UpdateTimer(timer = -1);
}
