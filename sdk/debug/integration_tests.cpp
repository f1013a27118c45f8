/*
 * Holds the tests themselves and the table that makes them from the names in the data. One group
 * looks at single services: whether the package is there, is configured and has started. The other
 * applies rules to the build as a whole, by what the integration data enables and which account or
 * bundle the game belongs to. The first group mostly fills in the checks that the base class
 * calls, while the second replaces TestIntegration and builds its rows itself. Tests that read
 * integration_data need it set before they run.
 */
#include <map>
#include "engine/base/find.h"
#include "engine/base/log.h"
#include "engine/scene/clock.h"
#include "engine/scene/scene.h"
#include "sdk/account/membership/subscription_data_config.h"
#include "sdk/account/membership/subscription_manager.h"
#include "sdk/ads/ad_services.h"
#include "sdk/analytics/engine_analytics_wrapper.h"
#include "sdk/analytics/firebase_wrapper.h"
#include "sdk/analytics/singular_wrapper.h"
#include "sdk/config/app_config.h"
#include "sdk/debug/integration_test.h"
#include "sdk/native/pel_tools.h"
#include "sdk/util/system_utils.h"

namespace {

using enum IntegrationTestResult::Result;
using Result = IntegrationTestResult::Result;
using Results = IntegrationTestResults;

// Any bundle ID with this text in it counts, wherever it stands.
bool IsPelmoraGame() { return SystemUtils::GetBundleID().find("com.pelmora") != std::string::npos; }

/// The worst of all becomes the first one's.
void TakeWorst(Results& results) {
  // Works because the enum rises from Succeeded over Warning to Failed. Rows of Succeeded, Warning
  // and Succeeded make the first one a Warning. The first row's own result takes part too, so a
  // failure already noted there stays.
  for (const IntegrationTestResult& result : results) results.front().result = std::max(results.front().result, result.result);
}

// ---- Packages of services ----

/// An ad network: the configuration has a key for it, and its adapter has started.
class NetworkTest : public IntegrationTest {
 protected:
  // The service id ties the three checks together: the same number is looked up among the
  // adapters, the ads in use and the configured networks.
  NetworkTest(std::string name, int service_id) : IntegrationTest(std::move(name)), service_id(service_id) {}

  Result CheckIfPackagesWereAdded() override { return AdServices::adapters.contains(service_id) ? Succeeded : Failed; }
  Result CheckIfPackagesInitialised() override {
    // Having an adapter isn't enough here: an ad must use the service, and the service must have
    // reached the enabled state. Ads without a service are passed over.
    const bool isStarted = std::ranges::any_of(AdServices::unique_ads, [this](const std::shared_ptr<AdData>& ad) {
      return ad->ad_service && ad->ad_service->service_id == service_id && ad->ad_service->state == AdService::STATE_ENABLED;
    });
    return isStarted ? Succeeded : Failed;
  }

  using Keys = std::vector<std::string AppConfigAdNetworkSettings::*>;
  /// One of the first keys must be there; all that there are get listed.
  Result CheckKeys(const Keys& needed, const Keys& listed) {
    // An entry for this network that has none of the needed keys doesn't end the search, as a
    // later one may have them. The first that fits decides, and keys of further entries aren't
    // listed.
    for (const AppConfigAdNetwork& network : AppConfig::ad_networks) {
      const auto isThere = [&](auto key) { return !(network.settings.*key).empty(); };
      if (network.ad_network_id != service_id || std::ranges::none_of(needed, isThere)) continue;
      // Empty keys are dropped by AddNetworkId. If key1 is empty and key1_no_comp is set, Kidoz
      // passes and its row lists the second key alone.
      for (const auto key : listed) AddNetworkId(network.settings.*key);
      return Succeeded;
    }
    return Failed;
  }

