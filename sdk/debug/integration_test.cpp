/*
 * Runs a test's checks in a fixed order and turns each outcome into a row of text. The first row
 * carries the verdict, and one failed check is enough to make it Failed. Subclasses override the
 * single checks or add rows to what TestIntegration returns.
 */
#include "sdk/debug/integration_test.h"
#include "engine/base/find.h"

IntegrationTestResults IntegrationTest::TestIntegration() {
  using enum IntegrationTestResult::Result;
  // The same test object is run again and again, and its ids would otherwise pile up.
  network_ids.clear();
  IntegrationTestResults results = {{name, Succeeded}};
  auto add = [&](Result result, std::string failed, std::string succeeded) {
    // A check that ends in Warning leaves no row and doesn't touch the verdict.
    if (result == Warning) return;
    results.push_back({result == Failed ? std::move(failed) : std::move(succeeded), result});
    if (result == Failed) results.front().result = Failed;
  };
  if (class_not_found) {
    add(Failed, "Could not find test class", "");
    return results;
  }
  add(CheckIfPackagesWereAdded(), "Packages were not added", "Packages were added");
  add(CheckIfScriptingSymbolsWereAdded(), "Scripting symbols were not added", "Scripting symbols were added");
  // Must run before the ids are read, because the check itself collects them through AddNetworkId.
  const Result configs = CheckIfConfigsWereLoaded();
  std::string ids;
  for (const std::string& id : network_ids) ids += "\n" + id;
  add(configs, "Configs were not loaded" + (ids.empty() ? "" : "\nInfo:" + ids), "Configs were loaded" + (ids.empty() ? "" : "\nNetwork Ids:" + ids));
  add(CheckIfPackagesInitialised(), "Packages were not initialised", "Packages were initialised");
  return results;
}

IntegrationTestResults IntegrationTest::GetScriptingSymbolsResults() const {
  IntegrationTestResults results;
  for (const std::string& symbol : needed_scripting_symbols)
    results.push_back({symbol, Contains(scripting_define_symbols, symbol) ? IntegrationTestResult::Succeeded : IntegrationTestResult::Failed});
  return results;
}

bool IntegrationTest::HasNeededSymbols() const {
  // With no needed symbols this is true.
  return std::ranges::all_of(needed_scripting_symbols, [this](const std::string& symbol) { return Contains(scripting_define_symbols, symbol); });
}

void IntegrationTest::AddNetworkId(const std::string& id) {
  if (!id.empty()) network_ids.push_back(id);
}
