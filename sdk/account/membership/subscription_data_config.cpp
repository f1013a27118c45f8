/*
 * Reads the JSON document that says what the membership offers, and spreads its values over static
 * fields, the sign-in addresses and the ad settings. On creation a kept or built-in copy is taken
 * at once; then a routine waits for the app's configuration, downloads the server's copy, writes
 * it to disk and takes it in. Both paths end in InitData, which weighs the document against the
 * built-in one by version, applies the entries with the game's own bundle id and raises onLoad.
 * isLoadedFromServer has to be settled before InitData runs, since that decides whether pictures
 * are preloaded.
 */
#include "sdk/account/membership/subscription_data_config.h"
#include <array>
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/data/files.h"
#include "engine/device/device.h"
#include "engine/net/http.h"
#include "engine/scene/authored.h"
#include "sdk/account/authentication.h"
#include "sdk/account/authentication_config.h"
#include "sdk/account/login_plugins.h"
#include "sdk/account/membership/engagement_id.h"
#include "sdk/account/membership/subscription_firebase_analytics.h"
#include "sdk/account/membership/subscription_image_loader.h"
#include "sdk/account/membership/subscription_localization.h"
#include "sdk/account/membership/subscription_pel_ads_analytics.h"
#include "sdk/ads/ad_services.h"
#include "sdk/analytics/sdk_debug.h"
#include "sdk/config/app_config.h"
#include "sdk/native/pel_tools.h"
#include "sdk/save/file_wrapper.h"
#include "sdk/save/saved_data.h"
#include "sdk/util/single_instance.h"
#include "sdk/util/system_utils.h"

namespace {

constexpr const char* BUILT_IN = "resources/subscription_games_data.json";

using Version = std::array<int, 4>;
// Places without a number keep -1, so "1.2" becomes {1, 2, -1, -1} and sorts before "1.2.0", which
// becomes {1, 2, 0, -1}. A single number, more than four, or a part that is negative or no number
// gives nullopt.
std::optional<Version> ReadVersion(const std::string& text) {
  std::vector<std::string> parts = Split(text, '.');
  if (parts.size() < 2 || parts.size() > 4) return std::nullopt;
  Version version{-1, -1, -1, -1};
  for (size_t i = 0; i < parts.size(); ++i) {
    std::optional<int> number = ParseInt(parts[i]);
    if (!number || *number < 0) return std::nullopt;
    version[i] = *number;
  }
  return version;
}

// Nullopt means text that can't be parsed or isn't an object. A wrong value inside an object is
// merely logged, and the rest of the data is still returned.
std::optional<SubscriptionData> ReadData(const std::string& text) {
  std::string error;
  Json json = Json::Parse(text, &error);
  if (error.empty() && !json.IsObject()) error = "no object";
  if (!error.empty()) {
    LogWarning("Error while parsing subscription data: " + error);
    return std::nullopt;
  }
  SubscriptionData data;
  if (!FromJson(json, data, &error)) LogWarning("the membership's configuration has a wrong value, which is left out: " + error);
  return data;
}

/// A network that wants a login first answers every address with a page of its own, and calls that a success.
bool IsDocument(const std::string& text) { return Json::Parse(text)["games"].IsList(); }

/// In the store for which the game is built.
bool IsOffered(const GameData& entry) {
  // The entry must be active and also have the switch of its store. Platforms other than Apple and
  // Amazon go by the Android switch.
  switch (LoginPlugins::Platform()) {
    case LoginPlatform::Apple: return entry.active && entry.ios;
    case LoginPlatform::Amazon: return entry.active && entry.amazon;
    default: return entry.active && entry.android;
  }
}

}  // namespace

bool IsOlderVersion(const std::string& version, const std::string& other) {
  // The arrays compare number by number from the left, so 1.9 is older than 1.10 because 9 < 10,
  // where a comparison as text would say the opposite.
  std::optional<Version> a = ReadVersion(version), b = ReadVersion(other);
  return a && b && *a < *b;
}

void SubscriptionDataConfig::Created() {
  // Has to come first: a second component that went on from here would reset the static flags and
  // start a load of its own.
  if (!KeepSingle(this, instance)) return;
  if (subscriptionTab) SDKDebug::onTab.Raise("Subscription", subscriptionTab);
  // These are static and may still hold the values of an earlier component.
  isLoaded = isLoadedFromServer = isCurrentlyLoading = false;
  // Read before the first document is taken in, because UseOwnEntry looks at it there.
  useLocalSettings = SavedData::GetInt(OVERRIDE_KEY) == 1;
  LoadJsonFromCache();
  StartRoutine(LoadConfigRoutine());
  SDKDebug::InitDebugService(SDKDebug::ServiceName::Subscription);
  EngagementID::Init();
  SubscriptionFirebaseAnalytics::Init();
  SubscriptionPelAdsAnalytics::Init();
}

void SubscriptionDataConfig::Destroyed() {
  // The flag outlives the component. Left set by a routine that never reached its end, it would
  // make later calls of LoadConfigRoutine return at once. A component that isn't the instance must
  // not touch it.
  if (instance == this) isCurrentlyLoading = false;
}