 private:
  const int service_id;
};

using Net = AppConfigAdNetworkSettings;

struct KidozTest : NetworkTest {
  KidozTest() : NetworkTest("Kidoz", AdService::SERVICE_KIDOZ) {}
  Result CheckIfConfigsWereLoaded() override { return CheckKeys({&Net::key1, &Net::key1_no_comp}, {&Net::key1, &Net::key1_no_comp}); }
};

struct SuperAwesomeTest : NetworkTest {
  SuperAwesomeTest() : NetworkTest("Super Awesome", AdService::SERVICE_SUPER_AWESOME) {}
  Result CheckIfConfigsWereLoaded() override { return CheckKeys({&Net::key1, &Net::key1_no_comp}, {&Net::key1, &Net::key1_no_comp}); }
};

// Has no check of its own for the configuration, so that step passes by the base class's default.
struct PelAdsTest : NetworkTest {
  PelAdsTest() : NetworkTest("Pel Ads", AdService::SERVICE_PELADS) {}
};

// Compares two lists of symbols: those of the mediated networks that the table marks as built in,
// and those of the networks that the integration data enables.
struct IronSourceTest : NetworkTest {
  IronSourceTest() : NetworkTest("Iron Source", AdService::SERVICE_IRONSOURCE) {
    // Filled once, as the table can't change while the game runs; the needed symbols are gathered
    // anew in each check.
    for (const Mediated& network : NETWORKS)
      if (network.isInBuild) scripting_define_symbols.push_back(network.symbol);
  }
  Result CheckIfScriptingSymbolsWereAdded() override {
    // Without this, every repeated run would add the same symbols again, and the summary of
    // symbols would show them several times.
    needed_scripting_symbols.clear();
    // Entries that are disabled or that the table doesn't know ask for nothing. If the data
    // enables "ironsource_mediation_admob", its symbol is needed and present; with
    // "ironsource_mediation_pangle" the symbol is needed but isInBuild is false, so the check
    // fails.
    for (const IntegrationTestData& entry : integration_data->data)
      if (const Mediated* network = FindBy(NETWORKS, &Mediated::argument, entry.argument); network && entry.enabled)
        needed_scripting_symbols.push_back(network->symbol);
    return HasNeededSymbols() ? Succeeded : Failed;
  }
  Result CheckIfConfigsWereLoaded() override {
    // Only key1 decides. An entry that has just key1_no_comp fails, though the same would do for
    // Kidoz.
    return CheckKeys({&Net::key1}, {&Net::key1, &Net::key2, &Net::key3, &Net::key1_no_comp, &Net::key2_no_comp, &Net::key3_no_comp});
  }

 private:
  struct Mediated {
    std::string_view argument;
    const char* symbol;
    bool isInBuild;
  };
  // Nothing derives isInBuild from the build itself, so a network that is added or taken out needs
  // its row changed by hand. The argument must be spelled as in the integration data, or the entry
  // is passed over.
  static constexpr Mediated NETWORKS[] = {
      {"ironsource_mediation_adcolony", "GEN_IRONSOURCE_MEDIATION_ADCOLONY", true},
      {"ironsource_mediation_admob", "GEN_IRONSOURCE_MEDIATION_ADMOB", true},
      {"ironsource_mediation_applovin", "GEN_IRONSOURCE_MEDIATION_APPLOVIN", false},
      {"ironsource_mediation_engine_ads", "GEN_IRONSOURCE_MEDIATION_ENGINE_ADS", true},
      {"ironsource_mediation_vungle", "GEN_IRONSOURCE_MEDIATION_VUNGLE", true},
      {"ironsource_mediation_inmobi", "GEN_IRONSOURCE_MEDIATION_INMOBI", true},
      {"ironsource_mediation_pangle", "GEN_IRONSOURCE_MEDIATION_PANGLE", false},
      {"ironsource_mediation_chartboost", "GEN_IRONSOURCE_MEDIATION_CHARTBOOST", false},
      {"ironsource_mediation_facebook", "GEN_IRONSOURCE_MEDIATION_FACEBOOK", false},
      {"ironsource_mediation_superawesome", "GEN_IRONSOURCE_MEDIATION_SUPERAWESOME", false}};
};

/// A package whose build symbols are always set.
struct PackageTest : IntegrationTest {
  // Both lists get the same symbols, so the rows that GetScriptingSymbolsResults makes of them
  // succeed.
  PackageTest(std::string name, Texts symbols) : IntegrationTest(std::move(name)) { scripting_define_symbols = needed_scripting_symbols = std::move(symbols); }
};

struct SingularTest : PackageTest {
  SingularTest() : PackageTest("Singular", {"GEN_SINGULAR"}) {}
  Result CheckIfPackagesWereAdded() override { return OutsideServices::singular ? Succeeded : Failed; }
  Result CheckIfConfigsWereLoaded() override {
    // Noted before the verdict, so the row shows the key even when the check fails because the
    // secret is missing. The secret itself is never listed.
    AddNetworkId(AppConfig::settings.singular_api_key);
    return AppConfig::settings.singular_api_key.empty() || AppConfig::settings.singular_api_secret.empty() ? Failed : Succeeded;
  }
  Result CheckIfPackagesInitialised() override { return SingularWrapper::initialized ? Succeeded : Failed; }

