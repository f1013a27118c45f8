#pragma once
#include <memory>
#include <string>
#include <vector>
#include "engine/data/describe.h"

struct IntegrationTestResult {
  enum Result { Succeeded, Warning, Failed };

  std::string text;
  Result result = Succeeded;
};
/// The first one names the test and says how it ended as a whole.
using IntegrationTestResults = std::vector<IntegrationTestResult>;

/// What this build is meant to carry, by `argument`, and which tests look after it.
struct IntegrationTestData {
  std::string argument, test_class;
  bool enabled = false;
};
BOOST_DESCRIBE_STRUCT(IntegrationTestData, (), (argument, test_class, enabled))
struct IntegrationTestDataRoot {
  std::vector<IntegrationTestData> data;
};
BOOST_DESCRIBE_STRUCT(IntegrationTestDataRoot, (), (data))

/// Looks at whether one of the maker's packages was put into this build as it should be. By itself it checks the package's
/// classes, build symbols, configuration and start; a test may throw.
class IntegrationTest {
 public:
  using Result = IntegrationTestResult::Result;
  using Texts = std::vector<std::string>;

  explicit IntegrationTest(std::string name) : name(std::move(name)) {}
  virtual ~IntegrationTest() = default;

  virtual IntegrationTestResults TestIntegration();
  IntegrationTestResults GetScriptingSymbolsResults() const;      // after the test

  const std::string name;
  bool class_not_found = false;                  // stands in for a class that the data names and this build lacks
  const IntegrationTestDataRoot* integration_data = nullptr;

  /// By a name such as "Pelmora.SingularTest"; null when this build has no such test.
  static std::unique_ptr<IntegrationTest> Make(const std::string& test_class);
  /// Those that run in every build.
  static std::vector<std::unique_ptr<IntegrationTest>> BuiltIn();

 protected:
  virtual Result CheckIfPackagesWereAdded() { return IntegrationTestResult::Succeeded; }
  virtual Result CheckIfScriptingSymbolsWereAdded() { return IntegrationTestResult::Succeeded; }
  virtual Result CheckIfConfigsWereLoaded() { return IntegrationTestResult::Succeeded; }
  virtual Result CheckIfPackagesInitialised() { return IntegrationTestResult::Succeeded; }
  bool HasNeededSymbols() const;
  void AddNetworkId(const std::string& id);      // not when it is empty

  Texts scripting_define_symbols, needed_scripting_symbols;       // that this build has, and that it needs
  Texts network_ids;                             // what the configuration gives, for the row
};
