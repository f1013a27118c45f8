/*
 * Shows how the self-tests went, with one row for each test, and the time until the next attempt.
 * The results of a test are joined into one coloured text, which replaces the text of its row or
 * goes into a new one.
 */
#include "sdk/debug/content_integration_test.h"
#include "engine/base/text.h"
#include "engine/scene/authored.h"

REGISTER_COMPONENT(IntegrationTestEntry, ContentIntegrationTest)

void ContentIntegrationTest::UpdateTimer(float seconds) {
  status->SetText(seconds <= -1 ? "All integration tests passed" : "Time till next attempt: " + NumberText(seconds, 2));
}

void ContentIntegrationTest::UpdateTestResult(const IntegrationTestResults& results) {
  constexpr const char* COLORS[] = {"00FF00FF", "FFEB04FF", "FF0000FF"};       // by the kind of result
  std::string text;
  for (const IntegrationTestResult& result : results) text += Text("<color=#", COLORS[result.result], ">", result.text, "</color>\n");

  // A row is known by its short text, which must contain the text of the first result. So the
  // results can't be empty, and that first text has to differ from test to test.
  const auto isOfTest = [&](const Ref<IntegrationTestEntry>& entry) { return entry->short_text.find(results.front().text) != std::string::npos; };
  auto entry = std::ranges::find_if(integration_test_entries, isOfTest);
  // insert gives back the new row's place, so the line below serves both cases.
  if (entry == integration_test_entries.end()) entry = integration_test_entries.insert(entry, AddRow<IntegrationTestEntry>());
  (*entry)->Init(std::move(text));
  FollowEnd();
}