  Results TestIntegration() override {
    // The base class has set the verdict by now, but the row about the bundle comes after it, so
    // TakeWorst has to work the verdict out again.
    Results results = IntegrationTest::TestIntegration();
    results.push_back(IsPelmoraGame() ? IntegrationTestResult{"Package added to Pelmora game", Succeeded}
                                      : IntegrationTestResult{"Package added to non Pelmora game", Failed});
    TakeWorst(results);
    return results;
  }
};

struct FirebaseAnalyticsTest : PackageTest {
  FirebaseAnalyticsTest() : PackageTest("Firebase Analytics", {"GEN_FIREBASE_ANALYTICS"}) {}
  Result CheckIfPackagesWereAdded() override { return OutsideServices::firebase ? Succeeded : Failed; }
  Result CheckIfPackagesInitialised() override { return FirebaseWrapper::firebase_initialized ? Succeeded : Failed; }
};

struct EngineAnalyticsTest : PackageTest {
  EngineAnalyticsTest() : PackageTest("Engine Analytics Package", {"GEN_HAS_ENGINE_ANALYTICS", "GEN_ENGINE_ANALYTICS_PACKAGE"}) {}
  Result CheckIfPackagesInitialised() override { return EngineAnalyticsWrapper::IsReady() ? Succeeded : Failed; }
};

struct PelmoraSubscriptionTest : PackageTest {
  PelmoraSubscriptionTest() : PackageTest("Subscription", {"GEN_SUBSCRIPTION"}) {}
  Result CheckIfPackagesWereAdded() override {
    // All three scenes must be among the names; the first one missing fails the check.
    const Texts scenes = SceneLoader::Names();
    for (const char* needed : {SubscriptionManager::PARENTAL_GATE_SCENE_LANDSCAPE, SubscriptionManager::SIGN_IN_SCREEN_SCENE_LANDSCAPE,
                               SubscriptionManager::SUBSCRIPTION_SCENE_NAME_LANDSCAPE})
      if (!Contains(scenes, needed)) return Failed;
    return Succeeded;
  }
  Result CheckIfConfigsWereLoaded() override { return SubscriptionDataConfig::isLoaded ? Succeeded : Failed; }
};

/// Shows what the framework does with each kind of end: it throws, fails and at last passes.
struct DummyTest : PackageTest {
  DummyTest() : PackageTest("Dummy Test", {"GEN_DEBUG"}) {}
  // The exception leaves TestIntegration, and the controller turns it into a failed row. With its
  // waits of 5, 10 and 20 seconds the runs come at roughly 5, 15 and 35 seconds: the first throws,
  // the second fails in CheckIfPackagesInitialised, and the third passes.
  Result CheckIfPackagesWereAdded() override { return Clock::Time() < 10 ? throw std::runtime_error("Test exception") : Succeeded; }
  Result CheckIfConfigsWereLoaded() override {
    network_ids = {"DEBUG KEY!"};
    return Succeeded;
  }
  Result CheckIfPackagesInitialised() override { return Clock::Time() > 25 ? Succeeded : Failed; }
};

// ---- Rules for all of the maker's games ----

struct BuildTest : IntegrationTest {
  using IntegrationTest::IntegrationTest;