// A file that exists but can't be read is handed on as empty text, for which InitData puts the
// built-in document in place.
void SubscriptionDataConfig::LoadJsonFromCache() {
  const std::string cached = Files::DataPath(CONFIG_FILE_NAME);
  if (Files::Exists(cached)) {
    InitData(Files::Read(cached).value_or(""));
  } else {
    LogInfo("games_data.json file not found, loading from resources...");
    InitData(Files::Read(Files::ContentPath(BUILT_IN)).value_or(""));
  }
}

// ---- The download ----

void SubscriptionDataConfig::ReloadServerConfig() {
  // Without an instance nothing happens. A download under way is noticed by the routine itself, in
  // its first line.
  if (instance) instance->StartRoutine(instance->LoadConfigRoutine());
}

// An empty result tells LoadConfigRoutine to send no request. The configured address must have no
// query of its own, since "?country=" is appended as it stands; the values are escaped so that a
// character such as & can't start another parameter.
std::string SubscriptionDataConfig::Address() {
  const AppConfigSettings& config = AppConfig::settings;
  if (AppConfig::state != AppConfig::STATE_LOADED || config.subscription_data_url.empty()) return "";
  const bool isTest = SDKDebug::IsServiceInTestMode(SDKDebug::ServiceName::Subscription);
  return Text(isTest ? config.subscription_test_data_url : config.subscription_data_url, "?country=", Http::Escape(AppConfig::info.country),
              "&bundle_id=", Http::Escape(SystemUtils::GetBundleID()), "&app_version=", Http::Escape(Device::Version()),
              "&platform=", Http::Escape(AppConfig::platform_name), "&device_language=", Http::Escape(SystemUtils::GetSystemLanguageISOCode()));
}

Routine SubscriptionDataConfig::LoadConfigRoutine() {
  if (isCurrentlyLoading) co_return;
  isCurrentlyLoading = true;
  // Waits for the end of loading, not for success: if the app's configuration failed, Address
  // returns an empty text and the routine goes on to the cached copy.
  co_await Until([] { return AppConfig::state != AppConfig::STATE_LOADING; });
  const std::string address = Address();
  std::shared_ptr<HttpRequest> request;
  if (!address.empty()) {
    LogInfo("Subscription urlLink: " + address);
    request = Http::Get(address);
    co_await Until([&] { return request->HasEnded(); });
  }
  // The request is null when there was no address, hence the first test. Set before InitData,
  // which preloads pictures when this is true.
  isLoadedFromServer = request && request->HasSucceeded() && IsDocument(request->Body());
  if (isLoadedFromServer) {
    LogInfo("Subscription games data loaded successfully");
    // Kept exactly as received, whatever InitData makes of its version; when it is read back, it
    // goes through the same comparison with the built-in document.
    FileWrapper::WriteFileAsync(Files::DataPath(CONFIG_FILE_NAME), request->Body());
    InitData(request->Body());
    // Needs the settings that InitData has just stored. The silent sign-in follows for a like
    // reason: InitData also puts the sign-in addresses in place.
    TrackInstall();
    Authentication::SignInSilently();
  } else {
    LogInfo("Subscription games data failed to load, loading from cache");
    // Takes the local copy in again, so onLoad is raised after a failed download too, with
    // isLoadedFromServer false.
    LoadJsonFromCache();
  }
  // Cleared last, so a call of ReloadServerConfig from a listener of onLoad starts no second
  // download.
  isCurrentlyLoading = false;
}

// ---- What it says ----

bool SubscriptionDataConfig::InitData(const std::string& text) {
  std::optional<SubscriptionData> builtIn = ReadData(Files::Read(Files::ContentPath(BUILT_IN)).value_or("")), given = ReadData(text);
  if (!builtIn) {
    LogError(Text("the game comes without '", BUILT_IN, "'"));
    // An empty document stands in. Its version is empty as well, so any given document that can be
    // read wins below.
    builtIn.emplace();
  }
  LogInfo(Text("Subscription data versions:\n Current:", given ? given->version : "", "\n Embeded:", builtIn->version));
  // Equal versions favour the given document. With 1.4 built in, 1.4 and 1.5 are used, while 1.3.9
  // and a text that is no version lose to the built-in one.
  const bool isUsable = given && (builtIn->version.empty() || (ReadVersion(given->version) && !IsOlderVersion(given->version, builtIn->version)));
  // A reference to the winner, whose lists are moved out below. Its translations and endpoints are
  // not moved and can still be read afterwards.
  SubscriptionData& data = isUsable ? *given : *builtIn;

  gamesData = std::move(data.games);
  advertData = std::move(data.advert);
  advertising_apps = std::move(data.advertising_apps);
  settings = std::move(data.settings);
  isLoaded = true;
  // Comes before UseOwnEntry, which takes the video's address from this manager's current
  // translations.
  if (!data.translations.empty()) SubscriptionLocalizationManager::Instance().SetUIBindings(data.translations[0]);
  if (!data.firebase_endpoints.empty()) UpdateFirebaseEndPoints(data.firebase_endpoints[0]);
  const std::string own = SystemUtils::GetBundleID();
  // Pointers rather than copies, because the console's switches are written into the entries of
  // gamesData. They stay valid as the list doesn't change size here.
  std::vector<GameData*> ownEntries;                 // the last one decides
  for (GameData& game : gamesData)
    if (game.bundle == own) ownEntries.push_back(&game);
  // All entries are used before the switch is tested. If the first of two is on offer and the
  // second isn't, the switch ends up false and neither changes the ad settings.
  for (GameData* entry : ownEntries) UseOwnEntry(*entry);
  if (subscriptionEnabledOnPlatform)
    for (const GameData* entry : ownEntries) OverrideAppConfigSettings(*entry);
  // Comes after the overrides, which set rewarded_ads_enabled. Where the membership isn't on offer
  // it forbids nothing; where it is, the entry's rew decides.
  AdServices::allowedByMembership = !subscriptionEnabledOnPlatform || rewarded_ads_enabled;
  // Raised once all fields are filled, so listeners can read any of them.
  onLoad.Raise();
  if (isLoadedFromServer) PreloadTextures();
  return true;
}

