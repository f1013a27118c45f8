#include "sdk/config/ab_testing.h"
#include "engine/base/find.h"
#include "engine/base/log.h"
#include "engine/base/random.h"
#include "engine/base/text.h"
#include "sdk/config/app_config.h"
#include "sdk/save/install_sample.h"
#include "sdk/save/saved_data.h"

namespace {
constexpr const char *TEST_KEY = "ab_test_id", *VARIANT_KEY = "ab_test_variant_id", *PARAMETERS_KEY = "ab_test_variant_parameters";

bool HasCountry(const std::string& countries, const std::string& country) {
  return countries == "ALL" || Contains(Split(countries, ';'), country);
}
}  // namespace

void ABTesting::Init() {
  test_id = variant_id = 0;
  variant_parameters.clear();
  if (SavedData::first_run) {
    state = STATE_INITIALIZING;
    return;
  }
  test_id = SavedData::GetInt(TEST_KEY);
  state = test_id ? STATE_ENABLED : STATE_DISABLED;
  if (state == STATE_DISABLED) return;
  variant_id = SavedData::GetInt(VARIANT_KEY);
  variant_parameters = SavedData::GetString(PARAMETERS_KEY);
}

void ABTesting::Update() {
  if (state == STATE_INITIALIZING && AppConfig::state == AppConfig::STATE_LOADED) AssignTest();
}

const AppConfigABTest* ABTesting::Choose(const AppConfigABTests& tests, const std::string& country, double place) {
  bool isEnabledGlobally = !tests.enabled_countries || HasCountry(*tests.enabled_countries, country);
  double sum = 0;
  for (const AppConfigABTest& test : tests.tests) {
    if (test.enabled_countries ? !HasCountry(*test.enabled_countries, country) : !isEnabledGlobally) continue;
    sum += test.percentage;
    // The share of a test without variants belongs to nobody.
    if (place < sum) return test.variants.empty() ? nullptr : &test;
  }
  return nullptr;
}

void ABTesting::AssignTest() {
  state = STATE_DISABLED;
  const AppConfigABTest* test = Choose(AppConfig::settings.ab_tests, AppConfig::info.country, RandomShare());
  if (!test) return;
  const AppConfigABTestVariant& variant = Random::Pick(test->variants);
  test_id = test->test_id;
  variant_id = variant.variant_id;
  variant_parameters = variant.parameters;
  SavedData::SetInt(TEST_KEY, test_id);
  SavedData::SetInt(VARIANT_KEY, variant_id);
  SavedData::SetString(PARAMETERS_KEY, variant_parameters);
  state = STATE_ENABLED;
  LogInfo(Text("ABTesting selected test: ", test_id, ", variant: ", variant_id));
}