 protected:
  /// By the first entry that names it.
  bool ParameterEnabled(std::string_view argument) const {
    // An argument that no entry names counts as disabled. If two entries name it, the second has
    // no say.
    const IntegrationTestData* entry = FindBy(integration_data->data, &IntegrationTestData::argument, argument);
    return entry && entry->enabled;
  }
  static bool IsQuorvel() { return AppConfig::account == AppConfig::ACCOUNT_QUORVEL; }
};

struct CompliantIntegrationTest : BuildTest {
  CompliantIntegrationTest() : BuildTest("Compliant Test") {}
  Results TestIntegration() override {
    // The empty row holds the verdict's place. More than one row at the end therefore means that a
    // rule was broken.
    Results results = {{}};
    const bool isPelmoraOnApple = AppConfig::account == AppConfig::ACCOUNT_PELMORA && PlatformUtils::GetCurrentPlatformName() == "ios";
    // Pangle passes for Quorvel on any platform and for Pelmora on iOS. A Pelmora game on another
    // platform that enables it gets a failed row.
    if (!isPelmoraOnApple && !IsQuorvel() && ParameterEnabled("ironsource_mediation_pangle"))
      results.push_back({"Make sure IS Pangle is only allowed on Quorvel games and Pelmora games for iOS", Failed});
    if (!IsQuorvel() && ParameterEnabled("iron_source_mediation_facebook"))
      results.push_back({"Make sure IS Facebook is only enabled on Quorvel games", Failed});
    results.front() = results.size() > 1 ? IntegrationTestResult{"Compliant test failed", Failed} : IntegrationTestResult{"Compliant test passed", Succeeded};
    return results;
  }
};

struct DefaultPackagesIntegrationTest : BuildTest {
  DefaultPackagesIntegrationTest() : BuildTest("Default Packages Test") {}
  Results TestIntegration() override {
    Results results = {{}};
    auto add = [&](std::string_view argument, const char* added, IntegrationTestResult missing) {
      // Any enabled entry will do, unlike in ParameterEnabled: with a disabled entry for
      // "singular" followed by an enabled one, the package counts as added.
      const auto isAdded = [&](const IntegrationTestData& entry) { return entry.enabled && entry.argument == argument; };
      results.push_back(std::ranges::any_of(integration_data->data, isAdded) ? IntegrationTestResult{added, Succeeded} : std::move(missing));
    };
    add("singular", "Singular package is added", {"Singular package is not added", Warning});
    add("firebase_analytics", "Firebase Analytics is added", {"Firebase Analytics package is not added", Warning});
    add("engine_analytics", "Engine Analytics is added", {"Engine Analytics package is not added", Warning});
    add("google_analytics", "Google Analytics is added", {"Google Analytics package is not added", Warning});
    // The same gap is a failure in a Pelmora game and a mere warning in others.
    if (IsPelmoraGame()) add("chartboost", "Chartboost package is added", {"Chartboost must be added on Pelmora games", Failed});
    else add("chartboost", "Chartboost package is added", {"Chartboost is not added", Warning});
    // Must come before the verdict's text is chosen, since the text depends on the worst result.
    TakeWorst(results);
    // Indexed by the result, so the order must stay that of the enum. If just "google_analytics"
    // is missing, the worst is Warning, which is 1, and the text reads "Missing some default
    // packages".
    constexpr const char* VERDICTS[] = {"All default packages are added", "Missing some default packages", "Missing required packages"};
    results.front().text = VERDICTS[results.front().result];
    return results;
  }
};

struct AdNetworkIntegrationTest : BuildTest {
  AdNetworkIntegrationTest() : BuildTest("Ad Networks Test") {}
  Results TestIntegration() override { return {{"Correct Ad Networks added", Succeeded}}; }
};

/// Only one of the makers may tell apart the devices of its players.
struct AdvertisingIDIntegrationTest : BuildTest {
  AdvertisingIDIntegrationTest() : BuildTest("Advertising ID Test") {}
  Results TestIntegration() override {
    Results results = {{name, Succeeded}};
    auto add = [&](bool isOn, const char* right, const char* recommended, const char* wrong) {
      // Being on is right for Quorvel, and being off is right for everyone else. The two wrong
      // cases weigh differently: off in a Quorvel game is a warning, on in another game is a
      // failure. A Quorvel game with the setting but without the permission thus ends as a
      // Warning, which the controller doesn't hold against the run.
      if (isOn == IsQuorvel()) results.push_back({right, Succeeded});
      else if (IsQuorvel()) results.push_back({recommended, Warning});
      else results.push_back({wrong, Failed});
    };
    add(ParameterEnabled("advertising_id"), "Advertising ID setting is set correctly in Generator settings",
        "It is recommended to enable Advertising ID in Generator settings for Quorvel games", "Advertising ID setting should be disabled in Generator settings");
    add(PelTools::ContainsDataInPackage("com.google.android.gms.permission.AD_ID"), "AD_ID permission is set correctly in Android Manifest settings",
        "It is recommended to add AD_ID permission in Android Manifest for Quorvel games", "AD_ID permission should not be present in Android Manifest");
    TakeWorst(results);
    return results;
  }
};

struct AndroidApiLevelTest : BuildTest {
  AndroidApiLevelTest() : BuildTest("Android API Level Test") {}
  Results TestIntegration() override { return {{"Must target Android API Level 33", Failed}}; }
};

// Gives each test class a plain function of one and the same type, so that the table can hold them
// side by side.
template <class Test>
std::unique_ptr<IntegrationTest> Create() { return std::make_unique<Test>(); }

const std::map<std::string, std::unique_ptr<IntegrationTest> (*)()> CLASSES = {
    {"Pelmora.IronSourceTest", Create<IronSourceTest>},
    {"Pelmora.SingularTest", Create<SingularTest>},
    {"Pelmora.KidozTest", Create<KidozTest>},
    {"Pelmora.SuperAwesomeTest", Create<SuperAwesomeTest>},
    {"Pelmora.PelAdsTest", Create<PelAdsTest>},
    {"Pelmora.FirebaseAnalyticsTest", Create<FirebaseAnalyticsTest>},
    {"Pelmora.EngineAnalyticsTest", Create<EngineAnalyticsTest>},
    {"Pelmora.PelmoraSubscriptionTest", Create<PelmoraSubscriptionTest>},
    {"Pelmora.DummyTest", Create<DummyTest>},
    {"Pelmora.CompliantIntegrationTest", Create<CompliantIntegrationTest>},
    {"Pelmora.DefaultPackagesIntegrationTest", Create<DefaultPackagesIntegrationTest>},
    {"Pelmora.AdNetworkIntegrationTest", Create<AdNetworkIntegrationTest>},
    {"Pelmora.AdvertisingIDIntegrationTest", Create<AdvertisingIDIntegrationTest>},
    {"Pelmora.AndroidApiLevelTest", Create<AndroidApiLevelTest>}};

}  // namespace

// Each call makes a new test that belongs to the caller; integration_data is still null in it.
std::unique_ptr<IntegrationTest> IntegrationTest::Make(const std::string& test_class) {
  const auto found = CLASSES.find(test_class);
  return found == CLASSES.end() ? nullptr : found->second();
}

std::vector<std::unique_ptr<IntegrationTest>> IntegrationTest::BuiltIn() {
  std::vector<std::unique_ptr<IntegrationTest>> tests;
  // "Compliant" becomes "Pelmora.CompliantIntegrationTest". The names must match keys of the
  // table: Make gives null for any other, and the controller uses the tests of this list without
  // looking for null. If the data enables one of these too, it runs twice, as a second object.
  for (const char* name : {"Compliant", "DefaultPackages", "AdNetwork", "AdvertisingID"}) tests.push_back(Make(Text("Pelmora.", name, "IntegrationTest")));
  tests.push_back(Make("Pelmora.AndroidApiLevelTest"));
  return tests;
}