void SubscriptionDataConfig::UseOwnEntry(GameData& entry) {
  // Must precede IsOffered below, which reads the very switches that this replaces.
  if (useLocalSettings) OverrideLocalSettings(entry);
  LogInfo("Subscription IDs set: " + entry.bundle);
  subscriptionVideoURL = SubscriptionLocalizationManager::Instance().current_translations.subscription_video_url;
  // An empty value in the document leaves the id that is already set.
  auto take = [](std::string& value, const std::string& with) { if (!with.empty()) value = with; };
  take(AuthenticationConfig::google_api_web_client_id, entry.google_api_web_client_id);
  take(AuthenticationConfig::google_api_account, entry.google_api_account);
  take(AuthenticationConfig::google_api_project_id, entry.google_api_project_id);
  subscriptionEnabledOnPlatform = IsOffered(entry);
}

void SubscriptionDataConfig::OverrideLocalSettings(GameData& entry) {
  // The second member is a reference, so the loop below writes straight into the entry. Any saved
  // number other than 1 switches off.
  const std::pair<const char*, bool&> switches[] = {{"subscription_local_enabled", entry.active},
                                                    {"subscription_video_ads", entry.rew},
                                                    {"subscription_interstitial_ads", entry.interstitial},
                                                    {"subscription_panel_ads", entry.promo_panel},
                                                    {"subscription_enabled_on_android", entry.android},
                                                    {"subscription_enabled_on_amazon", entry.amazon},
                                                    {"subscription_enabled_on_ios", entry.ios},
                                                    {"subscription_hide_in_subscription_panel", entry.hide_in_promo}};
  for (auto& [key, value] : switches) value = SavedData::GetInt(key) == 1;
}

// InitData calls this only where the membership is on offer; elsewhere the app's own ad settings
// stay untouched.
void SubscriptionDataConfig::OverrideAppConfigSettings(const GameData& entry) {
  rewarded_ads_enabled = AppConfig::settings.rewarded_ads_enabled = entry.rew;
  showPromoPanel = entry.promo_panel;
  AppConfig::settings.interstitial_ads_enabled = entry.interstitial;
  // One of the three switches is enough to leave the ad services' state alone.
  if (!entry.interstitial && !entry.rew && !entry.promo_panel) AdServices::state = AdServices::STATE_DISABLED;
}

// The targets are static, so the addresses hold for the whole game. InitData passes the first
// element of the document's list.
void SubscriptionDataConfig::UpdateFirebaseEndPoints(const FirebaseEndpoints& endpoints) {
  using Config = AuthenticationConfig;
  Config::Replace(Config::google_api_refresh_access_token_url, endpoints.refresh_google_token);
  Config::Replace(Config::google_api_sign_in_url, endpoints.sign_in_with_google);
  Config::Replace(Config::apple_sign_in_url, endpoints.sign_in_with_apple);
  Config::Replace(Config::apple_delete_account_url, endpoints.delete_apple_user);
  Config::Replace(Config::amazon_sign_in_url, endpoints.sign_in_with_amazon);
  Config::Replace(Config::db_connector_silent_sign_in, endpoints.silent_sign_in);
  Config::Replace(Config::db_connector_set_contact_by_email_consent_url, endpoints.set_contact_by_email_consent);
  Config::Replace(Config::db_connector_get_contact_by_email_consent_url, endpoints.get_contact_by_email_consent);
}

// Takes the first creative of each app. Whoever wants the kept file later has to name the same
// folder, "icons", since the folder is part of the path.
void SubscriptionDataConfig::PreloadTextures() {
  for (const AdvertisingApp& app : advertising_apps)
    if (!app.creatives.empty()) Subscription::ImageLoader::PreloadTexture(app.creatives[0].creative, "icons");
}

void SubscriptionDataConfig::TrackInstall() {
  // The test for an empty list must stand first, as the others read settings[0].
  if (!settings.empty() && IsWebAddress(settings[0].install_tracker_link)) PelTools::TrackSubscriptionInstall(settings[0].install_tracker_link);
}

REGISTER_COMPONENT(SubscriptionDataConfig)
